import { useMemo, useRef } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { type Pager, useOnStale } from '#/components';
import type { Course, ResourceNode, Role } from '#/domain/records';
import { isDownloadable, isVisible, resourceMenu } from '#/domain/resourceMenu';
import { judgeRoleHasCourseOperationWeight, judgeRoleIsPreviewWeight, STUDENT, VISITOR } from '#/domain/roles';
import { NodeType } from '#/domain/tree';
import { getResourceStatus } from '#/domain/treeStatus';
import { dispatchAsync } from '#/session/session';
import { userRoleSelector } from '#/state/selectors';
import type { ResourceHandlers } from './courseHandlers';
import { NodeList } from './NodeList';
import { ResourceHeader } from './ResourceHeader';
import { ResourceMenu, type ResourceMenuRef } from './ResourceMenu';

/** Whether the user sees what has been taught and published, and the progress of tasks. */
const maySeeTeaching = (role: Role) => role !== STUDENT && role !== VISITOR;

/** The data of the rows. */
function toRows(tree: ResourceNode[], rows: ResourceNode[], role: Role, isFolder: boolean) {
  const seesTeaching = maySeeTeaching(role);
  const hasProgress = isFolder && seesTeaching && rows.some(({ type }) => type !== NodeType.folder);
  return rows.map((node) => {
    const { status, isPublished } = getResourceStatus(tree, node);
    return {
      node,
      isVisible: isVisible(tree, node),
      isPublished: isPublished && seesTeaching,
      isDownloadable: isDownloadable(node) && (node.type === NodeType.file || !judgeRoleIsPreviewWeight(role)),
      showsTask: role === VISITOR,
      progress: hasProgress ? status : undefined,
    };
  });
}

type ResourceListProps = {
  /** the resources at this level */
  rows: ResourceNode[];
  /** all resources of the course, for the state of folders */
  tree: ResourceNode[];
  course: Partial<Course>;
  handlers: ResourceHandlers;
  pager: Partial<Pager>;
  emptyText?: string;
  /** the rows are in a folder: shows what has been taught, and hides the settings for the whole course */
  isFolder?: boolean;
};

/** The resources of a course or of one of its folders, with their menus. */
export function ResourceList({ rows, tree, course, handlers, pager, emptyText, isFolder = false }: ResourceListProps) {
  const role = useSelector(userRoleSelector);
  const menu = useRef<ResourceMenuRef>(null);

  const isStaff = judgeRoleHasCourseOperationWeight(role);
  // No event reports what colleagues add, rename or move. The first load is up to the course's home.
  useOnStale(() => {
    if (isStaff && course.id && tree.length) void dispatchAsync(HomeActions.getGroupResources({ group_id: course.id }));
  });

  const nodeRows = useMemo(() => toRows(tree, rows, role, isFolder), [tree, rows, role, isFolder]);
  const isLoaded = rows.length > 0 || (!pager.busy && !pager.failed);
  const hasHeader = !isFolder && isLoaded && isStaff;

  return (
    <>
      <NodeList
        rows={nodeRows}
        pager={pager}
        emptyText={emptyText}
        header={hasHeader ? <ResourceHeader course={course} handlers={handlers} alone={rows.length === 0} /> : null}
        onOpen={handlers.open}
        onMenu={(node) => menu.current?.show(node)}
        hasMenu={(node) => resourceMenu(tree, node, role).length > 0}
        onTask={maySeeTeaching(role) ? handlers.showArchive : undefined}
      />
      <ResourceMenu ref={menu} tree={tree} course={course} role={role} handlers={handlers} />
    </>
  );
}
