import { randomUUID } from 'node:crypto';
import {
  type Flattened,
  flatten,
  type Place,
  type ResourceNode,
  type Sketch,
  type StoredNode,
  treeRoot,
} from './records/resources';
import { refuse } from './refusal';
import type { School } from './school';
import { type Fields, list, text } from './shapes';

export const FOLDER = 1;
export const FILE = 6;
const NOTE = 2;
export const QUESTIONS = 7;
export const VIDEO = 9;
export const DELETED = 2;
/** `parent_id` of a tree's root. */
export const ROOT = '1';

const within = <Node extends StoredNode>(nodes: Node[], folder: string) =>
  nodes.filter(({ parent_id }) => parent_id === folder);
/** A node with everything below it. */
export const branch = <Node extends StoredNode>(nodes: Node[], node: Node): Node[] => [
  node,
  ...within(nodes, node.id).flatMap((child) => branch(nodes, child)),
];
const lastPosition = (nodes: StoredNode[], folder: string) =>
  Math.max(0, ...within(nodes, folder).map(({ sort_position }) => sort_position)) + 1;

/** Adds branches at the end of a folder, and gives the top of each. */
export const addBranches = <Node extends StoredNode>(
  nodes: Node[],
  folder: StoredNode,
  branches: Sketch<StoredNode>[],
  make: (node: Flattened<StoredNode>) => Node,
) =>
  branches.flatMap((one) => {
    const [top, ...below] = flatten([one], folder.id, make);
    if (!top) return [];
    top.sort_position = lastPosition(nodes, folder.id);
    nodes.push(top, ...below);
    return [top];
  });

/** Puts nodes into another folder of their tree, but none into itself. */
export function move<Node extends StoredNode>(nodes: Node[], moved: Node[], folder: Node) {
  if (moved.some((node) => branch(nodes, node).includes(folder))) refuse(50021, 'parent is itself');
  for (const node of moved) {
    node.sort_position = lastPosition(nodes, folder.id);
    node.parent_id = folder.id;
  }
}

/** What an app says to move nodes: from where it has seen them, and into which folder. */
export const moving = { node_ids: list(text), parent_id: text, from_parent_id: text };
export function moveWithin(tree: ResourceNode[], { node_ids, parent_id, from_parent_id }: Fields<typeof moving>) {
  const moved = node_ids.map((id) => nodeIn(tree, id));
  if (moved.some((node) => node.parent_id !== from_parent_id)) refuse(50012, 'parent is not exist');
  move(tree, moved, folderIn(tree, parent_id));
}

/** Copies the questions of a question set, and returns the id of the copy. */
function copyPaper({ papers }: School, quote_id: string) {
  const id = randomUUID();
  papers.push(...papers.filter((paper) => paper.id === quote_id).map((paper) => ({ ...paper, id })));
  return id;
}
type Deletable = StoredNode & { del?: number; in_trash?: boolean };
/** A copy of a branch for another place: its content, without its rights, its tasks and what was deleted in it. */
export const copyOf = (school: School, nodes: Deletable[], node: StoredNode): Sketch<StoredNode> => {
  const { name, type, mimetype, resource } = node;
  const quote_id = type === QUESTIONS ? copyPaper(school, node.quote_id) : node.quote_id;
  const kept = within(nodes, node.id).filter(({ del, in_trash }) => del !== DELETED && !in_trash);
  const holds = kept.map((child) => copyOf(school, nodes, child));
  return { id: randomUUID(), name, type, quote_id, mimetype, resource, holds };
};

type Content = { files?: unknown; info?: unknown; content?: unknown };
/** New nodes as their maker describes them: one, or as many as there are files. */
export function described(school: School, name: string, type: number, content: Content): Sketch<StoredNode>[] {
  const node = () => ({ id: randomUUID(), name, type });
  if (type === FILE) {
    const files = Array.isArray(content.files) ? content.files : [];
    if (!files.length) refuse(400, 'missing or wrong: files');
    return files.map((sent) => {
      const file = school.files.find(({ id }) => id === sent?.id) ?? refuse(10400, 'no such file');
      const { id: quote_id, mimetype, filename } = file;
      return { ...node(), name: files.length > 1 ? filename : name, quote_id, mimetype };
    });
  }
  if (type === VIDEO) {
    const { video_id } = (content.info ?? {}) as { video_id?: unknown };
    if (typeof video_id !== 'string') return refuse(400, 'missing or wrong: info');
    return [{ ...node(), quote_id: video_id, resource: { id: video_id, video_id } }];
  }
  if (type === NOTE && typeof content.content !== 'string') refuse(400, 'missing or wrong: content');
  return [{ ...node(), resource: { ...content } }];
}

/** Gives a note another text. Copies that were made of it keep theirs. */
export function rewrite(node: StoredNode, content: string) {
  if (node.type !== NOTE) refuse(50013, 'not a note');
  node.resource = { ...node.resource, content };
}

/** All nodes of a tree, including deleted ones. A new tree is created with only its root. */
export function treeOf({ resources }: School, place: Place) {
  const { group_id, subgroup_groups_id } = place;
  const nodes = () =>
    resources.filter((node) => node.group_id === group_id && node.subgroup_groups_id === subgroup_groups_id);
  if (!nodes().length) resources.push(treeRoot(place));
  return nodes();
}
export const liveTree = (school: School, place: Place) => treeOf(school, place).filter(({ del }) => del !== DELETED);

export const nodeIn = (tree: ResourceNode[], node_id: string) =>
  tree.find(({ id }) => id === node_id) ?? refuse(50015, 'resource is not exist');
export const folderIn = (tree: ResourceNode[], node_id: string) =>
  tree.find(({ id, type }) => id === node_id && type === FOLDER) ?? refuse(50012, 'parent is not exist');
/** For changes that the root doesn't take. */
export const refuseRoot = (node: ResourceNode) => (node.parent_id === ROOT ? refuse(50016, 'root node') : node);
