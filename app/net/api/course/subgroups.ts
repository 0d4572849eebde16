import type { Member, ResourceNode, Role, Subgroup, SubgroupMember, SubgroupSchema, Task } from '#/domain/records';
import type { SharedResource } from '#/domain/study';
import { type Fields, service } from '../../endpoint';
import type { Discussion, NodeContent, Origin } from './resources';

const inner = service('baseApi_inner');
const stat = service('statApi');

type Place = { group_id: string; subgroup_schemas_id: string; subgroup_groups_id: string };
type NewResource = Place & { parent_id: string; name: string; type: number; resource: NodeContent };
/** Where a copy goes, in the payload's words: missing where the user pastes into something else. */
type Target = Partial<Place> & { parent_id: string };

/** Sub-groups: schemes, members, resources, tasks. */
export const subgroupApi = {
  querySubgroupMemberDetail: inner.get<
    { group_id: string; subgroup_schemas_id: string },
    { subgroups?: Subgroup[] } | undefined
  >('subgroup/querySubgroupMemberDetail'),
  querySubgroupSchema: inner.get<{ group_id: string }, SubgroupSchema[] | undefined>('subgroup/querySubgroupSchema'),
  querySubgroupGroup: inner.get<{ subgroup_schemas_id: string }, Subgroup[]>('subgroup/querySubgroupGroup'),
  addSubgroupSchema: inner.post<Fields, SubgroupSchema>('subgroup/addSubgroupSchema'),
  delSubgroupSchema: inner.post<{ group_id: string; id: string }, SubgroupSchema>('subgroup/delSubgroupSchema'),
  updateSubgroupSchema: inner.put<{ group_id: string; id: string; content: string }, SubgroupSchema>(
    'subgroup/updateSubgroupSchema',
  ),
  addSubgroup: inner.post<Omit<Subgroup, 'id'>, Subgroup>('subgroup/addSubgroup'),
  delSubgroupGroup: inner.post<
    { group_id: string; subgroup_schemas_id: string; id: string },
    Partial<Subgroup> | undefined
  >('subgroup/delSubgroupGroup'),
  updateSubgroupGroup: inner.post<
    { group_id: string; subgroup_schemas_id: string; id: string; content: string },
    Subgroup
  >('subgroup/updateSubgroupGroup'),
  querySubgroupTaskNotices: stat.get<{ group_id: string; subgroup_id: string; role: Role }, Task[]>(
    'group/task/querySubgroupTaskNotices',
  ),
  moveSubgroupMember: inner.post<Place & { user_ids: string[] }>('subgroup/member/move'),
  removeSubgroupMember: inner.post<{ group_id: string; subgroup_groups_id: string; user_ids: string[] }>(
    'subgroup/member/remove',
  ),
  querySubgroupMembers: inner.get<{ group_id: string; subgroup_groups_id: string }, SubgroupMember[]>(
    'subgroup/member/queryMembers',
  ),
  delSubgroupMember: inner.post<Place & { user_id: string }>('subgroup/member/delMember'),
  addSubgroupMember: inner.post<Place & { user_id: string }>('subgroup/member/addMember'),
  queryMembsersNotInSubgroupSchema: inner.get<{ group_id: string; subgroup_schemas_id: string }, Member[]>(
    'subgroup/queryMembsersNotInSubgroupSchema',
  ),
  querySubgroupNodes: inner.get<Place, ResourceNode[]>('subgroup/resource/queryNodes'),
  delSubgroupResource: inner.del<Place & { node_id: string }, ResourceNode | ResourceNode[]>(
    'subgroup/resource/delResource',
  ),
  updateSubgroupResource: inner.post<{ group_id: string; node_id: string; name: string }, ResourceNode>(
    'subgroup/resource/updateResource',
  ),
  shareSubgroupResource: inner.post<{ group_id: string; node_id: string; is_shared: boolean }, ResourceNode>(
    'subgroup/resource/share',
  ),
  querySubgroupSharedResource: inner.get<{ group_id: string }, SharedResource[]>(
    'subgroup/resource/querySharedResource',
  ),
  moveSubgroupResource: inner.post<Place & { node_ids: string[]; parent_id: string; from_parent_id: string }>(
    'subgroup/resource/moveResource',
  ),
  addSubgroupResource: inner.post<
    NewResource & Discussion & { start_time?: string; end_time?: string },
    ResourceNode | ResourceNode[]
  >('subgroup/resource/addResource'),
  importSubgroupResource: inner.post('subgroup/resource/import'),
  subgroupResourceCopy: inner.post<{ from: Origin; to: Target }, ResourceNode>('subgroup/resource/copy'),
  subgroupResourceInfo: inner.get<{ node_id: string }, ResourceNode>('subgroup/resource/queryResource'),
};
