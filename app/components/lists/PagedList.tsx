import { type Ref, useDeferredValue, useEffect, useImperativeHandle, useRef } from 'react';
import {
  ActivityIndicator,
  type FlatList,
  type FlatListProps,
  type ListRenderItemInfo,
  StyleSheet,
  View,
} from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import type { Pager } from '../hooks/usePager';
import { useStableResults } from '../hooks/useStableResults';
import { CustomFlatList } from './CustomFlatList';
import { EmptyListView } from './EmptyView';
import { FailedLine, FailedView } from './FailedView';
import { LoadingView } from './LoadingView';
import { Rows } from './Row';

const RESTING: Partial<Pager> = {};

type PagedListProps<Item> = FlatListProps<Item> & {
  ref?: Ref<FlatList<Item>>;
  /** from `usePager`; a list without one stays as it is */
  pager?: Partial<Pager>;
  /** stands in place of rows */
  placeholder?: string;
  /** of what stands in place of rows, for dark pages */
  color?: string;
  /** the rows are `Row`s, and share one card */
  inCard?: boolean;
  /** how the user has narrowed or sorted it: once that changes its first rows show at once, the others right after */
  narrowedBy?: string;
};

const FIRST_ROWS = 12;

/** A list that is pulled down to load anew, and loads more when the user comes to its end. */
export function PagedList<Item>({
  ref,
  pager = RESTING,
  placeholder,
  color,
  inCard = false,
  narrowedBy = '',
  data: found,
  renderItem,
  contentContainerStyle,
  ...rest
}: PagedListProps<Item>) {
  const { busy = false, refreshing, failed, refresh, next, retry } = pager;
  const { data, search } = useStableResults({ data: found, search: narrowedBy }, narrowedBy, !found?.length);
  const count = data?.length ?? 0;
  const isFilled = useDeferredValue(search) === search;
  const list = useRef<FlatList<Item>>(null);
  useImperativeHandle(ref, () => list.current as FlatList<Item>, []);
  // What was found begins at the top.
  useEffect(() => {
    if (!isFilled) list.current?.scrollToOffset({ offset: 0, animated: false });
  }, [isFilled]);
  const lost = failed && retry;
  const isApart = !inCard && !contentContainerStyle;
  const hasHeader = Boolean(rest.ListHeaderComponent);

  const draw = (cell: ListRenderItemInfo<Item>) => {
    const row = renderItem?.(cell) ?? null;
    if (isApart) return <View style={(cell.index > 0 || hasHeader) && styles.apart}>{row}</View>;
    if (!inCard) return row;
    return (
      <Rows first={cell.index === 0} last={cell.index === count - 1}>
        {row}
      </Rows>
    );
  };
  return (
    <CustomFlatList
      ref={list}
      data={isFilled ? data : Array.from(data ?? []).slice(0, FIRST_ROWS)}
      refreshing={refreshing}
      onRefresh={refresh}
      onEndReached={next}
      // Near enough that a small scroll back and forth asks again for a page that could not be had.
      onEndReachedThreshold={0.3}
      renderItem={draw}
      ListEmptyComponent={
        busy ? (
          <LoadingView />
        ) : lost ? (
          <FailedView color={color} onRetry={lost} />
        ) : (
          <EmptyListView color={color} title={placeholder} />
        )
      }
      // Always as high: a list that grows at its end takes that for having been reached again.
      ListFooterComponent={
        count > 0 ? (
          <View style={[styles.footer, (inCard || isApart) && styles.below]}>
            {busy && !refreshing && <ActivityIndicator color={colors.BLUE} />}
            {lost && <FailedLine onRetry={lost} />}
          </View>
        ) : null
      }
      contentContainerStyle={contentContainerStyle ?? styles.rows}
      // Keeps three screens of rows on either side: more only slow down long lists.
      windowSize={7}
      {...rest}
    />
  );
}

const styles = StyleSheet.create({
  rows: { flexGrow: 1, padding: sizes.WarpRowDistance },
  // Part of the row: a list whose window ends in a gap between two rows draws all of them.
  apart: { paddingTop: sizes.ListWarpInColumnDistance },
  footer: { ...baseStyles.column_vc, height: 44 },
  below: { marginTop: sizes.ListWarpInColumnDistance },
});
