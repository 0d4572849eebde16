/*
 * Draws documents as rows and hands taps on them to `DocumentActions`. The entry of
 * `documentViews` supplies what differs between lists: the line of text, the menu, the sorting and
 * the search. Nodes pass through the filter into `rows`, and `NodeList` calls back through the
 * `actions` ref to open, unlock or show a menu. The search text and the order are local state, so
 * they are lost when the list unmounts.
 */
import { type ReactNode, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { CustomSelect, type Pager, SearchBar, useNow } from '#/components';
import {
  type AnyDocument,
  documentResourceFilter,
  documentViews,
  isLocked,
  sortChoices,
  type ViewName,
} from '#/domain/documents';
import { NodeList } from '#/parts/resource/NodeList';
import { DocumentActions, type DocumentActionsRef } from './DocumentActions';

type DocumentListProps = {
  view: ViewName;
  nodes: AnyDocument[];
  pager: Partial<Pager>;
  /** left out where folders don't open */
  onFolder?: (node: AnyDocument) => void;
  /** only where documents can be selected */
  checks?: { chosen: string[]; onCheck: (node: AnyDocument) => void };
  /** replaces the search bar */
  head?: ReactNode;
};

/** A list of documents; its `view` defines what it shows and offers. */
export function DocumentList({ view: name, nodes, pager, onFolder, checks, head }: DocumentListProps) {
  const { line, menu, isOwn, unlocks, sort, hasSearch } = documentViews[name];
  const [search, setSearch] = useState('');
  // Views without `sort` get 0, which then only reaches the `filterKey`.
  const [order, setOrder] = useState(sort?.first ?? 0);
  const now = useNow();
  const actions = useRef<DocumentActionsRef>(null);
  // Memoized, so that a tick or a new `now` doesn't rebuild the rows while `nodes` stays the same
  // array. Without `sort` the nodes keep the caller's order and the search isn't applied.
  const rows = useMemo(() => {
    const shown = sort ? documentResourceFilter(nodes, search, order, sort.by) : nodes;
    return shown.map((node) => ({ node }));
  }, [nodes, search, order, sort]);

  const changeOrder = (next: number) => {
    setOrder(next);
    // Views that set `reloads` also load again for a new order; the others only rearrange what
    // they have.
    if (sort?.reloads) pager.refresh?.();
  };

  // `hasMenu` only needs to know whether there are entries at all, so it passes false for the
  // favourite state. `DocumentActions` looks up the real one when the menu opens.
  return (
    <>
      {sort && (
        <View style={styles.bar}>
          {hasSearch && <SearchBar placeholder="搜索关键字" onChange={setSearch} style={styles.search} />}
          {head}
          <CustomSelect
            title="排序"
            data={sortChoices(sort.time)}
            value={order}
            onValueChange={changeOrder}
            fontSize={sizes.SubtitleFont}
            borderColor={colors.GRAY}
            width="auto"
            height={40}
            style={styles.order}
          />
        </View>
      )}
      <NodeList
        rows={rows}
        filterKey={`${order} ${search}`}
        pager={pager}
        onOpen={(node) => actions.current?.open(node)}
        onMenu={(node) => actions.current?.showMenu(node)}
        onUnlock={(node) => actions.current?.unlock(node)}
        onCheck={checks?.onCheck}
        hasMenu={(node) => menu(node, false).length > 0}
        describe={(node) => ({
          text: line(node, now),
          isLocked: unlocks && isLocked(node),
          isShared: isOwn && node.is_shared,
          isChecked: checks?.chosen.includes(node.id),
        })}
      />
      <DocumentActions ref={actions} view={name} onFolder={onFolder} />
    </>
  );
}

const GAP = sizes.WarpRowDistance;
const styles = StyleSheet.create({
  // Enlarged texts need a line for each.
  bar: { ...baseStyles.row_hsb_vc, flexWrap: 'wrap', gap: 8, marginTop: GAP, marginHorizontal: GAP },
  search: { flex: 1, minWidth: '50%' },
  order: { minWidth: 124 },
});
