import { useCallback, useMemo, useRef } from 'react';
import type { FlatList, ScrollView } from 'react-native';
import { useSelector } from 'react-redux';
import { PagedList, type Pager, useNewest } from '#/components';
import type { Course, ResourceNode } from '#/domain/records';
import { isVisible, resourceMenu } from '#/domain/resourceMenu';
import { judgeRoleHasCourseOperationWeight, STUDENT, VISITOR } from '#/domain/roles';
import { NodeType } from '#/domain/tree';
import { getResourceStatus } from '#/domain/treeStatus';
import { userRoleSelector } from '#/state/selectors';
import type { ResourceHandlers } from './courseHandlers';
import { ResourceHeader } from './ResourceHeader';
import { ResourceMenu, type ResourceMenuRef } from './ResourceMenu';
import { heightOf, ResourceRow } from './ResourceRow';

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

/** What the rows show of the tree, and where each of them stands. */
function describe(tree: ResourceNode[], rows: ResourceNode[], seesTeaching: boolean) {
  let end = 0;
  return rows.map((node) => {
    const { status, isPublished } = getResourceStatus(tree, node);
    const shown = { node, isVisible: isVisible(tree, node), isPublished: isPublished && seesTeaching };
    const [offset, length] = [end, heightOf(shown)];
    end += length;
    return { shown, status, offset, length };
  });
}

type ResourceListProps = {
  /** what lies at this level */
  rows: ResourceNode[];
  /** all resources of the course, which tell what the folders hold */
  tree: ResourceNode[];
  course: Partial<Course>;
  handlers: ResourceHandlers;
  pager: Partial<Pager>;
  emptyText?: string;
  /** the rows lie in a folder: they show what has been taught, and not what holds for the whole course */
  isFolder?: boolean;
};

/** The resources of a course, or of one of its folders, with all that the user may do with them. */
export function ResourceList({ rows, tree, course, handlers, pager, emptyText, isFolder = false }: ResourceListProps) {
  const role = useSelector(userRoleSelector);
  const menu = useRef<ResourceMenuRef>(null);
  const showMenu = useCallback((node: ResourceNode) => menu.current?.show(node), []);
  const open = useNewest(handlers.open);
  const showArchive = useNewest(handlers.showArchive);
  const newRows = useNewRows(rows.length);

  /** what has been taught and published, and how its tasks go */
  const seesTeaching = role !== STUDENT && role !== VISITOR;
  const described = useMemo(() => describe(tree, rows, seesTeaching), [tree, rows, seesTeaching]);
  const hasProgress = isFolder && seesTeaching && rows.some(({ type }) => type !== NodeType.folder);
  const isLoaded = rows.length > 0 || (!pager.busy && !pager.failed);
  const hasHeader = !isFolder && isLoaded && judgeRoleHasCourseOperationWeight(role);

  return (
    <>
      <PagedList
        inCard
        data={described}
        keyExtractor={({ shown }) => shown.node.id}
        getItemLayout={(all, index) => ({ offset: 0, length: 0, ...all?.[index], index })}
        pager={pager}
        placeholder={emptyText}
        ListHeaderComponent={
          hasHeader ? <ResourceHeader course={course} handlers={handlers} alone={rows.length === 0} /> : null
        }
        renderItem={({ item: { shown, status }, index }) => (
          <ResourceRow
            {...shown}
            progress={hasProgress ? status : undefined}
            isFirst={index === 0}
            isLast={index === rows.length - 1}
            onPress={open}
            onMenu={resourceMenu(tree, shown.node, role).length > 0 ? showMenu : undefined}
            onTask={seesTeaching ? showArchive : undefined}
          />
        )}
        {...newRows}
      />
      <ResourceMenu ref={menu} tree={tree} course={course} role={role} handlers={handlers} />
    </>
  );
}
