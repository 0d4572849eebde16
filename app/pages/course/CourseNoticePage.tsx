import { useState } from 'react';
import { useSelector } from 'react-redux';
import { sizes } from '#/assets/theme';
import { Header, IconButton, PageContainer, PagedList, Row, usePager, useReturn } from '#/components';
import { showDate } from '#/domain/dates';
import { withPage } from '#/domain/pages';
import { translateRichText } from '#/domain/richText';
import { judgeRoleHasCourseOperationWeight } from '#/domain/roles';
import type { Announcement } from '#/domain/study';
import { HomeApi } from '#/net/api';
import { push } from '#/session/navigation';
import type { RootState } from '#/state';
import { userRoleSelector } from '#/state/selectors';

const PAGE_SIZE = 10;

/** The announcements of the open course, latest first. */
export default function CourseNoticePage() {
  const group_id = useSelector(({ home }: RootState) => home.currentTeam.id ?? '');
  const mayEdit = judgeRoleHasCourseOperationWeight(useSelector(userRoleSelector));
  const [notices, setNotices] = useState<Announcement[]>([]);
  const [total, setTotal] = useState<number>();

  const pager = usePager(
    (page_index) => HomeApi.queryAnnouncementList({ group_id, page_index, page_size: PAGE_SIZE }),
    group_id,
    ({ data, count }, page) => {
      setNotices((shown) => (page === 1 ? data : withPage(shown, data, ({ id }) => id)));
      setTotal(count);
    },
  );
  useReturn(async () => {
    if (pager.busy || pager.failed) return;
    // As much as is shown, in one piece: nobody loses the place.
    const page_size = PAGE_SIZE * Math.max(1, Math.ceil(notices.length / PAGE_SIZE));
    const answer = await HomeApi.queryAnnouncementList({ group_id, page_index: 1, page_size });
    if (!answer?.success) return;
    setNotices(answer.data.data);
    setTotal(answer.data.count);
  });

  return (
    <PageContainer>
      <Header title={total === undefined ? '课程公告' : `课程公告（${total}）`}>
        {mayEdit && (
          <IconButton
            icon="add"
            label="添加公告"
            size={sizes.BigMoreIcon}
            onPress={() => push('courseNoticeDetail', { mode: 'add', title: '课程公告-添加' })}
          />
        )}
      </Header>
      <PagedList
        inCard
        pager={pager}
        data={notices}
        keyExtractor={({ id }) => id}
        renderItem={({ item, index }) => (
          <Row
            title={translateRichText(item.content).trimEnd()}
            lines={index === 0 ? 0 : 1}
            text={showDate(item.created_at)}
            control={null}
            onPress={() =>
              push('courseNoticeDetail', { item, mode: mayEdit ? 'edit' : 'preview', title: '课程公告详情' })
            }
          />
        )}
      />
    </PageContainer>
  );
}
