import { itemOrFirst, listOrEmpty, record, text } from '#/domain/read';
import {
  Member,
  ResourceNode,
  ResourceTree,
  type Role,
  SharedResource,
  Subgroup,
  SubgroupMember,
  SubgroupSchema,
  Task,
} from '#/domain/records';
import { type Fields, service } from '../../endpoint';
import type { Discussion, NodeContent, Origin } from './resources';

const inner = service('baseApi_inner');
const stat = service('statApi');

type Place = { group_id: string; subgroup_schemas_id: string; subgroup_groups_id: string };
type NewResource = Place & { parent_id: string; name: string; type: number; resource: NodeContent };
/** Where a copy goes. The sub-group is missing when the user pastes into a course or the documents. */
type Target = Partial<Place> & { parent_id: string };

/** Sub-groups: schemas, members, resources, tasks. */
export const subgroupApi = {
  querySubgroupMemberDetail: inner
    .get<{ group_id: string; subgroup_schemas_id: string }>('subgroup/querySubgroupMemberDetail')
    .mayGive(record({ subgroups: listOrEmpty(Subgroup) }, {})),
  querySubgroupSchema: inner
    .get<{ group_id: string }>('subgroup/querySubgroupSchema')
    .gives(listOrEmpty(SubgroupSchema)),
  querySubgroupGroup: inner
    .get<{ subgroup_schemas_id: string }>('subgroup/querySubgroupGroup')
    .gives(listOrEmpty(Subgroup)),
  addSubgroupSchema: inner.post<Fields>('subgroup/addSubgroupSchema').mayGive(SubgroupSchema),
  delSubgroupSchema: inner.post<{ group_id: string; id: string }>('subgroup/delSubgroupSchema'),
  updateSubgroupSchema: inner
    .put<{ group_id: string; id: string; content: string }>('subgroup/updateSubgroupSchema')
    .mayGive(SubgroupSchema),
  addSubgroup: inner.post<Omit<Subgroup, 'id'>>('subgroup/addSubgroup').mayGive(Subgroup),
  delSubgroupGroup: inner
    .post<{ group_id: string; subgroup_schemas_id: string; id: string }>('subgroup/delSubgroupGroup')
    .mayGive(record({ subgroup_schemas_id: text }, {})),
  updateSubgroupGroup: inner
    .post<{ group_id: string; subgroup_schemas_id: string; id: string; content: string }>(
      'subgroup/updateSubgroupGroup',
    )
    .mayGive(Subgroup),
  querySubgroupTaskNotices: stat
    .get<{ group_id: string; subgroup_id: string; role: Role }>('group/task/querySubgroupTaskNotices')
    .gives(listOrEmpty(Task)),
  moveSubgroupMember: inner.post<Place & { user_ids: string[] }>('subgroup/member/move'),
  removeSubgroupMember: inner.post<{ group_id: string; subgroup_groups_id: string; user_ids: string[] }>(
    'subgroup/member/remove',
  ),
  querySubgroupMembers: inner
    .get<{ group_id: string; subgroup_groups_id: string }>('subgroup/member/queryMembers')
    .gives(listOrEmpty(SubgroupMember)),
  delSubgroupMember: inner.post<Place & { user_id: string }>('subgroup/member/delMember'),
  addSubgroupMember: inner.post<Place & { user_id: string }>('subgroup/member/addMember'),
  queryMembsersNotInSubgroupSchema: inner
    .get<{ group_id: string; subgroup_schemas_id: string }>('subgroup/queryMembsersNotInSubgroupSchema')
    .gives(listOrEmpty(Member)),
  querySubgroupNodes: inner.get<Place>('subgroup/resource/queryNodes').gives(ResourceTree),
  delSubgroupResource: inner.del<Place & { node_id: string }>('subgroup/resource/delResource'),
  updateSubgroupResource: inner
    .post<{ group_id: string; node_id: string; name: string }>('subgroup/resource/updateResource')
    .mayGive(ResourceNode),
  shareSubgroupResource: inner
    .post<{ group_id: string; node_id: string; is_shared: boolean }>('subgroup/resource/share')
    .mayGive(ResourceNode),
  querySubgroupSharedResource: inner
    .get<{ group_id: string }>('subgroup/resource/querySharedResource')
    .gives(listOrEmpty(SharedResource)),
  moveSubgroupResource: inner.post<Place & { node_ids: string[]; parent_id: string; from_parent_id: string }>(
    'subgroup/resource/moveResource',
  ),
  addSubgroupResource: inner
    .post<NewResource & Discussion & { start_time?: string; end_time?: string }>('subgroup/resource/addResource')
    .mayGive(itemOrFirst(ResourceNode)),
  importSubgroupResource: inner.post('subgroup/resource/import'),
  subgroupResourceCopy: inner.post<{ from: Origin; to: Target }>('subgroup/resource/copy').mayGive(ResourceNode),
  subgroupResourceInfo: inner.get<{ node_id: string }>('subgroup/resource/queryResource').gives(ResourceNode),
};
