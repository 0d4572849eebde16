import { HomeActions } from '#/actions';
import type { Change, FolderChange } from '#/actions/action';
import type { DocumentNode, NewNode, ResourceNode, SubResourceGroup } from '#/domain/records';
import { NodeType, regularFilename, splitTree, type Tree, type TreeNode } from '#/domain/tree';
import type { NodeContent } from '#/net/api/course/resources';
import { put, select } from '#/session/session';
import type { HomeState } from '#/state/home';

const DELETED = 2;

type Setter<Payload> = (payload: Payload) => { type: string };

/** The part of the store that holds one tree. The root tells which nodes are kept apart as its top. */
function storedTree<Node extends TreeNode>(
  setRoot: Setter<Partial<Node>>,
  setTop: Setter<Change<Node>>,
  setFolders: Setter<FolderChange<Node>>,
  read: (home: HomeState) => { root: Partial<Node>; top: Node[]; folders: SubResourceGroup<Node>[] },
) {
  const held = () => select(({ home }) => read(home));
  const find = (id: string) => {
    const { top, folders } = held();
    return [top, ...folders.map(({ allData }) => allData)].flat().find((node) => node.id === id);
  };
  const set = (method: 'add' | 'put' | 'delete', data: Node) => {
    const change = { method, id: data.id, data };
    put(data.parent_id === held().root.id ? setTop(change) : setFolders(change));
  };
  return {
    /** What lies in a folder already. */
    inside(folder: string): Node[] {
      const { root, top, folders } = held();
      return folder === root.id ? top : (folders.find(({ attribute }) => attribute === folder)?.allData ?? []);
    },
    folders: () => held().folders,
    load({ root, top, folders }: Tree<Node>) {
      // Nothing can be reached in a tree without its root.
      if (!root && folders.length) return;
      put(setRoot(root ?? {}));
      put(setTop({ method: 'get', data: top }));
      put(setFolders({ method: 'get', data: folders }));
    },
    /**
     * Takes the answer to a creation: new files come as a list, of one. By then another tree may have been opened, or
     * this one loaded again with the new node in it.
     */
    add(made: Node | Node[]) {
      const [node] = [made].flat() as Node[];
      if (node && (node.parent_id === held().root.id || find(node.parent_id))) set(find(node.id) ? 'put' : 'add', node);
    },
    /** Changes a node as it is by now: the caller's own copy may have aged. */
    change(fields: Partial<Node> & { id: string }) {
      const node = find(fields.id);
      if (node) set('put', { ...node, ...fields });
    },
    remove(id: string) {
      const node = find(id);
      if (node) set('delete', node);
    },
  };
}

/** The trees of the app, by the names that the clipboard has for them: course, sub-group and the user's documents. */
export const trees = {
  group: storedTree<ResourceNode>(
    HomeActions.setGroupRootResource,
    HomeActions.setGroupResources,
    HomeActions.setSubGroupResources,
    (home) => ({ root: home.courseRootResource, top: home.courseResources, folders: home.courseSubResources }),
  ),
  subgroup: storedTree<ResourceNode>(
    HomeActions.setRootResourceInSubgroup,
    HomeActions.setResourcesInSubgroup,
    HomeActions.setSubResourcesInSubGroup,
    (home) => ({ root: home.subgroupRootResource, top: home.subgroupResources, folders: home.subgroupSubResources }),
  ),
  document: storedTree<DocumentNode>(
    HomeActions.setRootDocument,
    HomeActions.setDocuments,
    HomeActions.setSubDocuments,
    (home) => ({ root: home.rootDocument, top: home.documents, folders: home.subDocuments }),
  ),
};

/** Resources in the order that their people gave them, without those that were deleted. */
export const arranged = (nodes: ResourceNode[]) =>
  splitTree(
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
  info: select(({ mine }) => mine.authStore.profile?.preferences?.notebook) ?? {},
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

/** What every place needs of a new node: a name that is free among its siblings, its type and its content. */
export const newNode = (node: NewNode, siblings: { name: string }[]) => ({
  name: regularFilename(node.name, siblings),
  type: node.type,
  content: contentOf(node),
});
