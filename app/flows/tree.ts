import { HomeActions } from '#/actions';
import type { Change } from '#/actions/action';
import type { DocumentNode, NewNode, ResourceNode } from '#/domain/records';
import { arrangeTree, childrenOf, NodeType, nodeOf, regularFilename, rootOf, type TreeNode } from '#/domain/tree';
import type { Answer } from '#/net/answer';
import type { NodeContent } from '#/net/api/course/resources';
import { dispatch, readState } from '#/session/session';
import type { HomeState } from '#/state/home';

const DELETED = 2;

/** The part of the store that holds one tree. */
function storedTree<Node extends TreeNode>(
  set: (change: Change<Node>) => { type: string },
  read: (home: HomeState) => Node[],
) {
  const nodes = () => readState(({ home }) => read(home));
  const edit = (change: Change<Node>) => dispatch(set(change));
  return {
    nodes,
    load(loaded: Node[]) {
      // Nothing can be reached in a tree without its root.
      if (rootOf(loaded) || !loaded.length) dispatch(set({ method: 'get', data: loaded }));
    },
    /**
     * Takes the answer to a creation: new files come as a list, of one. By then another tree may have been opened, or
     * this one loaded again with the new node in it.
     */
    add(made: Node | Node[]) {
      const [node] = [made].flat() as Node[];
      if (!node || !nodeOf(nodes(), node.parent_id)) return;
      edit({ method: nodeOf(nodes(), node.id) ? 'put' : 'add', id: node.id, data: node });
    },
    /** Changes nodes as they are by now, all at once: the caller's own copies may have aged. */
    change(...changes: (Partial<Node> & { id: string })[]) {
      if (!changes.some(({ id }) => nodeOf(nodes(), id))) return;
      const changed = new Map(changes.map((fields) => [fields.id, fields]));
      const now = (node: Node) => (changed.has(node.id) ? { ...node, ...changed.get(node.id) } : node);
      edit({ method: 'get', data: nodes().map(now) });
    },
    remove: (id: string) => edit({ method: 'delete', id }),
  };
}

/** The trees of the app, by the names that the clipboard has for them: course, sub-group and the user's documents. */
export const trees = {
  group: storedTree<ResourceNode>(HomeActions.setGroupResources, (home) => home.courseResources),
  subgroup: storedTree<ResourceNode>(HomeActions.setResourcesInSubgroup, (home) => home.subgroupResources),
  document: storedTree<DocumentNode>(HomeActions.setDocuments, (home) => home.documents),
};

/** Resources in the order that their people gave them, without those that were deleted. */
export const arranged = (nodes: ResourceNode[]) =>
  arrangeTree(
    nodes,
    ({ sort_position = 0 }) => sort_position,
    ({ del }) => del !== DELETED,
  );

const firstText = JSON.stringify({
  entityMap: {},
  blocks: [
    { type: 'header-one', text: '笔记标题' },
    { type: 'paragraph', text: '内容' },
  ],
});

/** A note as it begins, in the look that the user has chosen for notes. */
export const getNodeResource = () => ({
  info: readState(({ mine }) => mine.authStore.profile?.preferences?.notebook) ?? {},
  content: firstText,
});

/** What a new node is made of. */
function contentOf({ type, files, info }: NewNode): NodeContent {
  switch (type) {
    case NodeType.note:
      return getNodeResource();
    case NodeType.file:
      return { files };
    case NodeType.video:
      return { info };
    default:
      return {};
  }
}

type Making<Node> = {
  parent_id: string;
  node: NewNode;
  /** asks for the whole tree */
  list: () => Promise<Answer<Node[]>>;
  make: (fields: { name: string; type: number; content: NodeContent }) => Promise<Answer<Node | undefined>>;
};
/** The id that an uploaded file or video has at the school. */
const uploadedIn = ({ files = [], info }: NewNode) => {
  const [file] = files as { id?: string }[];
  return file?.id ?? (info as { video_id?: string } | undefined)?.video_id;
};
/**
 * Makes a node in a folder, under a name that is free there. The tree may have been left meanwhile: a large file is long on
 * its way.
 */
export async function makeNode<Node extends TreeNode & { quote_id?: string }>(
  open: { nodes: () => Node[] },
  { parent_id, node, list, make }: Making<Node>,
): Promise<Answer<Node | undefined>> {
  const isOpen = nodeOf(open.nodes(), parent_id);
  const listed: Answer<Node[]> = isOpen ? { success: true, data: open.nodes() } : await list();
  if (!listed?.success) return listed;
  const name = regularFilename(node.name, childrenOf(listed.data, parent_id));
  const send = () => make({ name, type: node.type, content: contentOf(node) });
  const answer = await send();
  const uploaded = uploadedIn(node);
  if (answer || !uploaded) return answer;
  // Nobody uploads a film again because only this answer was lost.
  const now = await list();
  if (!now?.success) return now;
  const made = now.data.find(({ quote_id }) => quote_id === uploaded);
  return made ? { success: true, data: made } : send();
}
