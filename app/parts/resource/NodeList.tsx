import { type ReactElement, useMemo, useRef } from 'react';
import type { FlatList, ScrollView } from 'react-native';
import { PagedList, type Pager, useLatestCallback } from '#/components';
import type { ResourceNode } from '#/domain/records';
import { readState } from '#/session/session';
import {
  DESCRIBED,
  type Described,
  heightOf,
  type Listed,
  ResourceRow,
  type RowHandlers,
  type Shown,
} from './ResourceRow';

/**
 * Brings new rows into view that come at the end, as all do that the user makes. A list that fills for the first time
 * stays at its beginning, and what others make takes nobody from their place.
 */
function useNewRows(count: number, { id: last, creator }: Partial<Listed> = {}) {
  const list = useRef<FlatList>(null);
  const seen = useRef({ count: 0, last });
  // The list's own way to its end guesses where that is.
  const scroll = () => (list.current?.getNativeScrollRef() as ScrollView | null)?.scrollToEnd();
  const onContentSizeChange = () => {
    if (count === 0) return;
    const before = seen.current;
    const isMine = !creator || creator === readState(({ auth }) => auth.user.id);
    if (isMine && before.count > 0 && count > before.count && last !== before.last) requestAnimationFrame(scroll);
    seen.current = { count, last };
  };
  return { ref: list, onContentSizeChange };
}

/** Where each row stands. */
function layOut<Node extends Listed>(rows: Shown<Node>[], isDescribed: boolean) {
  let end = 0;
  return rows.map((shown) => {
    const [offset, length] = [end, isDescribed ? DESCRIBED : heightOf(shown)];
    end += length;
    return { shown, offset, length };
  });
}

type NodeListProps<Node extends Listed> = RowHandlers<Node> & {
  rows: Shown<Node>[];
  pager: Partial<Pager>;
  emptyText?: string;
  narrowedBy?: string;
  header?: ReactElement | null;
  onOpen: (node: Node) => void;
  hasMenu: (node: Node) => boolean;
  /** for documents; asked only for rows that are drawn */
  describe?: (node: Node) => Described;
};

/** What lies at one level of a tree, or a list of documents from anywhere. */
export function NodeList<Node extends Listed = ResourceNode>({
  rows,
  pager,
  emptyText,
  narrowedBy,
  header,
  onOpen,
  hasMenu,
  describe,
  ...handlers
}: NodeListProps<Node>) {
  const isDescribed = describe !== undefined;
  const placed = useMemo(() => layOut(rows, isDescribed), [rows, isDescribed]);
  const newRows = useNewRows(rows.length, rows.at(-1)?.node);
  const open = useLatestCallback(onOpen);
  const showMenu = useLatestCallback((node: Node) => handlers.onMenu?.(node));
  const showTask = useLatestCallback((node: Node) => handlers.onTask?.(node));
  const unlock = useLatestCallback((node: Node) => handlers.onUnlock?.(node));
  const check = useLatestCallback((node: Node) => handlers.onCheck?.(node));
  return (
    <PagedList
      inCard
      data={placed}
      keyExtractor={({ shown }) => shown.node.id}
      getItemLayout={(all, index) => ({ offset: 0, length: 0, ...all?.[index], index })}
      // As many as a phone shows: the others follow right after.
      initialNumToRender={8}
      pager={pager}
      placeholder={emptyText}
      narrowedBy={narrowedBy}
      ListHeaderComponent={header}
      renderItem={({ item: { shown }, index }) => (
        <ResourceRow
          {...shown}
          {...describe?.(shown.node)}
          isFirst={index === 0}
          isLast={index === rows.length - 1}
          onPress={open}
          onMenu={hasMenu(shown.node) ? showMenu : undefined}
          onTask={handlers.onTask && showTask}
          onUnlock={handlers.onUnlock && unlock}
          onCheck={handlers.onCheck && check}
        />
      )}
      // Documents are sorted: new ones may stand anywhere.
      {...(!isDescribed && newRows)}
    />
  );
}
