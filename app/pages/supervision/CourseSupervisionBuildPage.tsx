/*
 * Shows a supervisor the settings, resources and statistics of the course given in the route, with
 * a button that leads on to the course itself. Two independent queries fill the page, so one part
 * can appear while the other is still loading or has failed. Pulling down refreshes both together.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { ScrollView, StyleSheet } from 'react-native';
import { sizes } from '#/assets/theme';
import {
  BarButton,
  BottomBar,
  combineQueries,
  Header,
  PageContainer,
  QueryView,
  Refresh,
  useQuery,
} from '#/components';
import { foldResources } from '#/domain/supervision';
import { t } from '#/i18n/t';
import { QMApi } from '#/net/api';
import { mapData } from '#/net/response';
import { replace } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { CourseFigures, CourseSettings } from './CourseFigures';
import { SupervisionResourceGrid } from './SupervisionResourceGrid';

/** The server may have no record for a course without any activity. */
const loadFigures = (site: { siteId: string }) => mapData(QMApi.getSiteGeneralData(site), (figures) => figures ?? {});

/** The settings, resources and statistics of a course. */
export default function CourseSupervisionBuildPage({
  route,
}: NativeStackScreenProps<Routes, 'courseSupervisionBuild'>) {
  const { item } = route.params;
  const { siteId, siteName } = item;
  // Feeds two sections, above and below the resources. The settings stay absent until there is
  // data, and the state of this query is shown once, in the place of the statistics. loadFigures
  // turns an empty record into {}, which is truthy, so such a course still gets its sections,
  // filled with zeros.
  const general = useQuery(loadFigures, { siteId });
  const resources = useQuery(QMApi.getResourceSiteGeneralData, { siteId });
  return (
    <PageContainer>
      <Header title={siteName} />
      <ScrollView
        contentContainerStyle={styles.page}
        refreshControl={<Refresh refreshing={false} onRefresh={combineQueries(general, resources).refresh} />}
      >
        {general.data && <CourseSettings figures={general.data} />}
        {resources.data ? <SupervisionResourceGrid {...foldResources(resources.data)} /> : <QueryView {...resources} />}
        {general.data ? <CourseFigures figures={general.data} /> : <QueryView {...general} />}
      </ScrollView>
      <BottomBar>
        <BarButton
          text={t('home:renderContent.SupervisionSpace.sub_page.courseSupervisionBuild.render.text')}
          onPress={() => replace('courseSupervisionDetail', { item, title: siteName })}
        />
      </BottomBar>
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  page: { gap: sizes.ListWarpInColumnDistance, padding: sizes.WarpRowDistance },
});
