/*
 * Lists the reviewed courses of one earlier batch at a time, with a select in the list's header
 * that changes the batch through useBatch.
 */
import { CustomSelect, PagedList } from '#/components';
import { t } from '#/i18n/t';
import { QMApi } from '#/net/api';
import { ReviewItem } from './ReviewItem';
import { PAGE_SIZE } from './ReviewListView';
import { useBatch } from './useBatch';

const title = t('home:renderContent.ReviewSpace.renderContent.ReviewHistoryListView.render.picker.title');

const loadCourses = ({ batchId }: { batchId?: string }) =>
  QMApi.getCourseAssessPageSite({ batchHistoryStatus: '1', batchId, pageSize: PAGE_SIZE });

/** The courses that the user has reviewed in earlier batches. */
export function ReviewHistoryListView({ onRefresh }: { onRefresh: () => void }) {
  const { options, batchId, choose, data, pager } = useBatch('1', loadCourses);
  // Takes the place of the pager's own refresh, so that a pull reloads the parent's data along
  // with the courses.
  const refresh = () => {
    pager.refresh();
    onRefresh();
  };
  // The items get no onPress and so have no button; the select is left out while there are no
  // batches.
  return (
    <PagedList
      ListHeaderComponent={
        options.length > 0 ? (
          <CustomSelect width="100%" title={title} data={options} value={batchId} onValueChange={choose} />
        ) : null
      }
      data={data?.records ?? []}
      pager={{ ...pager, refresh }}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => <ReviewItem item={item} />}
    />
  );
}
