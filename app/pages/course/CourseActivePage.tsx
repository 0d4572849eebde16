import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { Header, PageContainer, usePager } from '#/components';
import { ask } from '#/session/session';
import type { RootState } from '#/state';
import { CourseActiveList } from './CourseActiveList';

/** What happened in the open course. */
export default function CourseActivePage() {
  const group_id = useSelector(({ home }: RootState) => home.course.id ?? '');
  const sections = useSelector(({ home }: RootState) => home.courseNotices);
  const userInfo = useSelector(({ auth }: RootState) => auth.user);
  const pager = usePager(
    (page_index) => ask(HomeActions.getCourseNotices({ group_id, page_index, page_size: 20 })),
    group_id,
  );
  return (
    <PageContainer>
      <Header title="动态" />
      <CourseActiveList sections={sections} userInfo={userInfo} pager={pager} />
    </PageContainer>
  );
}
