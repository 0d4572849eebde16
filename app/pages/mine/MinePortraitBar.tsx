/*
 * Gathers the user's limits and three separate statistics on one page, each with its own query, so
 * that cards can fill while others are still waiting. The limits come from the user in the store,
 * the used amounts from the API, and a disk card puts one of each together. A value that isn't
 * known is passed down as undefined, and the cards turn it into a dash. Failures are reported in
 * one line at the top, with one retry for the page.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { AuthActions } from '#/actions';
import { underWhite } from '#/assets/contrast';
import { baseStyles, colors, sizes } from '#/assets/theme';
import {
  combineQueries,
  Desc,
  FailedLine,
  Header,
  MainTitle,
  PageContainer,
  ProgressView,
  Title,
  useNow,
  useQuery,
  VirtualizedView,
} from '#/components';
import { countRunning, resourceShares, storageUsage } from '#/domain/capacity';
import { getResourceColorByType } from '#/domain/resourceKinds';
import { t } from '#/i18n/t';
import { MineApi } from '#/net/api';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';

/**
 * Stands for a value that is still loading as well as for one that failed.
 */
const NO_VALUE = '—';

/** Statistics on the user's storage, courses and resources. A value that failed to load shows as —, not as 0. */
export default function MinePortraitBar() {
  const fileCapacity = useSelector(({ auth }: RootState) => auth.user.fileCapacity);
  // The defaults also apply while fileCapacity is missing altogether. isKnown keeps them off the
  // cards until then, as a limit of 0 or an unlimited number of courses would look like a real
  // answer.
  const { totalFileSize = 0, totalVideoFileSize = 0, selfCreateSiteCount = '不限' } = fileCapacity ?? {};
  // Passes {} like the other queries only while the store has no fileCapacity. The query's data
  // isn't used: the limits are read through the selector above.
  const user = useQuery(() => dispatchAsync(AuthActions.getUserInfo()), fileCapacity ? undefined : {});
  // Without this, the limits would be taken for known while the user is still being loaded or
  // after that failed.
  const isKnown = !user.busy && !user.failed;
  // One answer serves both disk cards. Before it arrives, bytes is undefined; if it arrives
  // without a size, ?? makes that 0, so the card shows a figure and not a dash.
  const space = useQuery(() => MineApi.groupResourcePersonalFilesize(), {});
  // Gives both course cards their lists. A list missing from the answer becomes an empty one and
  // is shown as 0 courses.
  const courses = useQuery(() => MineApi.groupPersonal(), {});
  const resources = useQuery(() => MineApi.groupResourcePersonal(), {});
  const { failed, retry, refresh } = combineQueries(user, space, courses, resources);
  return (
    <PageContainer>
      <Header title={t('mine:sub_page.user_portrait.render.header_title')} />
      <VirtualizedView onRefresh={refresh} style={styles.page}>
        {failed && <FailedLine text="部分数据加载失败" onRetry={retry} />}
        <View style={styles.pair}>
          <PortraitDiskItem
            item={2}
            failed={space.failed}
            bytes={space.data && (space.data.ossfilesize ?? 0)}
            capacity={isKnown ? totalFileSize : undefined}
          />
          <PortraitDiskItem
            item={3}
            failed={space.failed}
            bytes={space.data && (space.data.mediafilesize ?? 0)}
            capacity={isKnown ? totalVideoFileSize : undefined}
          />
        </View>
        <View style={styles.pair}>
          <PortraitCourseItem
            item={0}
            courses={courses.data && (courses.data.created ?? [])}
            count={isKnown ? selfCreateSiteCount : NO_VALUE}
          />
          <PortraitCourseItem item={1} courses={courses.data && (courses.data.joined ?? [])} />
        </View>
        <PortraitResources kinds={resources.data} />
      </VirtualizedView>
    </PageContainer>
  );
}

/**
 * item is the number of the card in the translations and also selects its description, so it must
 * be the same for both.
 */
type CardProps = { item: number; children: ReactNode };

const Card = ({ item, children }: CardProps) => (
  <View style={styles.card}>
    <Title title={t(`mine:sub_page.user_portrait.portrait_items.${item}.title`)} style={styles.white} />
    {children}
  </View>
);

/**
 * bytes and capacity come from different requests, so each can be known without the other. failed
 * speaks of bytes only.
 */
type DiskItemProps = { item: number; failed: boolean; bytes?: number; capacity?: number };

/** How much of the user's storage for files or for videos is used. */
function PortraitDiskItem({ item, failed, bytes, capacity }: DiskItemProps) {
  // Also runs while an amount is undefined. The texts are replaced below in that case, but the
  // progress bar takes usedPercent as it comes.
  const { used, total, usedPercent } = storageUsage(bytes, capacity);
  // Compares with undefined because 0 bytes is a known amount: an empty storage gets its figure
  // and the unit.
  const isKnown = bytes !== undefined;
  const percent = t('mine:sub_page.user_portrait.render_content.portrait_disk_item.text1', { percent: usedPercent });
  // Stays empty during loading and when only the capacity is missing. The note below keeps its
  // line even then, through emptyHide.
  const unknown = failed ? '未能加载' : '';
  // Depends on the capacity alone, so the limit can be read while the used amount is still a dash.
  const size = capacity === undefined ? NO_VALUE : `${total}G`;
  return (
    <Card item={item}>
      <View style={styles.figures}>
        <MainTitle title={isKnown ? used : NO_VALUE} style={styles.figure} />
        {isKnown && <Title title="G" style={styles.yellow} />}
      </View>
      <ProgressView percent={usedPercent} style={styles.progress} />
      <View style={styles.notes}>
        <Desc text={isKnown && capacity !== undefined ? percent : unknown} emptyHide={false} style={styles.note} />
        <Desc text={`${t(`mine:sub_page.user_portrait.portrait_items.${item}.desc`)}${size}`} style={styles.note} />
      </View>
    </Card>
  );
}

