import type { ResourceNode } from '#/domain/records';
import { type Fields, service } from '../../endpoint';

const inner = service('baseApi_inner');

type OfResource = { group_id: string; resource_id: string };
/** From which place to which; each names itself in its own way. */
type Pasting = { from: Fields; to: Fields };

/** Resources of a course. */
export const resourceApi = {
  queryCourseResources: inner.get<{ group_id: string }, ResourceNode[]>('resource/queryCourseResources'),
  publicResources: inner.post<{ group_id: string; activity_node_ids: string; pub: number }>('resource/publicResources'),
  addResource: inner.post<Fields, ResourceNode | ResourceNode[]>('resource/addResource'),
  updateResource: inner.post<{ group_id: string; node_id: string; name?: string; tag?: string }, ResourceNode>(
    'resource/updateResource',
  ),
  moveResource: inner.post<{ group_id: string; node_ids: string[]; parent_id: string; from_parent_id: string }>(
    'resource/moveResource',
  ),
  classResourceInfo: inner.get<{ node_id: string; is_scan_resource?: boolean }, ResourceNode>('resource/queryResource'),
  queryResourceStatus: inner.get<{ type: number; quote_id?: string }, { disk_status?: number } | undefined>(
    'resource/queryStatus',
  ),
  copyResource: inner.post<Pasting, ResourceNode>('resource/group/copy'),
  importResource: inner.post('resource/group/import'),
  delResource: inner.post<{ group_id: string; node_id: string }>('resource/delResource'),
  queryPaper: inner.get<{ paper_id: string }>('survey/queryPaper'),
  getActivityTags: inner.get('resource/activityTags'),
  recordResourceHistory: inner.post<OfResource>('resource/history/user/view'),
  getResourceRecordHistory: inner.get<{ group_id: string }>('resource/history/user/view'),
  getResourceByQrcode: inner.get<{ group_id: string; node_id: string }, ResourceNode>('resource/qrcode/permission'),
  getResourceKnowledge: inner.get<{ group_id: string; activity_node_id: string }>('graphs/kg/group/knowledge/bind'),
  getResourceBindTag: inner.get<{ group_id: string; activity_node_id: string }>('graphs/kg/group/label/bind'),
  updateResourceAttribute: inner.post<{ group_id: string; node_id: string; download: number }, ResourceNode>(
    'resource/updateAttribute',
  ),
  checkSurveyScore: inner.get<{ group_id: string; paper_id: string }>('survey/question/score/check'),
};
