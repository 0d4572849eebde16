import { useCloseWhenDeleted } from '#/components';
import type { ResourceNode } from '#/domain/records';
import { nodeOf, rootOf } from '#/domain/tree';

/** The folder that a screen shows, as it is by now. The screen closes once it is deleted. */
export function useFolder(tree: ResourceNode[], opened: ResourceNode) {
  const root = rootOf(tree);
  const folder = nodeOf(tree, opened.id);
  // Another course may have been opened above this one.
  const isItsTree = root?.group_id === opened.group_id && root.subgroup_groups_id === opened.subgroup_groups_id;
  useCloseWhenDeleted(isItsTree && !folder, `文件夹《${opened.name}》`);
  return folder ?? opened;
}
