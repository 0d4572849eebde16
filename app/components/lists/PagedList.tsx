import { ActivityIndicator, type FlatListProps, StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import type { Pager } from '../hooks/usePager';
import { CustomFlatList } from './CustomFlatList';
import { EmptyListView } from './EmptyView';
import { LoadingView } from './LoadingView';

const RESTING: Partial<Pager> = {};

type PagedListProps<Item> = FlatListProps<Item> & {
  /** from `usePager`; a list without one stays as it is */
  pager?: Partial<Pager>;
  /** stands in place of rows */
  placeholder?: string;
};

/** A list that is pulled down to load anew, and loads more when the user comes to its end. */
export function PagedList<Item>({ pager = RESTING, placeholder, ...rest }: PagedListProps<Item>) {
  const { busy = false, refreshing, failed, refresh, next } = pager;
  const empty = !rest.data?.length;
  return (
    <CustomFlatList
      refreshing={refreshing}
      onRefresh={refresh}
      onEndReached={next}
      // Near enough that a small scroll back and forth asks again for a page that could not be had.
      onEndReachedThreshold={0.3}
      ListEmptyComponent={
        busy ? (
          <LoadingView style={styles.loading} />
        ) : (
          <EmptyListView title={failed ? '加载失败，请下拉重试' : placeholder} />
        )
      }
      // Always as high: a list that grows at its end takes that for having been reached again.
      ListFooterComponent={
        <View style={styles.footer}>{busy && !refreshing && !empty && <ActivityIndicator color={colors.BLUE} />}</View>
      }
      contentContainerStyle={styles.rows}
      // Keeps three screens of rows on either side: more only slow down long lists.
      windowSize={7}
      {...rest}
    />
  );
}

const styles = StyleSheet.create({
  rows: { padding: sizes.WarpRowDistance, gap: sizes.ListWarpInColumnDistance },
  loading: { paddingVertical: 60 },
  footer: { ...baseStyles.row_hc_vc, height: 24 },
});
