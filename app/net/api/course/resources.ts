import { Paper } from '#/domain/questions';
import { anything, itemOrFirst, listOrEmpty, number, record, text } from '#/domain/read';
import { Knowledge, ResourceAccess, ResourceNode, ResourceTree, ViewedResource } from '#/domain/records';
import { service } from '../../endpoint';

const inner = service('baseApi_inner');

type OfResource = { group_id: string; resource_id: string };
/** What new nodes are made of, by their type: the text of a note, uploaded files, or an uploaded video. */
export type NodeContent = { info?: unknown; content?: string; files?: unknown[] };
export type Discussion = { description?: string; open_anonymous_mode?: boolean };
type NewResource = { group_id: string; parent_id: string; name: string; type: number; resource: NodeContent };

/** A copied node: one of the user's documents, or a resource of a course or of a sub-group. */
export type Origin =
  | { origin_type: 1; note_resource_id: string }
  | { origin_type: 2; origin_group_id?: string; group_resource_id: string }
  | { origin_type: 3; origin_group_id?: string; subgroup_resource_id: string };

/** Resources of a course. */
export const resourceApi = {
  queryCourseResources: inner.get<{ group_id: string }>('resource/queryCourseResources').gives(ResourceTree),
  /** Returns the nodes that it found. */
  publicResources: inner
    .post<{ group_id: string; activity_node_ids: string; pub: number }>('resource/publicResources')
    .mayGive(anything),
  addResource: inner.post<NewResource & Discussion>('resource/addResource').mayGive(itemOrFirst(ResourceNode)),
  updateResource: inner
    .post<{ group_id: string; node_id: string; name?: string; tag?: string }>('resource/updateResource')
    .mayGive(record({}, { name: text, tag: text })),
  moveResource: inner.post<{ group_id: string; node_ids: string[]; parent_id: string; from_parent_id: string }>(
    'resource/moveResource',
  ),
  classResourceInfo: inner
    .get<{ node_id: string; is_scan_resource?: boolean }>('resource/queryResource')
    .gives(ResourceNode),
  /** The same for opening it: for some resources the server returns only their address. */
  openedResource: inner
    .get<{ node_id: string }>('resource/queryResource')
    .mayGive((value) => (typeof value === 'string' ? value : record({}, { type: number })(value))),
  queryResourceStatus: inner
    .get<{ type: number; quote_id?: string }>('resource/queryStatus')
    .mayGive(record({}, { disk_status: number })),
  copyResource: inner
    .post<{ from: Origin; to: { group_id?: string; parent_id: string } }>('resource/group/copy')
    .mayGive(ResourceNode),
  importResource: inner.post('resource/group/import'),
  delResource: inner.post<{ group_id: string; node_id: string }>('resource/delResource'),
  queryPaper: inner.get<{ paper_id: string }>('survey/queryPaper').gives(Paper),
  getActivityTags: inner.get('resource/activityTags').gives(listOrEmpty(record({ title: text }, {}))),
  recordResourceHistory: inner.post<OfResource>('resource/history/user/view', { changes: false }),
  getResourceRecordHistory: inner
    .get<{ group_id: string }>('resource/history/user/view')
    .gives(listOrEmpty(ViewedResource)),
  getResourceByQrcode: inner
    .get<{ group_id: string; node_id: string }>('resource/qrcode/permission')
    .gives(ResourceAccess),
  getResourceKnowledge: inner
    .get<{ group_id: string; activity_node_id: string }>('graphs/kg/group/knowledge/bind')
    .gives(listOrEmpty(Knowledge)),
  getResourceBindTag: inner
    .get<{ group_id: string; activity_node_id: string }>('graphs/kg/group/label/bind')
    .gives(listOrEmpty(Knowledge)),
  updateResourceAttribute: inner
    .post<{ group_id: string; node_id: string; download: number }>('resource/updateAttribute')
    .mayGive(record({}, { download: number })),
  checkSurveyScore: inner
    .get<{ group_id: string; paper_id: string }>('survey/question/score/check')
    .mayGive(record({ results: listOrEmpty(anything) }, {})),
};
