/*
 * Connects the actions on documents, collected documents and tags with their requests, and brings
 * the state up to date after each answer. Small changes are applied to the tree or list directly,
 * from the answer where it has the data. Changes that can affect a whole branch load the tree
 * again, and with it the collected documents, as these show the state of the originals. The flows
 * share one tree, and its being empty means that the disk is closed, so nothing is reloaded then.
 */
import { HomeActions } from '#/actions';
import type { DocumentTag } from '#/domain/records';
import { arrangeTree, nodeOf } from '#/domain/tree';
import { toast_success } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import type { Screen } from '#/session/navigation';
import { dispatch } from '#/session/session';
import { loads, takeEvery } from './flow';
import { makeNode, trees } from './tree';

const tree = trees.document;
const NEVER_EXPIRES = '0';

/** Tags that everybody has. The server doesn't know them: the app itself finds their documents. */
const systemTags: DocumentTag[] = ['笔记', '导图', '文档', '作业/测练', '流媒体'].map((name, index) => ({
  id: String(index + 1),
  name,
  type: 'sys',
}));

/** After changes that move whole branches of the tree. An empty tree means that the user has left the disk. */
const reload = () => {
  if (tree.nodes().length) dispatch(HomeActions.getDocumentList());
};
const reloadCollected = () => dispatch(HomeActions.getDocumentCollects());
const reloadTags = () => dispatch(HomeActions.getDocumentTags());
/**
 * Returns a handler, so a flow can pass its text once and use the result as `onSuccess`.
 */
const toastAndReload = (text: string) => () => {
  toast_success(text);
  reload();
  // The list of collected documents shows which of them are in the bin.
  reloadCollected();
};
const toastReloadAndClose = (text: string) => (_data: unknown, _payload: unknown, screen: Screen) => {
  toastAndReload(text)();
  screen.close();
};

