/*
 * Connects the activity feed to the store: the pager requests notices for the current course, and
 * the list renders the sections that the store holds.
 */
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { Header, PageContainer, usePager } from '#/components';
import { FEED_EVENTS } from '#/flows/course/courseSettings';
import { useCourseId } from '#/parts/course/useCourseId';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { CourseActiveList } from './CourseActiveList';

const PAGE_SIZE = 20;

/** The activity feed of the current course. */
export default function CourseActivePage() {
  const group_id = useCourseId();
  const sections = useSelector(({ home }: RootState) => home.courseNotices);
  const userInfo = useSelector(({ auth }: RootState) => auth.user);
  // Counts notices, not days, because the page size is measured in notices too. Two days with 12
  // and 8 notices make 20 rows, one full page, although there are only two sections.
  const rows = sections.reduce((sum, { data }) => sum + data.length, 0);
  const pager = usePager(
    (page_index, page_size = PAGE_SIZE) =>
      dispatchAsync(HomeActions.getCourseNotices({ group_id, page_index, page_size })),
    group_id,
    undefined,
    { rows, size: PAGE_SIZE, group_id, staleOn: FEED_EVENTS },
  );
  return (
    <PageContainer>
      <Header title="动态" />
      <CourseActiveList sections={sections} userInfo={userInfo} pager={pager} />
    </PageContainer>
  );
}
