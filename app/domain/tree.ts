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
 * A tree is one flat list whose nodes name their folders. Lists never change in place, so what is worked out for one
 * holds as long as it lives.
 */
export type TreeNode = { id: string; parent_id?: string; name?: string; type?: number };

/** What the root names as its folder. */
const NOWHERE = '1';
const isRoot = ({ parent_id }: TreeNode) => parent_id === NOWHERE;

/** Arranges a tree as it came. `order` gives what to sort by, `keep` says which nodes count. */
export function arrangeTree<Node extends TreeNode>(
  nodes: Node[],
  order: (node: Node) => number | string,
  keep: (node: Node) => boolean = () => true,
) {
  const root = nodes.find(isRoot);
  const others = nodes.filter((node) => !isRoot(node) && keep(node)).sort((a, b) => compare(order(a), order(b)));
  return root ? [root, ...others] : others;
}

/** Works something out once for each tree, however many rows of a list ask for it. */
export function oncePerTree<Node extends TreeNode, Value extends object>(work: (tree: Node[]) => Value) {
  const done = new WeakMap<Node[], Value>();
  return (tree: Node[]) => {
    const value = done.get(tree) ?? work(tree);
    done.set(tree, value);
    return value;
  };
}

type Index<Node> = { root?: Node; nodes: Map<string, Node>; folders: Map<string, Node[]> };
const indexes = oncePerTree((tree: TreeNode[]): Index<TreeNode> => {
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

/** Always the same one, so that who shows an empty folder sees no change. */
const nothing: never[] = [];

export const rootOf = <Node extends TreeNode>(tree: Node[]) => indexOf(tree).root;
export const nodeOf = <Node extends TreeNode>(tree: Node[], id = '') => indexOf(tree).nodes.get(id);
/** What lies directly in a folder. */
export const childrenOf = <Node extends TreeNode>(tree: Node[], folder = ''): Node[] =>
  (folder && indexOf(tree).folders.get(folder)) || nothing;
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

/** A tree without one of its nodes: a folder takes along what lies below. */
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

/** Where a folder is: the names from the top down, each after a slash. The root is a lone slash. */
export function getResourcePath(tree: TreeNode[], folder?: string) {
  const names = ancestorsOf(tree, folder).map(({ name = '' }) => name);
  return `/${names.reverse().join('/')}`;
}

/** A name that no sibling bears: where the wanted one is taken, a count goes before its ending. */
export function regularFilename(wanted: string, siblings: { name?: string }[]) {
  const taken = new Set(siblings.map(({ name }) => name));
  const dot = wanted.lastIndexOf('.');
  const [stem, ending] = dot < 0 ? [wanted, ''] : [wanted.slice(0, dot), wanted.slice(dot)];
  let name = wanted;
  for (let count = 1; taken.has(name); count++) name = `${stem}(${count})${ending}`;
  return name;
}
