/*
 * Shows two lists of courses in tabs whose titles carry the totals. Both lists come from one hook,
 * which reads the user's school ids from the store and hands them to the given request. The first
 * list keeps its full pager, while the second is held to its first page and ends in a button that
 * opens a dialog.
 */
import { type ReactElement, useState } from 'react';
import { useSelector } from 'react-redux';
import { colors } from '#/assets/theme';
import {
  BUTTON_TYPE,
  Button,
  CustomTabs,
  Header,
  PageContainer,
  PagedList,
  type Pager,
  usePagedQuery,
} from '#/components';
import { type DiscoverCourse, type DiscoverRecord, transFormCourse } from '#/domain/discover';
import { t } from '#/i18n/t';
import { QMApi } from '#/net/api';
import { push } from '#/session/navigation';
import type { RootState } from '#/state';
import { DiscoverListItem } from './DiscoverListItem';
import { MoreRemindModal } from './MoreRemindModal';

const texts = 'home:renderContent.TeachingSpace.sub_page.courseDiscover';
const PAGE_SIZE = 8;
const enterCourse = (item: DiscoverCourse) => push('courseVisitDetail', { item, isDiscover: true });

/** A paged list of the platform's courses for the user's schools. */
function useDiscoverList(load: typeof QMApi.getDiscoverList) {
  const schools = useSelector((state: RootState) => state.auth.user.schools);
  // Schools without an id are dropped, since an empty array adds nothing in flatMap: the ids 1,
  // undefined and 3 become [1, 3]. Until the schools are loaded the list is empty.
  const schoolIds = (schools ?? []).flatMap(({ schoolId }) => schoolId ?? []);
  // The filter is the joined ids, such as '1,3', because a string compares by value while the
  // array is a new one on each render.
  return usePagedQuery((pageNum, pageSize) => load({ pageNum, pageSize, schoolIds }), {
    size: PAGE_SIZE,
    idOf: ({ siteId }) => siteId,
    filter: schoolIds.join(),
  });
}

/** The most popular and the latest courses of the platform. The website has all others. */
export default function DiscoverPage() {
  const liked = useDiscoverList(QMApi.getDiscoverLikeList);
  // Its pager is passed on without next, so the list ends after 8 rows. The footer needs a total
  // above PAGE_SIZE: 9 shows the button, 8 does not.
  const latest = useDiscoverList(QMApi.getDiscoverList);
  const [remind, setRemind] = useState(false);
  const more = t(`${texts}.renderContent.DiscoverListView.footer.text`);
  return (
    <PageContainer>
      <Header title={t(`${texts}.render.title`)} style={{ backgroundColor: colors.WHITE }} />
      <CustomTabs
        source={[
          t(`${texts}.renderContent.tabs.0`, { count: liked.total ?? '--' }),
          t(`${texts}.renderContent.tabs.1`, { count: latest.total ?? '--' }),
        ]}
      >
        <DiscoverListView rows={liked.rows} pager={liked.pager} />
        <DiscoverListView
          rows={latest.rows}
          pager={{ ...latest.pager, next: undefined }}
          footer={
            (latest.total ?? 0) > PAGE_SIZE && (
              <Button
                text={more}
                type={BUTTON_TYPE.CLEAR}
                textStyle={{ color: colors.BLUE }}
                onPress={() => setRemind(true)}
              />
            )
          }
        />
      </CustomTabs>
      <MoreRemindModal open={remind} hide={() => setRemind(false)} />
    </PageContainer>
  );
}

/**
 * The footer may be false because the caller writes it as a condition followed by &&.
 */
type DiscoverListViewProps = { rows: DiscoverRecord[]; pager: Partial<Pager>; footer?: ReactElement | false };

/**
 * Spreading false adds no prop, so a list without a footer gets no ListFooterComponent at all.
 */
const DiscoverListView = ({ rows, pager, footer }: DiscoverListViewProps) => (
  <PagedList
    data={rows}
    keyExtractor={({ siteId }) => siteId}
    renderItem={({ item }) => <DiscoverListItem item={transFormCourse(item)} onPress={enterCourse} />}
    pager={pager}
    {...(footer && { ListFooterComponent: footer })}
  />
);
