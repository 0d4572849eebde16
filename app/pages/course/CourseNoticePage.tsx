/*
 * Shows a course's announcements as a paged list, with the total in the header and an add button
 * for roles that may run the course. The paged query fetches ten rows at a time, hands the
 * answer's `data` and `count` on as `records` and `total`, and is marked stale by announcement
 * events. The button and the rows open the same detail page, and `mode` tells it whether to add,
 * edit or preview.
 */
import { useSelector } from 'react-redux';
import { sizes } from '#/assets/theme';
import { Header, IconButton, PageContainer, PagedList, Row, usePagedQuery } from '#/components';
import { formatDate } from '#/domain/dates';
import { EventCode } from '#/domain/records';
import { translateRichText } from '#/domain/richText';
import { judgeRoleHasCourseOperationWeight } from '#/domain/roles';
import { judgeGroupIsEnd } from '#/feedback/courses';
import { HomeApi } from '#/net/api';
import { mapData } from '#/net/response';
import { useCourseId } from '#/parts/course/useCourseId';
import { push } from '#/session/navigation';
import type { RootState } from '#/state';
import { userRoleSelector } from '#/state/selectors';

/** The announcements of the current course, latest first. */
export default function CourseNoticePage() {
  const group_id = useCourseId();
  const course = useSelector(({ home }: RootState) => home.course);
  const mayEdit = judgeRoleHasCourseOperationWeight(useSelector(userRoleSelector));
  const {
    rows: notices,
    total,
    pager,
  } = usePagedQuery(
    (page_index, page_size) =>
      mapData(HomeApi.queryAnnouncementList({ group_id, page_index, page_size }), (found) => ({
        records: found.data,
        total: found.count,
      })),
    { size: 10, idOf: ({ id }) => id, filter: group_id, group_id, staleOn: [EventCode.announcement] },
  );

  // The title has no number until a total is known. A total of 0 is shown, because only undefined
  // is left out.
  return (
    <PageContainer>
      <Header title={total === undefined ? '课程公告' : `课程公告（${total}）`}>
        {mayEdit && (
          <IconButton
            icon="add"
            label="添加公告"
            size={sizes.BigMoreIcon}
            onPress={() => {
              // Tested at the press, so the button stays visible in a course that has ended, but
              // opens nothing.
              if (judgeGroupIsEnd(course)) return;
              // `latest` is undefined when no announcement is loaded.
              push('courseNoticeDetail', { mode: 'add', latest: notices[0]?.id, title: '课程公告-添加' });
            }}
          />
        )}
      </Header>
      <PagedList
        inCard
        keepsPlace
        pager={pager}
        data={notices}
        keyExtractor={({ id }) => id}
        renderItem={({ item, index }) => (
          <Row
            title={translateRichText(item.content).trimEnd()}
            lines={index === 0 ? 0 : 1}
            text={formatDate(item.created_at)}
            control={null}
            onPress={() => {
              const mode = mayEdit && !judgeGroupIsEnd(course) ? 'edit' : 'preview';
              push('courseNoticeDetail', { item, mode, title: '课程公告详情' });
            }}
          />
        )}
      />
    </PageContainer>
  );
}
