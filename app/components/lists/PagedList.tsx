import { type Ref, useDeferredValue, useEffect, useImperativeHandle, useRef } from 'react';
import {
  ActivityIndicator,
  type FlatList,
  type FlatListProps,
  type ListRenderItemInfo,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  StyleSheet,
  View,
} from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { useLatestCallback } from '../hooks/useLatestCallback';
import type { Pager } from '../hooks/usePager';
import { useStableResults } from '../hooks/useStableResults';
import { useTimeout } from '../hooks/useTimeout';
import { CustomFlatList } from './CustomFlatList';
import { EmptyListView } from './EmptyView';
import { FailedLine, FailedView } from './FailedView';
import { LoadingView } from './LoadingView';
import { Rows } from './Row';

const IDLE: Partial<Pager> = {};

type PagedListProps<Item> = FlatListProps<Item> & {
  ref?: Ref<FlatList<Item>>;
  /** from `usePager`; left out for lists that load nothing */
  pager?: Partial<Pager>;
  /** shown when there are no rows */
  placeholder?: string;
  /** text colour of an empty or failed list, for dark pages */
  color?: string;
  /** the rows are `Row`s, and share one card */
  inCard?: boolean;
  /**
   * What is listed: the current filter and sorting, or a folder. When it changes, the first rows render at once and the
   * others right after.
   */
  filterKey?: string;
  /**
   * Rows that appear or disappear above those on the screen don't push them away. Not for lists in which rows move: the
   * list would scroll after the first one.
   */
  keepsPlace?: boolean;
};

/** Whoever is at the top sees new rows there. */
const KEEPS_PLACE = { minIndexForVisible: 0, autoscrollToTopThreshold: 10 };

const FIRST_ROWS = 12;
/** Longer than a list waits before it renders more rows. */
const RENDER_MS = 200;

/** A list with pull-to-refresh, which loads more when the user reaches its end. */
export function PagedList<Item>({
  ref,
  pager = IDLE,
  placeholder,
  color,
  inCard = false,
  filterKey = '',
  keepsPlace = false,
  data: allRows,
  renderItem,
  contentContainerStyle,
  ...rest
}: PagedListProps<Item>) {
  const { busy = false, refreshing, failed, refresh, next, retry } = pager;
  const { data, search } = useStableResults({ data: allRows, search: filterKey }, filterKey, !allRows?.length);
  const count = data?.length ?? 0;
  const rendersAll = useDeferredValue(search) === search;
  const list = useRef<FlatList<Item>>(null);
  useImperativeHandle(ref, () => list.current as FlatList<Item>, []);
  /** how far the user has scrolled with each filter */
  const places = useRef(new Map<string, number>());
  const onScroll = useLatestCallback(({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    if (rendersAll) places.current.set(search, nativeEvent.contentOffset.y);
  });
  // New results show from the top, known ones where the user has left them.
  useEffect(() => {
    const offset = rendersAll ? places.current.get(search) : 0;
    if (offset !== undefined) list.current?.scrollToOffset({ offset, animated: false });
  }, [search, rendersAll]);
  // Rows that don't fill the list may never report its end, so it asks for more by itself once they have rendered.
  const heights = useRef({ rows: 0, list: 0 });
  const fill = useLatestCallback(() => {
    const { rows, list } = heights.current;
    if (count > 0 && list > 0 && rows <= list && !busy && !failed) next?.();
  });
  const startTimeout = useTimeout();
  const fillSoon = () => startTimeout(fill, RENDER_MS);
  useEffect(fillSoon);
  const onRetry = failed && retry;
  const hasGaps = !inCard && !contentContainerStyle;
  const hasHeader = Boolean(rest.ListHeaderComponent);

  const renderRow = (cell: ListRenderItemInfo<Item>) => {
    const row = renderItem?.(cell) ?? null;
    if (hasGaps) return <View style={(cell.index > 0 || hasHeader) && styles.apart}>{row}</View>;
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
      data={rendersAll ? data : Array.from(data ?? []).slice(0, FIRST_ROWS)}
      refreshing={refreshing}
      onRefresh={refresh}
      onScroll={onScroll}
      onLayout={({ nativeEvent }) => {
        heights.current.list = nativeEvent.layout.height;
        fillSoon();
      }}
      onContentSizeChange={(_, height) => {
        heights.current.rows = height;
        fillSoon();
      }}
      onEndReached={next}
      // So small that scrolling back and forth a little requests a failed page again.
      onEndReachedThreshold={0.3}
      renderItem={renderRow}
      ListEmptyComponent={
        busy ? (
          <LoadingView />
        ) : onRetry ? (
          <FailedView color={color} onRetry={onRetry} />
        ) : (
          <EmptyListView color={color} title={placeholder} />
        )
      }
      // Its height is constant: a list that grows at its end fires `onEndReached` again.
      ListFooterComponent={
        count > 0 ? (
          <View style={[styles.footer, (inCard || hasGaps) && styles.below]}>
            {busy && !refreshing && <ActivityIndicator color={colors.BLUE} />}
            {onRetry && <FailedLine onRetry={onRetry} />}
          </View>
        ) : null
      }
      contentContainerStyle={contentContainerStyle ?? styles.rows}
      maintainVisibleContentPosition={keepsPlace ? KEEPS_PLACE : undefined}
      // Renders three screens of rows on either side: more only slow down long lists.
      windowSize={7}
      {...rest}
    />
  );
}

const styles = StyleSheet.create({
  rows: { flexGrow: 1, padding: sizes.WarpRowDistance },
  // The gap is part of the row: a list whose render window ends in a gap between two rows renders all of them.
  apart: { paddingTop: sizes.ListWarpInColumnDistance },
  footer: { ...baseStyles.column_vc, height: 44 },
  below: { marginTop: sizes.ListWarpInColumnDistance },
});
