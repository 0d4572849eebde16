import type { ResourceNode } from './records';
import { isPublished } from './tasks';
import { canBePublic, getAllSubResources, memoizeByTree, NodeType } from './tree';

/** `public` of a resource that students can see. */
const PUBLIC = 2;
/** `finish_teaching` of a resource that was taught. */
export const TAUGHT = 1;

function statusOf(resources: ResourceNode[]) {
  const showable = resources.filter(canBePublic);
  const allPublic = showable.every((node) => node.public === PUBLIC);
  const allTaught = resources.every(({ finish_teaching }) => finish_teaching === TAUGHT);
  return {
    publicStatus: showable.length ? (allPublic ? 2 : 1) : 0,
    status: resources.length ? (allTaught ? 1 : 0) : 2,
    isPublished: resources.length > 0 && resources.every(isPublished),
  };
}

const folderCaches = memoizeByTree((_: ResourceNode[]) => new Map<string, ReturnType<typeof statusOf>>());
function folderStatus(tree: ResourceNode[], folder: string) {
  const folders = folderCaches(tree);
  const status = folders.get(folder) ?? statusOf(getAllSubResources(tree, folder));
  folders.set(folder, status);
  return status;
}

/** How much of a folder students can see: 0 it has nothing that could be shown, 1 not everything, 2 everything. */
export const getFolderPublicStatus = (tree: ResourceNode[], folder: string) => folderStatus(tree, folder).publicStatus;

/** Whether a resource, or everything in a folder, was taught: 0 no, 1 yes, 2 the folder is empty. Only teachers see it. */
export function getResourceStatus(tree: ResourceNode[], { id, type, finish_teaching, _formatKey }: ResourceNode) {
  if (_formatKey === 'student') return { status: 0, isPublished: false };
  if (type !== NodeType.folder) return { status: finish_teaching === TAUGHT ? 1 : 0, isPublished: false };
  const { status, isPublished } = folderStatus(tree, id);
  return { status, isPublished };
}
