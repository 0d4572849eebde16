import { compare } from './order';
import type { SubResourceGroup } from './records';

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

export type TreeNode = { id: string; parent_id: string; name: string; type: number };
/** A tree as the store keeps it. */
export type Tree<Node> = {
  root?: Node;
  /** what lies directly under the root */
  top: Node[];
  /** what lies in each deeper folder */
  folders: SubResourceGroup<Node>[];
};

/** What the root names as its folder. */
const NOWHERE = '1';

function byFolder<Node extends TreeNode>(nodes: Node[]): SubResourceGroup<Node>[] {
  const all = new Map(nodes.map((node) => [node.id, node]));
  const folders = new Map<string, SubResourceGroup<Node>>();
  for (const node of nodes) {
    const { parent_id: attribute } = node;
    const known = folders.get(attribute);
    if (known) known.allData.push(node);
    else {
      const { parent_id = '', name = '' } = all.get(attribute) ?? {};
      folders.set(attribute, { attribute, parent_id, name, allData: [node] });
    }
  }
  return [...folders.values()];
}

/** Arranges a tree that came as one flat list. `order` gives what to sort by, `keep` says which nodes count. */
export function splitTree<Node extends TreeNode>(
  nodes: Node[],
  order: (node: Node) => number | string,
  keep: (node: Node) => boolean = () => true,
): Tree<Node> {
  const root = nodes.find(({ parent_id }) => parent_id === NOWHERE);
  const others = nodes
    .filter((node) => node.parent_id !== NOWHERE && keep(node))
    .sort((a, b) => compare(order(a), order(b)));
  const isTop = ({ parent_id }: Node) => parent_id === root?.id;
  return { root, top: others.filter(isTop), folders: byFolder(others.filter((node) => !isTop(node))) };
}

/** Everything below a folder, at any depth, without the folders themselves. */
export const getAllSubResources = <Node extends TreeNode>(folder: string, folders: SubResourceGroup<Node>[]): Node[] =>
  (folders.find(({ attribute }) => attribute === folder)?.allData ?? []).flatMap((node) =>
    node.type === NodeType.folder ? getAllSubResources(node.id, folders) : [node],
  );

/** A name that no sibling bears: where the wanted one is taken, a count goes before its ending. */
export function regularFilename(wanted: string, siblings: { name: string }[]) {
  const taken = new Set(siblings.map(({ name }) => name));
  const dot = wanted.lastIndexOf('.');
  const [stem, ending] = dot < 0 ? [wanted, ''] : [wanted.slice(0, dot), wanted.slice(dot)];
  let name = wanted;
  for (let count = 1; taken.has(name); count++) name = `${stem}(${count})${ending}`;
  return name;
}
