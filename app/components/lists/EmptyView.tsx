import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { Desc, Title } from '../basics/Text';
import { AppIcon } from '../pictures/AppIcon';

type EmptyViewProps = { title?: string; subTitle?: string; style?: StyleProp<ViewStyle> };

/** Fills a page that has nothing to show. */
export const EmptyView = ({ title = '很遗憾，没有找到任何数据', subTitle = '', style }: EmptyViewProps) => (
  <View style={[styles.page, style]}>
    {title !== '' && <AppIcon.courseEmpty size={64} color={colors.LimitGRAY} />}
    <Title title={title} style={styles.title} />
    {subTitle.trim() !== '' && <Desc text={subTitle} style={styles.subTitle} />}
  </View>
);

type EmptyListViewProps = { title?: string; refreshing?: boolean; rows?: unknown[]; style?: StyleProp<ViewStyle> };

/** The line that a list shows in place of rows. */
export const EmptyListView = ({ title = '暂无数据', refreshing = false, rows = [], style }: EmptyListViewProps) =>
  refreshing || rows.length > 0 ? null : (
    <View style={[styles.list, style]}>
      <Title title={title} style={styles.row} />
    </View>
  );

const styles = StyleSheet.create({
  page: { ...baseStyles.column_hc_vc, flex: 1, padding: 24 },
  title: { marginTop: 12, textAlign: 'center', color: colors.BLACK, opacity: 0.85 },
  subTitle: { marginTop: 25, textAlign: 'center', opacity: 0.85 },
  list: { ...baseStyles.column_hc_vc, padding: 24 },
  row: { fontSize: sizes.MainTitleFont, textAlign: 'center', color: colors.PLACEHOLDER },
});
