import type { ResourceNode } from './records';
import { isPublished } from './tasks';
import { canBePublic, getAllSubResources, NodeType, oncePerTree } from './tree';

/** How the server writes that students see a resource. */
const PUBLIC = 2;

function statusOf(resources: ResourceNode[]) {
  const showable = resources.filter(canBePublic);
  const allPublic = showable.every((node) => node.public === PUBLIC);
  const allTaught = resources.every(({ finish_teaching }) => finish_teaching === 1);
  return {
    publicStatus: showable.length ? (allPublic ? 2 : 1) : 0,
    status: resources.length ? (allTaught ? 1 : 0) : 2,
    isPublished: resources.length > 0 && resources.every(isPublished),
  };
}

const known = oncePerTree((_: ResourceNode[]) => new Map<string, ReturnType<typeof statusOf>>());
function folderStatus(tree: ResourceNode[], folder: string) {
  const folders = known(tree);
  const status = folders.get(folder) ?? statusOf(getAllSubResources(tree, folder));
  folders.set(folder, status);
  return status;
}

/** What students see of a folder: 0 it holds nothing that could be shown to them, 1 not everything, 2 everything. */
export const getFolderPublicStatus = (tree: ResourceNode[], folder: string) => folderStatus(tree, folder).publicStatus;

/** Whether a resource, or everything in a folder, was taught: 0 no, 1 yes, 2 the folder is empty. Only teachers see it. */
export function getResourceStatus(tree: ResourceNode[], { id, type, finish_teaching, _formatKey }: ResourceNode) {
  if (_formatKey === 'student') return { status: 0, isPublished: false };
  if (type !== NodeType.folder) return { status: finish_teaching === 1 ? 1 : 0, isPublished: false };
  const { status, isPublished } = folderStatus(tree, id);
  return { status, isPublished };
}
