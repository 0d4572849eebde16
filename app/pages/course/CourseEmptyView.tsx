/*
 * Tells a user without courses how to get one and offers matching buttons, whose actions come from
 * the caller.
 */
import { StyleSheet, View } from 'react-native';
import { Button, EmptyView } from '#/components';

/**
 * isStudent changes text and buttons together. Left out, it counts as false: both buttons appear,
 * with joining drawn as the ghost one. A student gets the join button alone, drawn solid.
 */
type CourseEmptyViewProps = { isStudent?: boolean; createCourse: () => void; joinCourse: () => void };

/** Shown to users without courses: how to get one. */
export const CourseEmptyView = ({ isStudent = false, createCourse, joinCourse }: CourseEmptyViewProps) => (
  <EmptyView
    title="暂无课程"
    subTitle={`你可以通过点击${isStudent ? '' : '“创建课程”按钮自主创建课程，或者点击'}“加入课程”按钮加入课程的学习。`}
  >
    <View style={styles.buttons}>
      {!isStudent && <Button text="创建课程" style={styles.button} onPress={createCourse} />}
      <Button text="加入课程" ghost={!isStudent} style={styles.button} onPress={joinCourse} />
    </View>
  </EmptyView>
);

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', gap: 16, marginTop: 14 },
  button: { width: 120 },
});
