import type { CollectedDocument, DocumentNode, DocumentTag } from '#/domain/records';
import { service } from '../endpoint';
import type { NodeContent, Origin } from './course/resources';

const inner = service('baseApi_inner');

type Share = {
  node_id: string;
  /** days, or "0" for ever */
  expired_long: string;
  is_copyable: boolean;
  perpetual: boolean;
  /** 1 only for friends */
  share_type?: number;
  /** only for notes */
  property?: { edit_note: boolean; perpetual: boolean; show_note: boolean };
};

/** The user's own documents. */
export const documentApi = {
  queryNode: inner.get<{ node_id: string }, DocumentNode>('ta_node/queryNode'),
  queryNodeAnyway: inner.get<{ node_id: string; from_type?: number; from_user_id?: string }, DocumentNode>(
    'ta_node/queryNodeAnyway',
  ),
  documentsOperation: inner.get<undefined, DocumentNode[]>('ta_node/nodes'),
  deleteDocument: inner.del<{ node_id: string }>('ta_node/nodes'),
  updateDocument: inner.post<{ node_id: string; name: string }, DocumentNode>('ta_node/updateNode'),
  moveDocument: inner.put<{ node_id: string; parent_id: string; from_parent_id: string }>('ta_node/position/parent'),
  queryDocumentCollections: inner.get<undefined, { lists?: CollectedDocument[] } | undefined>('ta_node/collections'),
  updateDocumentCollection: inner.post<{ node_id: string; resource_node_id: string }, CollectedDocument>(
    'ta_node/collection',
  ),
  deleteDocumentCollection: inner.del<{ collection_id: string }, { id: string }>('ta_node/collection'),
  queryDocumentTags: inner.get<undefined, { tags?: DocumentTag[] } | undefined>('tags/all'),
  delTrashDocument: inner.post<{ node_ids: string[] }>('ta_node/delTrash'),
  trashDocument: inner.put<{ node_ids: string[] }>('ta_node/trash'),
  trashDocumentTo: inner.put<{ node_ids: string[]; parent_id: string }>('ta_node/trash/new'),
  addDocument: inner.post<
    { parent_id: string; name: string; type: number } & NodeContent,
    DocumentNode | DocumentNode[]
  >('ta_node/addNode'),
  copyDocument: inner.post<{ from: Origin; to: { parent_id: string } }, DocumentNode>('resource/ta_node/copy'),
  lockDocument: inner.put<{ node_id: string; is_locked: boolean }, DocumentNode>('ta_node/nodes/lock'),
  createDocumentTag: inner.post<{ name: string }, DocumentTag>('ta_node/tag'),
  shareDocument: inner.post<Share>('ta_node/share'),
  deleteShareDocument: inner.del<{ node_id: string }>('ta_node/share'),
  updateDocumentTag: inner.put<{ id: string; name: string }, DocumentTag>('tags/tag/:id'),
  deleteDocumentTag: inner.del<{ id: string }>('tags/tag/:id'),
  copyDocumentTo: inner.post<{ node_id: string; parent_id: string }>('ta_node/copyNode'),
  sharedNodeInfo: inner.get('ta_node/shared'),
};