/** The user's own documents, the shared ones that the user collected, and the tags. */
export const documentFlows = () => [
  loads(HomeActions.getDocumentList, {
    // If the tree was emptied meanwhile, the user has left the disk, and it has to stay empty.
    createStaleCheck: () => {
      // The first load also starts from an empty tree, so emptiness alone proves nothing. Only a
      // different array that is empty shows that the disk was left during the request.
      const before = tree.nodes();
      return () => tree.nodes() !== before && !tree.nodes().length;
    },
    // If these documents change while the request runs, its answer may lack the change, such as a
    // note just created, so the list is requested again.
    refetchIfChanged: ({ home }) => home.documents,
    request: () => HomeApi.documentsOperation(),
    onSuccess(loaded) {
      // Loaded nodes replace the old ones, so the mark of an unlocked document is copied over by
      // id. Without this, each reload would lock it again for the user.
      const nodes = loaded.map((node) => ({ ...node, _isUnlocked: nodeOf(tree.nodes(), node.id)?._isUnlocked }));
      // Oldest first. A node without a creation time counts as an empty text, which comes before
      // dates.
      tree.load(arrangeTree(nodes, ({ created_at = '' }) => created_at));
    },
  }),
  takeEvery(HomeActions.createDocument, {
    request: ({ parent_id, node }) =>
      makeNode(tree, {
        parent_id,
        node,
        list: HomeApi.documentsOperation,
        // The fields inside `content` are sent beside the name and type, not nested. A note with
        // `content: { info, content }` thus sends `info` and `content` as fields of their own.
        make: ({ content, ...named }) => HomeApi.addDocument({ parent_id, ...named, ...content }),
      }),
    onSuccess: (made) => {
      toast_success('创建成功');
      // The server may accept the request without returning the document. Then only a reload can
      // show it.
      if (made) tree.add(made);
      else reload();
    },
  }),
  takeEvery(HomeActions.updateDocument, {
    request: ({ name, node_id }) => HomeApi.updateDocument({ name, node_id }),
    onSuccess: (node, { node_id, name }) => {
      toast_success('修改成功');
      // The order matters: the user's name is used if the answer has none, the server's version
      // wins if it has one, and the id is that of the changed document in either case.
      tree.change({ name, ...node, id: node_id });
    },
  }),
  takeEvery(HomeActions.lockDocument, {
    request: ({ is_locked, node_id }) => HomeApi.lockDocument({ is_locked, node_id }),
    onSuccess: (node, { node_id, is_locked }) => {
      toast_success(`${is_locked ? '设置' : '取消'}阅读密码成功`);
      // The mark is reset by locking and unlocking alike, so an earlier unlocking doesn't carry
      // over to a new lock.
      tree.change({ is_locked, ...node, id: node_id, _isUnlocked: false });
    },
  }),

  takeEvery(HomeActions.deleteDocument, {
    // Deleting a folder also changes the state of what is inside it, so changing this one node
    // would not be enough.
    request: ({ node_id }) => HomeApi.deleteDocument({ node_id }),
    onSuccess: toastAndReload('删除成功'),
  }),
  takeEvery(HomeActions.trashDocument, {
    request: ({ node_ids }) => HomeApi.trashDocument({ node_ids }),
    onSuccess: toastAndReload('恢复成功'),
  }),
  takeEvery(HomeActions.deleteTrashDocument, {
    request: ({ node_ids }) => HomeApi.delTrashDocument({ node_ids }),
    onSuccess: toastAndReload('删除成功'),
  }),
  takeEvery(HomeActions.trashDocumentTo, {
    // Here the user chooses the folder. `trashDocument` sends none, and the document returns to
    // its former one.
    request: ({ node_ids, parent_id }) => HomeApi.trashDocumentTo({ node_ids, parent_id }),
    onSuccess: toastReloadAndClose('恢复成功'),
  }),
  takeEvery(HomeActions.moveDocumentTo, {
    request: ({ from_parent_id, node_id, parent_id }) => HomeApi.moveDocument({ from_parent_id, node_id, parent_id }),
    onSuccess: toastReloadAndClose('转移成功'),
  }),
  takeEvery(HomeActions.copyDocumentTo, {
    request: ({ node_id, parent_id }) => HomeApi.copyDocumentTo({ node_id, parent_id }),
    onSuccess: toastReloadAndClose('保存成功'),
  }),

  takeEvery(HomeActions.shareDocument, {
    request: ({ node_id, expired_long = '30', is_copyable = false, is_note, share_type }) => {
      const perpetual = expired_long === NEVER_EXPIRES;
      // For other documents this is false or undefined, and spreading that adds no field to the
      // request.
      const property = is_note && { property: { edit_note: false, perpetual, show_note: false } };
      // With '0', `perpetual` is true both here and in the `property` of a note. With the default
      // '30' it is false.
      return HomeApi.shareDocument({ node_id, expired_long, is_copyable, perpetual, share_type, ...property });
    },
    onSuccess: toastAndReload('分享成功'),
  }),
  takeEvery(HomeActions.deleteShareDocument, {
    request: ({ node_id }) => HomeApi.deleteShareDocument({ node_id }),
    onSuccess: (_, { node_id }) => {
      reload();
      // Users can collect their own documents, so one that is no longer shared has to leave this
      // list as well.
      dispatch(HomeActions.setDocumentCollects({ method: 'delete', id: node_id }));
      toast_success('取消分享成功');
    },
  }),

  loads(HomeActions.getDocumentCollects, {
    refetchIfChanged: ({ home }) => home.documentCollects,
    request: () => HomeApi.queryDocumentCollections(),
    onSuccess: (collected) => dispatch(HomeActions.setDocumentCollects({ method: 'get', data: collected })),
  }),
  takeEvery(HomeActions.documentCollect, {
    request: ({ node_id, resource_node_id }) => HomeApi.updateDocumentCollection({ node_id, resource_node_id }),
    onSuccess: (data) => {
      toast_success('收藏成功');
      // The returned entry has the collection's id, which is needed to remove it later. Without an
      // entry the whole list is loaded.
      if (data) dispatch(HomeActions.setDocumentCollects({ method: 'add', data }));
      else reloadCollected();
    },
  }),
  takeEvery(HomeActions.deleteDocumentCollect, {
    request: ({ collection_id }) => HomeApi.deleteDocumentCollection({ collection_id }),
    onSuccess: (deleted) => {
      toast_success('取消收藏成功');
      if (deleted) dispatch(HomeActions.setDocumentCollects({ method: 'delete', id: deleted.id }));
      else reloadCollected();
    },
  }),

  loads(HomeActions.getDocumentTags, {
    refetchIfChanged: ({ home }) => home.documentTags,
    request: () => HomeApi.queryDocumentTags(),
    // The system tags are put in front at each load, since the answer contains only the user's
    // own.
    onSuccess: (own) => dispatch(HomeActions.setDocumentTags({ method: 'get', data: [...systemTags, ...own] })),
  }),
  takeEvery(HomeActions.createDocumentTag, {
    request: ({ name }) => HomeApi.createDocumentTag({ name }),
    onSuccess: (data) => {
      toast_success('添加标签成功');
      if (data) dispatch(HomeActions.setDocumentTags({ method: 'add', data }));
      else reloadTags();
    },
  }),
  takeEvery(HomeActions.updateDocumentTag, {
    request: ({ id, name }) => HomeApi.updateDocumentTag({ id, name }),
    onSuccess: (_, { id, name }) => {
      toast_success('修改成功');
      // For this method `data` is just the new name, not a whole tag.
      dispatch(HomeActions.setDocumentTags({ method: 'put', id, data: name }));
    },
  }),
  takeEvery(HomeActions.deleteDocumentTag, {
    request: ({ id }) => HomeApi.deleteDocumentTag({ id }),
    onSuccess: (_, { id }, screen) => {
      toast_success('删除成功');
      dispatch(HomeActions.setDocumentTags({ method: 'delete', id }));
      // Runs only after an accepted deletion, so a refusal leaves the screen open.
      screen.close();
    },
  }),
];
