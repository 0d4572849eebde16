/*
 * Lets staff edit the short text on a course card, and shows it read-only to others. The text
 * comes from the store, which the page asks to refresh on opening. While typing, the text is
 * limited to 50 characters before it reaches `useSaveOnBlur`, which calls `save` with it.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { colors, sizes } from '#/assets/theme';
import { CustomTextArea, Desc, Header, PageContainer, useQuery, useSaveOnBlur } from '#/components';
import { judgeRoleHasCourseOperationWeight } from '#/domain/roles';
import { limitText } from '#/feedback/checks';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { userRoleSelector } from '#/state/selectors';

const HINT = `*此功能用于录入不需要进入课程就能直接看到的课程重要信息。输入的内容将在课程卡片上直接显示。例如：
上课时间：周一3、4节课  ｜  上课地点：东8教803`;

/** The text on the course's card. It is saved when its field loses the focus. */
export default function CourseCardThemePage() {
  // `useState` keeps the first value, so the id used for loading and saving stays that of the
  // course the page was opened for.
  const [course] = useState(useSelector(({ home }: RootState) => home.course));
  const mayChange = judgeRoleHasCourseOperationWeight(useSelector(userRoleSelector));
  const { id: group_id = '' } = course;
  // Falls back to that copy when the store has no course, so the field does not go blank.
  const held = useSelector(({ home }: RootState) => (home.course.id ? home.course : course).custom_info ?? '');
  useQuery((course) => dispatchAsync(HomeActions.getCourse(course)), { group_id });
  // Taken out of `field`, since the later spread would otherwise replace the handler that limits
  // the length.
  const { onChangeText, ...field } = useSaveOnBlur({
    savedText: held,
    save: (custom_info) => dispatchAsync(HomeActions.updateGroupTheme({ group_id, custom_info })),
  });
  return (
    <PageContainer>
      <Header title="封面标题" />
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.page}>
        <CustomTextArea
          placeholder="请在此处输入需要展示在课程封面上的内容"
          isDisabled={!mayChange}
          style={mayChange && styles.field}
          onChangeText={(text) => onChangeText(limitText(text, 50, '封面标题不能超过50字'))}
          {...field}
        />
        {mayChange && <Desc text={HINT} />}
      </ScrollView>
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  page: { padding: sizes.WarpRowDistance, gap: sizes.WarpRowDistance },
  field: { backgroundColor: colors.WHITE },
});
