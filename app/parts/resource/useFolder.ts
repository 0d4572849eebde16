import { useCloseWhenDeleted } from '#/components';
import type { ResourceNode } from '#/domain/records';
import { nodeOf, rootOf } from '#/domain/tree';

/** The current state of a screen's folder. The screen closes if the folder is deleted. */
export function useFolder(tree: ResourceNode[], opened: ResourceNode) {
  const root = rootOf(tree);
  const folder = nodeOf(tree, opened.id);
  // The tree may belong to another course that was opened above this one.
  const isItsTree = root?.group_id === opened.group_id && root.subgroup_groups_id === opened.subgroup_groups_id;
  useCloseWhenDeleted(isItsTree && !folder, `文件夹《${opened.name}》`);
  return folder ?? opened;
}
