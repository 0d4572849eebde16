import { HomeActions } from '#/actions';
import type { Change, FolderChange } from '#/actions/action';
import type { DocumentNode, NewNode, ResourceNode, SubResourceGroup } from '#/domain/records';
import { NodeType, regularFilename, type Tree, type TreeNode } from '#/domain/tree';
import type { NodeContent } from '#/net/api/home/resources';
import { put, select } from '#/session/session';
import type { HomeState } from '#/state/home';

type Setter<Payload> = (payload: Payload) => { type: string };

/** The part of the store that holds one tree. `isSub` says that a node lies in a folder below the root. */
function storedTree<Node extends TreeNode>(
  setRoot: Setter<Partial<Node>>,
  setTop: Setter<Change<Node>>,
  setFolders: Setter<FolderChange<Node>>,
  held: (home: HomeState) => { root: Partial<Node>; top: Node[]; folders: SubResourceGroup<Node>[] },
) {
  /** What lies in a folder already. */
  const inside = (folder: string, isSub = false): Node[] => {
    const { top, folders } = select(({ home }) => held(home));
    return isSub ? (folders.find(({ attribute }) => attribute === folder)?.allData ?? []) : top;
  };
  const putNode = (data: Node, isSub = false) => {
    const { id } = data;
    put(isSub ? setFolders({ method: 'put', id, data }) : setTop({ method: 'put', id, data }));
  };
  return {
    inside,
    folders: () => select(({ home }) => held(home).folders),
    load({ root, top, folders }: Tree<Node>) {
      put(setRoot(root ?? {}));
      put(setTop({ method: 'get', data: top }));
      put(setFolders({ method: 'get', data: folders }));
    },
    /** Takes the answer to a creation: new files come as a list, of one. Another tree may have been opened by then. */
    add(made: Node | Node[], isSub = false) {
      const data = Array.isArray(made) ? made[0] : made;
      if (!data) return;
      if (isSub) put(setFolders({ method: 'add', data }));
      else if (data.parent_id === select(({ home }) => held(home).root.id)) put(setTop({ method: 'add', data }));
    },
    put: putNode,
    /** Changes a node as it is by now: the caller's own copy may have aged. */
    change({ id, parent_id }: Node, fields: Partial<Node>, isSub = false) {
      const node = inside(parent_id, isSub).find((known) => known.id === id);
      if (node) putNode({ ...node, ...fields }, isSub);
    },
    remove({ id, parent_id }: { id: string; parent_id: string }, isSub = false) {
      put(isSub ? setFolders({ method: 'delete', id, data: { parent_id } }) : setTop({ method: 'delete', id }));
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
