/*
 * Shows the courses of the chosen batch as open or done, below a header with the progress and the
 * choice of the batch. Both groups are loaded together, so switching between them picks other rows
 * and sends no request. The statistics are a separate query that has to be refreshed beside the
 * batch.
 */
import { useState } from 'react';
import { BAR_TYPE, PagedList, ScrollSelectBar, useQuery } from '#/components';
import type { AssessSiteApply, AssessSitePage } from '#/domain/assessment';
import { t } from '#/i18n/t';
import { QMApi } from '#/net/api';
import type { ApiResponse } from '#/net/response';
import { push } from '#/session/navigation';
import { ReviewInfo } from './ReviewInfo';
import { ReviewItem } from './ReviewItem';
import { useBatch } from './useBatch';

const tabs = 'home:renderContent.ReviewSpace.renderContent.ReviewListView.renderList.tabs';
/** All courses of a batch fit into one page. */
export const PAGE_SIZE = 1000;

const loadStatistics = () => QMApi.getCourseAssessStatisticsData();

type Courses = { open: AssessSitePage; done: AssessSitePage };
/**
 * Sends both requests at once and joins the answers. The result is a success only if both are;
 * otherwise the failed answer itself is returned, that for open first, so its details reach the
 * caller.
 */
async function loadCourses({ batchId }: { batchId?: string }): Promise<ApiResponse<Courses>> {
  const load = (status: string) => QMApi.getCourseAssessPageSite({ status, batchId, pageSize: PAGE_SIZE });
  const [open, done] = await Promise.all([load('0'), load('1')]);
  if (!open?.success) return open;
  return done?.success ? { success: true, data: { open: open.data, done: done.data } } : done;
}

const review = (item: AssessSiteApply) => push('courseReviewDetail', { item, title: item.siteName });

/** The courses of a batch that the user reviews, without or with a score. */
export function ReviewListView({ onRefresh }: { onRefresh: () => void }) {
  const statistics = useQuery(loadStatistics, {});
  const { options, batchId, choose, data, pager } = useBatch('0', loadCourses);
  // 0 stands for the open courses and 1 for the done ones, the same order as the titles in the
  // select bar, whose keys are array indexes.
  const [filter, setFilter] = useState(0);
  // Stays undefined until the data is there, which the titles show as '--'. A loaded page without
  // a total counts as 0.
  const counts = data && { open: data.open.total ?? 0, done: data.done.total ?? 0 };
  const rows = (filter === 0 ? data?.open : data?.done)?.records ?? [];
  // One pull renews the batch, the statistics and the parent's data, which do not refresh each
  // other.
  const refresh = () => {
    pager.refresh();
    statistics.refresh();
    onRefresh();
  };
  return (
    <PagedList
      ListHeaderComponent={
        <>
          <ReviewInfo
            statistics={statistics.data}
            counts={counts}
            batches={{
              data: options,
              value: batchId,
              // The request for the statistics takes no batch, so a new choice would not reload
              // them by itself.
              onValueChange: (id) => {
                choose(id);
                statistics.refresh();
              },
            }}
          />
          <ScrollSelectBar
            source={[counts?.open, counts?.done].map((total, key) => ({
              key,
              title: t(`${tabs}.${key}`, { total: total ?? '--' }),
            }))}
            selectedIndex={filter}
            onSelect={({ key }) => setFilter(key)}
            isScroll={false}
            {...BAR_TYPE.BLUE}
            spaceDistance={24}
          />
        </>
      }
      data={rows}
      pager={{ ...pager, refresh }}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => <ReviewItem item={item} onPress={review} />}
    />
  );
}
