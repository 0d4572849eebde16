/*
 * Shows a supervisor's courses in two tabs, split by feedback status, with the total in the tab
 * titles. Two paged queries that differ just in the status they send fetch the rows for the school
 * selected in the store. One local function turns either query result into a list, and a course
 * row leads to one of two pages through the navigation helper. Pulling a list down reloads that
 * query and then calls the parent's callback.
 */
import { useSelector } from 'react-redux';
import { colors } from '#/assets/theme';
import { CustomTabs, Header, PageContainer, PagedList, usePagedQuery } from '#/components';
import type { SupervisedCourse } from '#/domain/supervision';
import { t } from '#/i18n/t';
import { QMApi } from '#/net/api';
import { push } from '#/session/navigation';
import type { RootState } from '#/state';
import { SpacesButton } from './SpacesButton';
import { SupervisionCourseItem } from './SupervisionCourseItem';

const texts = 'home:renderContent.SupervisionSpace';
const PAGE_SIZE = 10;
/** Whether the supervisor has given feedback yet. */
const Status = { open: '0', done: '1' };

/**
 * The page title is the course's own name here, while the figures page below builds a translated
 * title around it.
 */
const enterCourse = (item: SupervisedCourse) => push('courseSupervisionDetail', { item, title: item.siteName });
const showFigures = (item: SupervisedCourse) =>
  push('courseSupervisionBuild', {
    item,
    title: t(`${texts}.onShowCourseDetail.title`, { siteName: item.siteName ?? '' }),
  });

const useSupervised = (supervisorStatus: string, schoolId: string) =>
  usePagedQuery(
    (current, pageSize) => QMApi.getSupervisorSiteLive({ current, pageSize, supervisorStatus }, { schoolId }),
    {
      size: PAGE_SIZE,
      // The same siteId is the list's row key below, so the two have to change together.
      idOf: ({ siteId }) => siteId,
    },
  );
type Supervised = ReturnType<typeof useSupervised>;

/** The home tab of supervisors: the courses of their school, without and with feedback. */
export function SupervisionSpace({ onRefresh }: { onRefresh: () => void }) {
  const schoolId = useSelector(({ home }: RootState) => home.selectSpace.schoolId ?? '');
  const open = useSupervised(Status.open, schoolId);
  const done = useSupervised(Status.done, schoolId);

  // A plain function called during render, not a component, so it must not use hooks itself.
  const list = ({ rows, pager }: Supervised) => {
    // Put after the spread of the pager below, so it replaces the pager's own refresh and leaves
    // its other fields as they are.
    const refresh = () => {
      pager.refresh();
      onRefresh();
    };
    return (
      <PagedList
        inCard
        data={rows}
        pager={{ ...pager, refresh }}
        keyExtractor={({ siteId }) => siteId}
        renderItem={({ item }) => (
          <SupervisionCourseItem item={item} onPress={enterCourse} onShowDetail={showFigures} />
        )}
      />
    );
  };
  return (
    <PageContainer>
      <Header
        title={t(`${texts}.renderHeader.title`)}
        LeftAction={<SpacesButton color={colors.NavTitle} />}
        style={{ backgroundColor: colors.WHITE }}
      />
      <CustomTabs
        source={[
          t(`${texts}.renderContent.tabs.0`, { total: open.total ?? '--' }),
          t(`${texts}.renderContent.tabs.1`, { total: done.total ?? '--' }),
        ]}
      >
        {list(open)}
        {list(done)}
      </CustomTabs>
    </PageContainer>
  );
}
