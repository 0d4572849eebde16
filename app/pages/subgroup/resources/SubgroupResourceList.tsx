/*
 * Lists the children of one folder from the resource tree in the store, with a menu for each and a
 * bar to add more. Requests change the store, and the rows follow from it, so screens for several
 * folders can share one tree. What the menus and the bar do comes from subgroupHandlers.
 */
import { useMemo, useRef } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { BottomBar, useQuery } from '#/components';
import type { ResourceNode, Subgroup } from '#/domain/records';
import { subgroupMenu } from '#/domain/resourceMenu';
import { judgeRoleIsPreviewWeight } from '#/domain/roles';
import { childrenOf, nodeOf } from '#/domain/tree';
import { trees } from '#/flows/tree';
import { CreateBar } from '#/parts/resource/CreateBar';
import { checkNameInSubgroup } from '#/parts/resource/checkName';
import { NodeList } from '#/parts/resource/NodeList';
import { askToDelete, mayDelete, showNodeMenu } from '#/parts/resource/nodeActions';
import { RenameModal, type RenameModalRef } from '#/parts/resource/RenameModal';
import { dispatch, dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { userRoleSelector } from '#/state/selectors';
import { subgroupIds } from '../subgroupIds';
import { subgroupHandlers } from './subgroupHandlers';

type SubgroupResourceListProps = {
  subgroup: Subgroup;
  /** id of the folder to show, or of the root; undefined until the tree has loaded */
  folder?: string;
  isFolder?: boolean;
};

/** The resources of one folder of a sub-group, with their menus. */
export function SubgroupResourceList({ subgroup, folder, isFolder = false }: SubgroupResourceListProps) {
  const { course, subgroupResources: tree } = useSelector(({ home }: RootState) => home);
  const role = useSelector(userRoleSelector);
  const isWatching = judgeRoleIsPreviewWeight(role);
  const names = useRef<RenameModalRef>(null);
  // Computed again only when the tree or the folder changes, so other renders keep the same row
  // objects.
  const rows = useMemo(() => childrenOf(tree, folder).map((node) => ({ node })), [tree, folder]);

  const reload = HomeActions.getResourceInSubgroup(subgroupIds(subgroup));
  // The rows don't use the answer of this query, as they come from the store. The pager tells the
  // list how loading went and gives the handlers their refresh.
  const pager = useQuery(() => dispatchAsync(reload), subgroupIds(subgroup));
  const handlers = subgroupHandlers({ course, subgroup, folder, isFolder, refresh: pager.refresh });
  const showMenu = (node: ResourceNode) => {
    // No event reports new names, so they are loaded while the user looks at the menu.
    dispatch(reload);
    showNodeMenu(node, subgroupMenu(node, role, mayDelete(node, course)), {
      // Looks the node up when the entry is pressed, since the reload may have brought a newer
      // name than the one in the row. If the node is gone from the tree, the row's own copy is
      // used.
      rename: () => names.current?.show(nodeOf(trees.subgroup.nodes(), node.id) ?? node),
      share: handlers.share,
      copy: handlers.copy,
      move: handlers.move,
      remove: () => askToDelete(node, { tree: trees.subgroup, load: reload, remove: handlers.remove }),
    });
  };

  // The bar needs a folder, because new resources get its id as their parent. Those who only watch
  // see neither the bar nor the menus.
  return (
    <>
      <NodeList rows={rows} pager={pager} onOpen={handlers.open} onMenu={showMenu} hasMenu={() => !isWatching} />
      {folder && !isWatching && (
        <BottomBar>
          <CreateBar course={course} handlers={handlers} />
        </BottomBar>
      )}
      <RenameModal ref={names} rules={checkNameInSubgroup} onRename={handlers.rename} />
    </>
  );
}
