import { type ReactElement, useMemo, useRef } from 'react';
import type { FlatList, ScrollView } from 'react-native';
import { PagedList, type Pager, useLatestCallback } from '#/components';
import type { ResourceNode } from '#/domain/records';
import { useTextScale } from '#/platform/textSizes';
import { readState } from '#/session/session';
import {
  DOCUMENT_HEIGHT,
  type DocumentDetails,
  heightOf,
  type ListedNode,
  type NodeRow,
  ResourceRow,
  type RowHandlers,
} from './ResourceRow';

/**
 * Scrolls to new rows at the end of the list, where everything that the user creates appears. The first load doesn't
 * scroll, and neither do rows that others create.
 */
function useScrollToNewRows(count: number, { id: last, creator }: Partial<ListedNode> = {}) {
  const list = useRef<FlatList>(null);
  const lastSeen = useRef({ count: 0, last });
  // `FlatList.scrollToEnd` only estimates the position of the end.
  const scroll = () => (list.current?.getNativeScrollRef() as ScrollView | null)?.scrollToEnd();
  const onContentSizeChange = () => {
    if (count === 0) return;
    const previous = lastSeen.current;
    const isOwn = !creator || creator === readState(({ auth }) => auth.user.id);
    if (isOwn && previous.count > 0 && count > previous.count && last !== previous.last) requestAnimationFrame(scroll);
    lastSeen.current = { count, last };
  };
  return { ref: list, onContentSizeChange };
}

/** The offset and height of each row, so that the list needn't measure them. */
function withLayout<Node extends ListedNode>(rows: NodeRow<Node>[], isDescribed: boolean, textScale: number) {
  let totalHeight = 0;
  return rows.map((row) => {
    const [offset, length] = [totalHeight, (isDescribed ? DOCUMENT_HEIGHT : heightOf(row)) * textScale];
    totalHeight += length;
    return { row, offset, length };
  });
}

type NodeListProps<Node extends ListedNode> = RowHandlers<Node> & {
  rows: NodeRow<Node>[];
  pager: Partial<Pager>;
  emptyText?: string;
  filterKey?: string;
  header?: ReactElement | null;
  onOpen: (node: Node) => void;
  hasMenu: (node: Node) => boolean;
  /** for documents; called only for rows that render */
  describe?: (node: Node) => DocumentDetails;
};

/** The nodes of one folder, or a list of documents from several folders. */
export function NodeList<Node extends ListedNode = ResourceNode>({
  rows,
  pager,
  emptyText,
  filterKey,
  header,
  onOpen,
  hasMenu,
  describe,
  ...handlers
}: NodeListProps<Node>) {
  const isDescribed = describe !== undefined;
  const textScale = useTextScale();
  const rowsWithLayout = useMemo(() => withLayout(rows, isDescribed, textScale), [rows, isDescribed, textScale]);
  const newRows = useScrollToNewRows(rows.length, rows.at(-1)?.node);
  const open = useLatestCallback(onOpen);
  const showMenu = useLatestCallback((node: Node) => handlers.onMenu?.(node));
  const showTask = useLatestCallback((node: Node) => handlers.onTask?.(node));
  const unlock = useLatestCallback((node: Node) => handlers.onUnlock?.(node));
  const check = useLatestCallback((node: Node) => handlers.onCheck?.(node));
  return (
    <PagedList
      inCard
      data={rowsWithLayout}
      keyExtractor={({ row }) => row.node.id}
      getItemLayout={(all, index) => ({ offset: 0, length: 0, ...all?.[index], index })}
      // As many as fit on a phone: the others render right after.
      initialNumToRender={8}
      pager={pager}
      placeholder={emptyText}
      filterKey={filterKey}
      ListHeaderComponent={header}
      renderItem={({ item: { row, length }, index }) => (
        <ResourceRow
          {...row}
          {...describe?.(row.node)}
          height={length}
          isFirst={index === 0}
          isLast={index === rows.length - 1}
          onPress={open}
          onMenu={hasMenu(row.node) ? showMenu : undefined}
          onTask={handlers.onTask && showTask}
          onUnlock={handlers.onUnlock && unlock}
          onCheck={handlers.onCheck && check}
        />
      )}
      // Documents are sorted, so new ones may appear anywhere.
      {...(!isDescribed && newRows)}
    />
  );
}
