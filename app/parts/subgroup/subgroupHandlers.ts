/*
 * Builds the actions for the resources of one sub-group. Some open another screen, while others
 * dispatch a change together with the ids that placeIn takes from the sub-group. Renaming,
 * sharing, moving and removing depend on whether the course may still change, whereas creating and
 * pasting need a folder and do nothing without one.
 */
import { HomeActions } from '#/actions';
import type { Course, NewNode, ResourceNode, Subgroup } from '#/domain/records';
import { NodeType } from '#/domain/tree';
import { dispatchWithSpinner } from '#/feedback/toast';
import { push } from '#/session/navigation';
import { dispatchAsync, readState } from '#/session/session';
import { userRoleSelector } from '#/state/selectors';
import { copyFrom, mayStillChange, unlessEnded } from '../resource/nodeSteps';
import { openNode } from '../resource/openNode';
import { askToHide } from './askToHide';
import { placeIn } from './place';

type Place = {
  course: Partial<Course>;
  subgroup: Subgroup;
  /** where new resources go; nothing before the tree is there */
  folder?: string;
  /** the resources lie in a folder, where hiding one asks nothing */
  isFolder: boolean;
  refresh: () => void;
};

/** What a sub-group does with its resources. */
export function subgroupHandlers({ course, subgroup, folder, isFolder, refresh }: Place) {
  const place = placeIn(subgroup);
  const { schema_id, subgroup_id } = place;
  const changing = unlessEnded(course);

  return {
    open(node: ResourceNode) {
      if (node.type === NodeType.folder)
        return push('courseSubFolder', { item: node, subgroupInfo: subgroup, title: `文件夹-${node.name}` });
      // With isSub, the access check uses the sub-group's own request, except for teaching designs
      // and files with a preview. If the server refuses, refresh runs instead of a viewer opening.
      void openNode({ ...node, subgroup_id }, { role: readState(userRoleSelector), isSub: true, refresh });
    },

    // Returns the answer so that the caller can wait for it, or undefined if the course may no
    // longer change.
    rename(node: ResourceNode, name: string) {
      if (mayStillChange(course))
        return dispatchAsync(HomeActions.putSubResourceInSubgroup({ ...place, node_id: node.id, name }));
    },
    share: changing(({ id: node_id, is_shared = false }: ResourceNode) => {
      // Sends the opposite of the current state; a node without is_shared counts as hidden, so it
      // becomes shared.
      const send = () =>
        dispatchWithSpinner(HomeActions.shareSubResourceInSubgroup({ ...place, node_id, is_shared: !is_shared }));
      if (is_shared && !isFolder) askToHide(send);
      else send();
    }),
    copy: copyFrom('subgroup'),
    move(node: ResourceNode) {
      if (!mayStillChange(course)) return;
      push('courseSubResourceMove', { item: node, subgroupInfo: subgroup, title: `${node.name}-移动资源` });
    },
    remove: changing(({ id: node_id }: ResourceNode) =>
      dispatchWithSpinner(HomeActions.delSubResourceInSubgroup({ ...place, node_id })),
    ),

    // Resolves to undefined without a request while the folder is unknown.
    async create(node: NewNode) {
      if (folder) return dispatchAsync(HomeActions.createSubResourceInSubgroup({ ...place, parent_id: folder, node }));
    },
    createDiscussion() {
      if (!folder) return;
      push('courseCreateDiscuss', { isSubGroup: true, parent_id: folder, schema_id, subgroup_id, title: '创建讨论' });
    },
    paste() {
      if (folder) dispatchWithSpinner(HomeActions.clipboardPaste({ ...place, source: 'subgroup', parent_id: folder }));
    },
  };
}
