import { HomeActions } from '#/actions';
import type { ListChange } from '#/actions/action';
import type { DocumentNode, NewNode, ResourceNode } from '#/domain/records';
import { arrangeTree, childrenOf, NodeType, nodeOf, regularFilename, rootOf, type TreeNode } from '#/domain/tree';
import type { NodeContent } from '#/net/api/course/resources';
import type { ApiResponse } from '#/net/response';
import { dispatch, readState } from '#/session/session';
import type { HomeState } from '#/state/home';

/** The part of the store that holds one tree. */
function storedTree<Node extends TreeNode>(
  set: (change: ListChange<Node>) => { type: string },
  read: (home: HomeState) => Node[],
) {
  const nodes = () => readState(({ home }) => read(home));
  const edit = (change: ListChange<Node>) => dispatch(set(change));
  return {
    nodes,
    load(loaded: Node[]) {
      // Without its root, nothing of a tree can be shown.
      if (rootOf(loaded) || !loaded.length) dispatch(set({ method: 'get', data: loaded }));
    },
    /**
     * Adds a node that the server has created; a new file comes as a list of one. Meanwhile another tree may have been
     * opened, or this one reloaded with the new node in it.
     */
    add(made: Node | Node[]) {
      const [node] = [made].flat() as Node[];
      if (!node || !nodeOf(nodes(), node.parent_id)) return;
      edit({ method: nodeOf(nodes(), node.id) ? 'put' : 'add', id: node.id, data: node });
    },
    /** Merges fields into the stored nodes, since the caller's copies may be stale. */
    change(...changes: (Partial<Node> & { id: string })[]) {
      if (!changes.some(({ id }) => nodeOf(nodes(), id))) return;
      const changed = new Map(changes.map((fields) => [fields.id, fields]));
      const merge = (node: Node) => (changed.has(node.id) ? { ...node, ...changed.get(node.id) } : node);
      edit({ method: 'get', data: nodes().map(merge) });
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

/** Resources in their manual order. */
export const sortResources = (nodes: ResourceNode[]) => arrangeTree(nodes, ({ sort_position = 0 }) => sort_position);

const firstText = JSON.stringify({
  entityMap: {},
  blocks: [
    { type: 'header-one', text: '笔记标题' },
    { type: 'paragraph', text: '内容' },
  ],
});

/** The content of a new note, in the style that the user has chosen for notes. */
export const getNodeResource = () => ({
  info: readState(({ mine }) => mine.authStore.profile?.preferences?.notebook) ?? {},
  content: firstText,
});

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

type NewNodeRequests<Node> = {
  parent_id: string;
  node: NewNode;
  /** loads the whole tree */
  list: () => Promise<ApiResponse<Node[]>>;
  make: (fields: { name: string; type: number; content: NodeContent }) => Promise<ApiResponse<Node | undefined>>;
};
/** The server's id of an uploaded file or video. */
const uploadIdOf = ({ files = [], info }: NewNode) => {
  const [file] = files as { id?: string }[];
  return file?.id ?? (info as { video_id?: string } | undefined)?.video_id;
};
/**
 * Creates a node under a name that is free in its folder. After a long upload its tree may be closed, and is loaded for
 * that.
 */
export async function makeNode<Node extends TreeNode & { quote_id?: string }>(
  open: { nodes: () => Node[] },
  { parent_id, node, list, make }: NewNodeRequests<Node>,
): Promise<ApiResponse<Node | undefined>> {
  const isOpen = nodeOf(open.nodes(), parent_id);
  const listed: ApiResponse<Node[]> = isOpen ? { success: true, data: open.nodes() } : await list();
  if (!listed?.success) return listed;
  const name = regularFilename(node.name, childrenOf(listed.data, parent_id));
  const send = () => make({ name, type: node.type, content: contentOf(node) });
  const answer = await send();
  const uploadId = uploadIdOf(node);
  if (answer || !uploadId) return answer;
  // Without an answer, look whether the node was created, so that the user needn't upload a large file again.
  const now = await list();
  if (!now?.success) return now;
  const made = now.data.find(({ quote_id }) => quote_id === uploadId);
  return made ? { success: true, data: made } : send();
}
