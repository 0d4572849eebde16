/*
 * Builds the actions for one folder of a sub-group, which the list hands to its rows, menus and
 * bar. They add the sub-group's ids and pass the work on to the store, to openNode or to another
 * screen. Some check first whether the course has ended, and those that add something need a
 * folder.
 */
import { HomeActions } from '#/actions';
import type { Course, NewNode, ResourceNode, Subgroup } from '#/domain/records';
import { NodeType } from '#/domain/tree';
import { dispatchWithSpinner } from '#/feedback/toast';
import { copyFrom, mayStillChange, unlessEnded } from '#/parts/resource/nodeActions';
import { openNode } from '#/parts/resource/openNode';
import { push } from '#/session/navigation';
import { dispatchAsync, readState } from '#/session/session';
import { userRoleSelector } from '#/state/selectors';
import { subgroupIds } from '../subgroupIds';
import { askToHide } from './askToHide';

type Options = {
  course: Partial<Course>;
  subgroup: Subgroup;
  /** id of the folder for new resources; undefined until the tree has loaded */
  folder?: string;
  /** the resources are in a folder, where hiding one needs no confirmation */
  isFolder: boolean;
  refresh: () => void;
};

/** What users can do with the resources of a sub-group. */
export function subgroupHandlers({ course, subgroup, folder, isFolder, refresh }: Options) {
  const ids = subgroupIds(subgroup);
  const { schema_id, subgroup_id } = ids;
  // Wraps a handler so that it does nothing but show a message once the course has ended. It
  // applies to teachers too, whereas mayStillChange still lets them rename resources.
  const ifNotEnded = unlessEnded(course);

  return {
    open(node: ResourceNode) {
      if (node.type === NodeType.folder)
        return push('courseSubFolder', { item: node, subgroupInfo: subgroup, title: `文件夹-${node.name}` });
      // The role is read at the moment of the press, so a role that has changed since the last
      // render counts.
      void openNode({ ...node, subgroup_id }, { role: readState(userRoleSelector), isSub: true, refresh });
    },

    rename(node: ResourceNode, name: string) {
      // If the change isn't allowed, the result is undefined and no request is sent.
      if (mayStillChange(course))
        return dispatchAsync(HomeActions.putSubResourceInSubgroup({ ...ids, node_id: node.id, name }));
    },
    share: ifNotEnded(({ id: node_id, is_shared = false }: ResourceNode) => {
      // Sends the opposite of the present state. A node without is_shared counts as not shared, so
      // it becomes shared.
      const sendRequest = () =>
        dispatchWithSpinner(HomeActions.shareSubResourceInSubgroup({ ...ids, node_id, is_shared: !is_shared }));
      // Only hiding at the top level asks first. Sharing, and hiding within a folder, go out
      // directly.
      if (is_shared && !isFolder) askToHide(sendRequest);
      else sendRequest();
    }),
    copy: copyFrom('subgroup'),
    move(node: ResourceNode) {
      // Checked before the screen opens, so nobody chooses a target in vain.
      if (!mayStillChange(course)) return;
      push('courseSubResourceMove', { item: node, subgroupInfo: subgroup, title: `${node.name}-移动资源` });
    },
    remove: ifNotEnded(({ id: node_id }: ResourceNode) =>
      dispatchWithSpinner(HomeActions.delSubResourceInSubgroup({ ...ids, node_id })),
    ),

    async create(node: NewNode) {
      // Without a folder there is no parent for the new node, so nothing is sent and the promise
      // resolves to undefined.
      if (folder) return dispatchAsync(HomeActions.createSubResourceInSubgroup({ ...ids, parent_id: folder, node }));
    },
    createDiscussion() {
      if (!folder) return;
      push('courseCreateDiscuss', { isSubGroup: true, parent_id: folder, schema_id, subgroup_id, title: '创建讨论' });
    },
    paste() {
      if (folder) dispatchWithSpinner(HomeActions.clipboardPaste({ ...ids, source: 'subgroup', parent_id: folder }));
    },
  };
}
