import { HomeActions } from '#/actions';
import type { DocumentTag } from '#/domain/records';
import { arrangeTree } from '#/domain/tree';
import { toast_success } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import type { Screen } from '#/session/navigation';
import { dispatch } from '#/session/session';
import { loads, takeEvery } from './flow';
import { makeNode, trees } from './tree';

const tree = trees.document;
const FOR_EVER = '0';

/** Tags that everybody has; the app finds their documents by itself. */
const systemTags: DocumentTag[] = ['笔记', '导图', '文档', '作业/测练', '流媒体'].map((name, index) => ({
  id: String(index + 1),
  name,
  type: 'sys',
}));

/** Changes that move whole branches of the tree: it is loaded again, unless the user has left the disk meanwhile. */
const reload = () => {
  if (tree.nodes().length) dispatch(HomeActions.getDocumentList());
};
const reloadCollected = () => dispatch(HomeActions.getDocumentCollects());
const reloadTags = () => dispatch(HomeActions.getDocumentTags());
const changed = (text: string) => () => {
  toast_success(text);
  reload();
  // What is in the bin is no longer among those that were collected.
  reloadCollected();
};
const moved = (text: string) => (_data: unknown, _payload: unknown, screen: Screen) => {
  changed(text)();
  screen.close();
};

/** The user's own documents, the shared ones that the user collected, and the tags. */
export const documentFlows = () => [
  loads(HomeActions.getDocumentList, {
    // The user has left the disk: its documents would go on telling where the user works.
    leaving: () => {
      const before = tree.nodes();
      return () => tree.nodes() !== before && !tree.nodes().length;
    },
    held: ({ home }) => home.documents,
    ask: () => HomeApi.documentsOperation(),
    done: (nodes) => tree.load(arrangeTree(nodes, ({ created_at = '' }) => created_at)),
  }),
  takeEvery(HomeActions.createDocument, {
    ask: ({ parent_id, node }) =>
      makeNode(tree, {
        parent_id,
        node,
        list: HomeApi.documentsOperation,
        make: ({ content, ...named }) => HomeApi.addDocument({ parent_id, ...named, ...content }),
      }),
    done: (made) => {
      toast_success('创建成功');
      if (made) tree.add(made);
      else reload();
    },
  }),
  takeEvery(HomeActions.updateDocument, {
    ask: ({ name, node_id }) => HomeApi.updateDocument({ name, node_id }),
    done: (node, { node_id, name }) => {
      toast_success('修改成功');
      tree.change({ name, ...node, id: node_id });
    },
  }),
  takeEvery(HomeActions.lockDocument, {
    ask: ({ is_locked, node_id }) => HomeApi.lockDocument({ is_locked, node_id }),
    done: (node, { node_id, is_locked }) => {
      toast_success(`${is_locked ? '设置' : '取消'}阅读密码成功`);
      tree.change({ is_locked, ...node, id: node_id });
    },
  }),

  takeEvery(HomeActions.deleteDocument, {
    ask: ({ node_id }) => HomeApi.deleteDocument({ node_id }),
    done: changed('删除成功'),
  }),
  takeEvery(HomeActions.trashDocument, {
    ask: ({ node_ids }) => HomeApi.trashDocument({ node_ids }),
    done: changed('恢复成功'),
  }),
  takeEvery(HomeActions.deleteTrashDocument, {
    ask: ({ node_ids }) => HomeApi.delTrashDocument({ node_ids }),
    done: changed('删除成功'),
  }),
  takeEvery(HomeActions.trashDocumentTo, {
    ask: ({ node_ids, parent_id }) => HomeApi.trashDocumentTo({ node_ids, parent_id }),
    done: moved('恢复成功'),
  }),
  takeEvery(HomeActions.moveDocumentTo, {
    ask: ({ from_parent_id, node_id, parent_id }) => HomeApi.moveDocument({ from_parent_id, node_id, parent_id }),
    done: moved('转移成功'),
  }),
  takeEvery(HomeActions.copyDocumentTo, {
    ask: ({ node_id, parent_id }) => HomeApi.copyDocumentTo({ node_id, parent_id }),
    done: moved('保存成功'),
  }),

  takeEvery(HomeActions.shareDocument, {
    ask: ({ node_id, expired_long = '30', is_copyable = false, is_note, share_type }) => {
      const perpetual = expired_long === FOR_EVER;
      const property = is_note && { property: { edit_note: false, perpetual, show_note: false } };
      return HomeApi.shareDocument({ node_id, expired_long, is_copyable, perpetual, share_type, ...property });
    },
    done: changed('分享成功'),
  }),
  takeEvery(HomeActions.deleteShareDocument, {
    ask: ({ node_id }) => HomeApi.deleteShareDocument({ node_id }),
    done: (_, { node_id }) => {
      reload();
      dispatch(HomeActions.setDocumentCollects({ method: 'delete', id: node_id }));
      toast_success('取消分享成功');
    },
  }),

  loads(HomeActions.getDocumentCollects, {
    held: ({ home }) => home.documentCollects,
    ask: () => HomeApi.queryDocumentCollections(),
    done: (collected) => dispatch(HomeActions.setDocumentCollects({ method: 'get', data: collected })),
  }),
  takeEvery(HomeActions.documentCollect, {
    ask: ({ node_id, resource_node_id }) => HomeApi.updateDocumentCollection({ node_id, resource_node_id }),
    done: (data) => {
      toast_success('收藏成功');
      if (data) dispatch(HomeActions.setDocumentCollects({ method: 'add', data }));
      else reloadCollected();
    },
  }),
  takeEvery(HomeActions.deleteDocumentCollect, {
    ask: ({ collection_id }) => HomeApi.deleteDocumentCollection({ collection_id }),
    done: (deleted) => {
      toast_success('取消收藏成功');
      if (deleted) dispatch(HomeActions.setDocumentCollects({ method: 'delete', id: deleted.id }));
      else reloadCollected();
    },
  }),

  loads(HomeActions.getDocumentTags, {
    held: ({ home }) => home.documentTags,
    ask: () => HomeApi.queryDocumentTags(),
    done: (own) => dispatch(HomeActions.setDocumentTags({ method: 'get', data: [...systemTags, ...own] })),
  }),
  takeEvery(HomeActions.createDocumentTag, {
    ask: ({ name }) => HomeApi.createDocumentTag({ name }),
    done: (data) => {
      toast_success('添加标签成功');
      if (data) dispatch(HomeActions.setDocumentTags({ method: 'add', data }));
      else reloadTags();
    },
  }),
  takeEvery(HomeActions.updateDocumentTag, {
    ask: ({ id, name }) => HomeApi.updateDocumentTag({ id, name }),
    done: (_, { id, name }) => {
      toast_success('修改成功');
      dispatch(HomeActions.setDocumentTags({ method: 'put', id, data: name }));
    },
  }),
  takeEvery(HomeActions.deleteDocumentTag, {
    ask: ({ id }) => HomeApi.deleteDocumentTag({ id }),
    done: (_, { id }, screen) => {
      toast_success('删除成功');
      dispatch(HomeActions.setDocumentTags({ method: 'delete', id }));
      screen.close();
    },
  }),
];
