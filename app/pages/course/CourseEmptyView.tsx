import { StyleSheet, View } from 'react-native';
import { baseStyles } from '#/assets/theme';
import { BUTTON_TYPE, Button, CustomImage, Desc, MainTitle } from '#/components';

type CourseEmptyViewProps = { isStudent?: boolean; createCourse: () => void; joinCourse: () => void };

/** For somebody without any course: how to get one. */
export const CourseEmptyView = ({ isStudent = false, createCourse, joinCourse }: CourseEmptyViewProps) => (
  <View style={styles.page}>
    <CustomImage source={require('#/assets/img/course/empty.svg')} style={styles.picture} />
    <MainTitle title="暂无课程" />
    <Desc
      text={`你可以通过点击${isStudent ? '' : '“创建课程按钮自主创建课程， 或者点击'}“加入课程”按钮加入课程的学习。`}
      style={styles.hint}
    />
    <View style={styles.buttons}>
      {!isStudent && <Button text="创建课程" style={styles.button} onPress={createCourse} />}
      <Button
        text="加入课程"
        type={BUTTON_TYPE.PRIMARY}
        ghost={!isStudent}
        style={styles.button}
        onPress={joinCourse}
      />
    </View>
  </View>
);

const styles = StyleSheet.create({
  page: { ...baseStyles.column_hc_vc, flex: 1, gap: 10, padding: 32 },
  picture: { width: 200, height: 140 },
  hint: { textAlign: 'center' },
  buttons: { flexDirection: 'row', gap: 16, marginTop: 14 },
  button: { width: 120 },
});
