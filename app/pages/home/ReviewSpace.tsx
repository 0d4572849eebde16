/*
 * Puts the two review lists into tabs below a header with the button for changing the space. Both
 * lists get the same onRefresh, so a pull in either tab also reloads the parent's data.
 */
import { colors } from '#/assets/theme';
import { CustomTabs, Header, PageContainer } from '#/components';
import { t } from '#/i18n/t';
import { ReviewHistoryListView } from './ReviewHistoryListView';
import { ReviewListView } from './ReviewListView';
import { SpacesButton } from './SpacesButton';

/**
 * The tab titles 0 and 1 have to keep the order of the two lists.
 */
const texts = 'home:renderContent.ReviewSpace';

/** The home tab of reviewers: the courses that they review now, and those of earlier batches. */
export const ReviewSpace = ({ onRefresh }: { onRefresh: () => void }) => (
  <PageContainer>
    <Header
      title={t(`${texts}.renderHeader.title`)}
      LeftAction={<SpacesButton color={colors.NavTitle} />}
      style={{ backgroundColor: colors.WHITE }}
    />
    <CustomTabs source={[t(`${texts}.renderContent.tabs.0`), t(`${texts}.renderContent.tabs.1`)]}>
      <ReviewListView onRefresh={onRefresh} />
      <ReviewHistoryListView onRefresh={onRefresh} />
    </CustomTabs>
  </PageContainer>
);
