import { compare } from './order';

/** What can lie in a tree of resources or documents. */
export const NodeType = {
  folder: 1,
  note: 2,
  mindMap: 3,
  file: 6,
  questions: 7,
  discussion: 8,
  video: 9,
  audio: 10,
  teachingDesign: 11,
} as const;

/**
 * A tree is a flat list of nodes with the id of their folder. Lists are immutable, so results can be cached per list.
 */
export type TreeNode = { id: string; parent_id?: string; name?: string; type?: number };

/** The `parent_id` of the root. */
const ROOT_PARENT_ID = '1';
const isRoot = ({ parent_id }: TreeNode) => parent_id === ROOT_PARENT_ID;

/** Sorts the nodes of a new tree by `order`, root first. */
export function arrangeTree<Node extends TreeNode>(nodes: Node[], order: (node: Node) => number | string) {
  const root = nodes.find(isRoot);
  const others = nodes.filter((node) => !isRoot(node)).sort((a, b) => compare(order(a), order(b)));
  return root ? [root, ...others] : others;
}

/** Caches a result per tree, however many rows of a list use it. */
export function memoizeByTree<Node extends TreeNode, Value extends object>(work: (tree: Node[]) => Value) {
  const done = new WeakMap<Node[], Value>();
  return (tree: Node[]) => {
    const value = done.get(tree) ?? work(tree);
    done.set(tree, value);
    return value;
  };
}

type Index<Node> = { root?: Node; nodes: Map<string, Node>; folders: Map<string, Node[]> };
const indexes = memoizeByTree((tree: TreeNode[]): Index<TreeNode> => {
  const folders = new Map<string, TreeNode[]>();
  for (const node of tree) {
    const { parent_id = '' } = node;
    const inside = folders.get(parent_id);
    if (inside) inside.push(node);
    else folders.set(parent_id, [node]);
  }
  return { root: tree.find(isRoot), nodes: new Map(tree.map((node) => [node.id, node])), folders };
});
const indexOf = <Node extends TreeNode>(tree: Node[]) => indexes(tree) as Index<Node>;

/** A constant, so that empty folders don't cause renders. */
const EMPTY: never[] = [];

export const rootOf = <Node extends TreeNode>(tree: Node[]) => indexOf(tree).root;
export const nodeOf = <Node extends TreeNode>(tree: Node[], id = '') => indexOf(tree).nodes.get(id);
/** What lies directly in a folder. */
export const childrenOf = <Node extends TreeNode>(tree: Node[], folder = ''): Node[] =>
  (folder && indexOf(tree).folders.get(folder)) || EMPTY;
/** What lies directly under the root. */
export const topLevelOf = <Node extends TreeNode>(tree: Node[]) => childrenOf(tree, rootOf(tree)?.id);

/**
 * Everything below a folder, at any depth: each folder comes before what lies in it. Each node counts once, even where
 * two folders of a broken tree lie in each other.
 */
export function* descendantsOf<Node extends TreeNode>(
  tree: Node[],
  folder: string,
  seen = new Set([folder]),
): Generator<Node> {
  for (const node of childrenOf(tree, folder)) {
    if (seen.has(node.id)) continue;
    seen.add(node.id);
    yield node;
    if (node.type === NodeType.folder) yield* descendantsOf(tree, node.id, seen);
  }
}

export const getAllSubFolders = <Node extends TreeNode>(tree: Node[], folder: string) =>
  [...descendantsOf(tree, folder)].filter(({ type }) => type === NodeType.folder);
/** Everything below a folder but the folders themselves. */
export const getAllSubResources = <Node extends TreeNode>(tree: Node[], folder: string) =>
  [...descendantsOf(tree, folder)].filter(({ type }) => type !== NodeType.folder);
/** Question sets are never shown outside their tasks. */
export const canBePublic = ({ type }: TreeNode) => type !== NodeType.questions;

/** Removes a node, and with a folder everything below it. */
export function withoutNode<Node extends TreeNode>(tree: Node[], id: string) {
  const gone = new Set([id, ...Array.from(descendantsOf(tree, id), (node) => node.id)]);
  return tree.filter((node) => !gone.has(node.id));
}

/** A node and the folders around it, nearest first, without the root. */
export function ancestorsOf<Node extends TreeNode>(tree: Node[], id?: string) {
  const path = new Set<Node>();
  for (let node = nodeOf(tree, id); node && !isRoot(node) && !path.has(node); node = nodeOf(tree, node.parent_id))
    path.add(node);
  return [...path];
}

/** The path of a folder, such as "/A/B"; "/" for the root. */
export function getResourcePath(tree: TreeNode[], folder?: string) {
  const names = ancestorsOf(tree, folder).map(({ name = '' }) => name);
  return `/${names.reverse().join('/')}`;
}

/** A name that no sibling has: if it is taken, a counter goes before the extension. */
export function regularFilename(wanted: string, siblings: { name?: string }[]) {
  const taken = new Set(siblings.map(({ name }) => name));
  const dot = wanted.lastIndexOf('.');
  const [stem, ending] = dot < 0 ? [wanted, ''] : [wanted.slice(0, dot), wanted.slice(dot)];
  let name = wanted;
  for (let count = 1; taken.has(name); count++) name = `${stem}(${count})${ending}`;
  return name;
}