type CourseItemProps = {
  item: number;
  /**
   * undefined means not loaded, [] means that the user has none and shows as 0. The type is taken
   * from countRunning, so the two can't drift apart.
   */
  courses?: Parameters<typeof countRunning>[0];
  /** how many the user may have */
  count?: string | number;
};

/**
 * Sets the number of courses beside the number running now. count goes into the description only;
 * the card for joined courses leaves it out, and the text then gets an empty string.
 */
function PortraitCourseItem({ item, courses, count = '' }: CourseItemProps) {
  // The running courses are counted anew in each render, with the time given here.
  const now = useNow();
  return (
    <Card item={item}>
      <View style={styles.courses}>
        <MainTitle title={courses ? courses.length : NO_VALUE} style={styles.figure} />
        <View style={styles.started}>
          <Desc text={t('mine:sub_page.user_portrait.render_content.portrait_course_item.text1')} style={styles.note} />
          <MainTitle title={courses ? countRunning(courses, now) : NO_VALUE} style={styles.yellow} />
        </View>
      </View>
      <View style={styles.line} />
      <Desc text={t(`mine:sub_page.user_portrait.portrait_items.${item}.desc`, { count })} style={styles.note} />
    </Card>
  );
}

/** How many resources of each kind the user has. */
function PortraitResources({ kinds }: { kinds?: Parameters<typeof resourceShares>[0] }) {
  // Without an answer the shares are worked out from an empty list. The heading therefore tests
  // kinds and not total, or a missing answer would look like a user without resources.
  const { total, shares } = resourceShares(kinds ?? []);
  return (
    <View style={styles.resources}>
      <View style={styles.heading}>
        <View style={styles.about}>
          <MainTitle title={t('mine:sub_page.user_portrait.render_portrait_resources_header.text1')} />
          <Desc text={t('mine:sub_page.user_portrait.render_portrait_resources_header.text2')} />
        </View>
        <Desc text={t('mine:sub_page.user_portrait.render_portrait_resources_header.text3')} />
        <MainTitle title={kinds ? total : NO_VALUE} style={styles.total} />
      </View>
      {shares.length > 0 && (
        <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.tiles}>
          {shares.map(({ resource_type, count, share }) => (
            <View
              key={resource_type}
              style={[styles.tile, { backgroundColor: underWhite(getResourceColorByType(resource_type)) }]}
            >
              <Desc text={resource_type} numberOfLines={1} style={styles.onTile} />
              <MainTitle title={count} style={[styles.onTile, styles.count]} />
              <Desc text={`${share}%`} style={styles.onTile} />
            </View>
          ))}
        </ScrollView>
      )}
    </View>
  );
}

/**
 * One distance for the edge of the page, between the cards and inside them.
 */
const GAP = sizes.WarpRowDistance;
/**
 * The card for resources has no padding on the right, so its tiles can scroll up to the edge. Its
 * heading and its row of tiles bring their own paddingRight to make up for that.
 */
const styles = StyleSheet.create({
  page: { padding: GAP, gap: GAP },
  pair: { flexDirection: 'row', gap: GAP },
  card: { flex: 1, padding: GAP, borderRadius: sizes.MiddleRadius, backgroundColor: colors.DEEPBLUE },
  white: { color: colors.WHITE },
  yellow: { color: colors.YELLOW },
  figures: { flexDirection: 'row', alignItems: 'baseline', gap: 4, marginTop: 6 },
  figure: { fontSize: 28, lineHeight: 40, color: colors.YELLOW },
  progress: { height: 6, marginVertical: 6 },
  notes: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 8 },
  note: { fontSize: 10, lineHeight: 16, color: colors.WHITE },
  courses: { ...baseStyles.row_hsb_vc, marginTop: 6 },
  started: baseStyles.column_hc,
  line: { height: 1, marginVertical: 8, backgroundColor: colors.WHITE, opacity: 0.25 },
  resources: {
    gap: GAP,
    padding: GAP,
    paddingRight: 0,
    borderRadius: sizes.MiddleRadius,
    overflow: 'hidden',
    backgroundColor: colors.WHITE,
  },
  heading: { ...baseStyles.row_vc, gap: 8, paddingRight: GAP },
  about: { flex: 1 },
  total: { fontSize: 20, lineHeight: 28 },
  tiles: { gap: 8, paddingRight: GAP },
  tile: {
    ...baseStyles.column_hc,
    justifyContent: 'space-around',
    width: 85,
    height: 110,
    paddingVertical: 6,
    borderRadius: sizes.SmallRadius,
  },
  onTile: { fontWeight: 'bold', color: colors.WHITE },
  count: { fontSize: 24, lineHeight: 32 },
});
