import { useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { sizes } from '#/assets/theme';
import { Header, PageContainer } from '#/components';
import { settingRights } from '#/domain/rights';
import { OutlineRows } from '#/parts/course/OutlineRows';
import type { RootState } from '#/state';
import { userRoleSelector } from '#/state/selectors';
import { ApplicationSection } from './ApplicationSection';
import { AssistantSection } from './AssistantSection';
import { BasicFields } from './BasicFields';
import { EndSection } from './EndSection';

/** The settings of the current course. Every change is saved at once; for users without that right they are read-only. */
export default function CourseSettingPage() {
  // A copy from when the page opened, since the store may drop the course before the page has closed.
  const [course] = useState(useSelector(({ home }: RootState) => home.course));
  const role = useSelector(({ home }: RootState) => home.course.role ?? course.role);
  const rights = settingRights(useSelector(userRoleSelector), role);
  return (
    <PageContainer>
      <Header title={rights.isStaff ? '课程设置' : '课程概况'} />
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.page}>
        <BasicFields course={course} {...rights} />
        {rights.mayChange && (
          <>
            <EndSection course={course} />
            <ApplicationSection course={course} />
            <AssistantSection course={course} />
          </>
        )}
        <OutlineRows course={course} mode={rights.mayChange ? 'edit' : 'preview'} />
      </ScrollView>
    </PageContainer>
  );
}

const styles = StyleSheet.create({ page: { padding: sizes.WarpRowDistance, gap: sizes.WarpRowDistance } });
