import { type ReactElement, useMemo, useRef } from 'react';
import type { FlatList, ScrollView } from 'react-native';
import { PagedList, type Pager, useNewest } from '#/components';
import type { ResourceNode } from '#/domain/records';
import { heightOf, ResourceRow, type Shown } from './ResourceRow';

/** Brings new rows into view: they come at the end. A list that fills for the first time stays at its beginning. */
function useNewRows(count: number) {
  const list = useRef<FlatList>(null);
  const seen = useRef(0);
  // The list's own way to its end guesses where that is.
  const scroll = () => (list.current?.getNativeScrollRef() as ScrollView | null)?.scrollToEnd();
  const onContentSizeChange = () => {
    if (count === 0) return;
    if (seen.current > 0 && count > seen.current) requestAnimationFrame(scroll);
    seen.current = count;
  };
  return { ref: list, onContentSizeChange };
}

/** Where each row stands. */
function layOut(rows: Shown[]) {
  let end = 0;
  return rows.map((shown) => {
    const [offset, length] = [end, heightOf(shown)];
    end += length;
    return { shown, offset, length };
  });
}

type NodeListProps = {
  rows: Shown[];
  pager: Partial<Pager>;
  emptyText?: string;
  header?: ReactElement | null;
  onOpen: (node: ResourceNode) => void;
  onMenu: (node: ResourceNode) => void;
  hasMenu: (node: ResourceNode) => boolean;
  /** for those who may see how the task on a node goes */
  onTask?: (node: ResourceNode) => void;
};

/** What lies at one level of a tree of resources. */
export function NodeList({ rows, pager, emptyText, header, onOpen, onMenu, hasMenu, onTask }: NodeListProps) {
  const placed = useMemo(() => layOut(rows), [rows]);
  const newRows = useNewRows(rows.length);
  const open = useNewest(onOpen);
  const showMenu = useNewest(onMenu);
  const showTask = useNewest((node: ResourceNode) => onTask?.(node));
  return (
    <PagedList
      inCard
      data={placed}
      keyExtractor={({ shown }) => shown.node.id}
      getItemLayout={(all, index) => ({ offset: 0, length: 0, ...all?.[index], index })}
      pager={pager}
      placeholder={emptyText}
      ListHeaderComponent={header}
      renderItem={({ item: { shown }, index }) => (
        <ResourceRow
          {...shown}
          isFirst={index === 0}
          isLast={index === rows.length - 1}
          onPress={open}
          onMenu={hasMenu(shown.node) ? showMenu : undefined}
          onTask={onTask && showTask}
        />
      )}
      {...newRows}
    />
  );
}
