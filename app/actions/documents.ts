/*
 * Defines the actions for the user's own documents: the tree, sharing, the trash, collected
 * documents and tags. `moveDocumentTo` names the old folder as well as the new one, because a move
 * changes both, while `copyDocumentTo` needs only the target. The trash actions take arrays of
 * ids, so a single document is sent as an array of one. In `setDocumentTags` a `put` carries a
 * string instead of a whole tag, unlike the other two lists here.
 */
import type { CollectedDocument, DocumentNode, DocumentTag, NewNode } from '#/domain/records';
import { action, type ListChange } from './action';

/** The user's own documents. */
export const documentActions = {
  getDocumentList: action('GET_DOCUMENT_LIST'),
  setDocuments: action<ListChange<DocumentNode>>('SET_DOCUMENTS'),
  createDocument: action<{ parent_id: string; node: NewNode }>('CREATE_DOCUMENT'),
  deleteDocument: action<{ node_id: string }>('DELETE_DOCUMENT'),
  lockDocument: action<{ node_id: string; is_locked: boolean }>('LOCK_DOCUMENT'),
  updateDocument: action<{ node_id: string; name: string }>('UPDATE_DOCUMENT'),
  shareDocument: action<{
    /**
     * The only required field: the options below may each be left out, and a handler then finds
     * `undefined`, which is not the same as `false`.
     */
    node_id: string;
    expired_long?: string;
    is_copyable?: boolean;
    is_note?: boolean;
    share_type?: number;
  }>('SHARE_DOCUMENT'),
  deleteShareDocument: action<{ node_id: string }>('DELETE_SHARE_DOCUMENT'),
  moveDocumentTo: action<{ node_id: string; parent_id: string; from_parent_id: string }>('MOVE_DOCUMENT_TO'),
  copyDocumentTo: action<{ node_id: string; parent_id: string }>('COPY_DOCUMENT_TO'),
  deleteTrashDocument: action<{ node_ids: string[] }>('DELETE_TRASH_DOCUMENT'),
  trashDocument: action<{ node_ids: string[] }>('TRASH_DOCUMENT'),
  trashDocumentTo: action<{ node_ids: string[]; parent_id: string }>('TRASH_DOCUMENT_TO'),
  getDocumentCollects: action('GET_DOCUMENT_COLLECTS'),
  setDocumentCollects: action<ListChange<CollectedDocument>>('SET_DOCUMENT_COLLECTS'),
  deleteDocumentCollect: action<{ collection_id: string }>('DELETE_DOCUMENT_COLLECT'),
  documentCollect: action<{ node_id: string; resource_node_id: string }>('DOCUMENT_COLLECT'),
  getDocumentTags: action('GET_DOCUMENT_TAGS'),
  setDocumentTags: action<ListChange<DocumentTag, string>>('SET_DOCUMENT_TAGS'),
  createDocumentTag: action<{ name: string }>('CREATE_DOCUMENT_TAG'),
  updateDocumentTag: action<{ id: string; name: string }>('UPDATE_DOCUMENT_TAG'),
  deleteDocumentTag: action<{ id: string }>('DELETE_DOCUMENT_TAG'),
};
