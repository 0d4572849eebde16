import { itemOrFirst, list, listIn, record, text } from '#/domain/read';
import { CollectedDocument, DocumentNode, DocumentTag, SharedDocument } from '#/domain/records';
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
  queryNode: inner.get<{ node_id: string }>('ta_node/queryNode').gives(DocumentNode),
  /** Also for documents that others share; `from_type` is 1 if the user has opened a share. */
  queryNodeAnyway: inner
    .get<{ node_id: string; from_type?: 1; from_user_id?: string }>('ta_node/queryNodeAnyway')
    .gives(DocumentNode),
  documentsOperation: inner.get<undefined>('ta_node/nodes').gives(list(DocumentNode)),
  deleteDocument: inner.del<{ node_id: string }>('ta_node/nodes'),
  updateDocument: inner.post<{ node_id: string; name: string }>('ta_node/updateNode').mayGive(DocumentNode),
  moveDocument: inner.put<{ node_id: string; parent_id: string; from_parent_id: string }>('ta_node/position/parent'),
  queryDocumentCollections: inner.get<undefined>('ta_node/collections').gives(listIn('lists', CollectedDocument)),
  updateDocumentCollection: inner
    .post<{ node_id: string; resource_node_id: string }>('ta_node/collection')
    .mayGive(CollectedDocument),
  deleteDocumentCollection: inner
    .del<{ collection_id: string }>('ta_node/collection')
    .mayGive(record({ id: text }, {})),
  queryDocumentTags: inner.get<undefined>('tags/all').gives(listIn('tags', DocumentTag)),
  delTrashDocument: inner.post<{ node_ids: string[] }>('ta_node/delTrash'),
  trashDocument: inner.put<{ node_ids: string[] }>('ta_node/trash'),
  trashDocumentTo: inner.put<{ node_ids: string[]; parent_id: string }>('ta_node/trash/new'),
  addDocument: inner
    .post<{ parent_id: string; name: string; type: number } & NodeContent>('ta_node/addNode')
    .mayGive(itemOrFirst(DocumentNode)),
  copyDocument: inner.post<{ from: Origin; to: { parent_id: string } }>('resource/ta_node/copy').mayGive(DocumentNode),
  lockDocument: inner.put<{ node_id: string; is_locked: boolean }>('ta_node/nodes/lock').mayGive(DocumentNode),
  createDocumentTag: inner.post<{ name: string }>('ta_node/tag').mayGive(DocumentTag),
  shareDocument: inner.post<Share>('ta_node/share'),
  deleteShareDocument: inner.del<{ node_id: string }>('ta_node/share'),
  updateDocumentTag: inner.put<{ id: string; name: string }>('tags/tag/:id'),
  deleteDocumentTag: inner.del<{ id: string }>('tags/tag/:id'),
  copyDocumentTo: inner.post<{ node_id: string; parent_id: string }>('ta_node/copyNode').mayGive(DocumentNode),
  sharedNodeInfo: inner
    .get<{ node_id: string; user_id: string }>('ta_node/shared')
    .gives(listIn('dataArray', SharedDocument)),
};
