/*
 * Defines the actions for dividing a course into sub-groups, and for the members, resources and
 * tasks of each. A schema belongs to a course and holds sub-groups, so most requests for members
 * and resources carry all three ids of `SubgroupIds`. Lists that exist once per parent are set
 * with `Keyed`, which puts the entries under the parent's id, while schemas and resources are set
 * with `ListChange`. A few requests use other names for the same ids: `deleteSubgroup` takes
 * `subgroup_schemas_id` and `id`, so `SubgroupIds` cannot be spread into it.
 */
import type {
  Member,
  NewNode,
  ResourceNode,
  Role,
  Subgroup,
  SubgroupMember,
  SubgroupSchema,
  Task,
} from '#/domain/records';
import { action, type Keyed, type ListChange } from '../action';

/** A sub-group of a course, as requests name it. */
type SubgroupIds = { group_id: string; schema_id: string; subgroup_id: string };

/** Sub-groups: their schemas, members, resources and tasks. */
export const subgroupActions = {
  setCurrentSubGroup: action<Partial<Subgroup>>('GROUP_SET_CURRENT_SUBGROUP'),
  querySubGroupSchemaList: action<{ group_id: string }, SubgroupSchema[]>('GROUP_QUERY_SUBGROUP_SCHEMA'),
  setSubgroupSchemaList: action<ListChange<SubgroupSchema>>('GROUP_SET_SUBGROUP_SCHEMA_LIST'),
  querySubGroupList: action<{ schema_id: string }, Subgroup[]>('GROUP_QUERY_SUBGROUP_LIST'),
  setSubGroupList: action<Keyed<Subgroup>>('GROUP_SET_SUBGROUP_LIST'),
  addSubgroupSchema: action<
    Pick<SubgroupSchema, 'title' | 'type' | 'group_id'> & {
      creator_id: string;
      /**
       * A string, although `random_range` is a number: a count taken from arithmetic has to be
       * converted first.
       */
      group_counts?: string;
      /**
       * Optional, as are the count and the range, because `title`, `type`, `group_id` and
       * `creator_id` are enough for the type.
       */
      class_ids?: string[];
      random_range?: number;
    }
  >('GROUP_ADD_SUBGROUP_SCHEMA'),
  deleteSubGroupSchema: action<{ group_id: string; schema_id: string }>('GROUP_DELETE_SUBGROUP_SCHEMA'),
  updateSubGroupSchema: action<{
    group_id: string;
    schema_id: string;
    /**
     * Only `lock` and `title` can be changed, together or one at a time. With `{ title: 'Lab' }`
     * the lock is not mentioned, so a handler must not read its absence as unlocked.
     */
    setter: Partial<Pick<SubgroupSchema, 'lock' | 'title'>>;
  }>('GROUP_UPDATE_SUBGROUP_SCHEMA'),
  addSubgroup: action<Omit<Subgroup, 'id'>>('GROUP_ADD_SUBGROUP'),
  deleteSubgroup: action<{ group_id: string; subgroup_schemas_id: string; id: string }>('GROUP_DELETE_SUBGROUP'),
  updateSubgroup: action<{ subgroup: Subgroup; new_name: string }, Subgroup | undefined>('GROUP_UPDATE_SUBGROUP'),
  getMembersInSubgroup: action<{ group_id: string; subgroup_id: string }>('GROUP_GET_MEMBERS_IN_SUBGROUP'),
  addMemberToSubgroup: action<SubgroupIds & { user_id: string | string[] }>('GROUP_ADD_MEMBER_TO_SUBGROUP'),
  deleteMemberFromSubgroup: action<SubgroupIds & { user_id: string }>('GROUP_DELETE_MEMBER_FROM_SUBGROUP'),
  setMembersInSubgroup: action<Keyed<SubgroupMember>>('GROUP_SET_MEMBERS_IN_SUBGROUP'),
  getMembersNotInSubgroup: action<{ group_id: string; subgroup_schemas_id: string }>(
    'GROUP_GET_MEMBERS_NOT_IN_SUBGROUP',
  ),
  setMembersNotInSubgroup: action<Keyed<Member>>('GROUP_SET_MEMBERS_NOT_IN_SUBGROUP'),
  getResourceInSubgroup: action<SubgroupIds>('GET_RESOURCE_IN_SUBGROUP'),
  setResourcesInSubgroup: action<ListChange<ResourceNode>>('SET_RESOURCE_IN_SUBGROUP'),
  createSubResourceInSubgroup: action<SubgroupIds & { parent_id: string; node: NewNode }>(
    'CREATE_SUB_RESOURCE_IN_SUBGROUP',
  ),
  delSubResourceInSubgroup: action<SubgroupIds & { node_id: string }>('DELETE_SUB_RESOURCE_IN_SUBGROUP'),
  putSubResourceInSubgroup: action<SubgroupIds & { node_id: string; name: string }>('PUT_SUB_RESOURCE_IN_SUBGROUP'),
  shareSubResourceInSubgroup: action<SubgroupIds & { node_id: string; is_shared: boolean }>(
    'SHARE_SUB_RESOURCE_IN_SUBGROUP',
  ),
  moveSubResourceInSubgroup: action<SubgroupIds & { node_ids: string[]; parent_id: string; from_parent_id: string }>(
    'MOVE_SUB_RESOURCE_IN_SUBGROUP',
  ),
  getSubgroupTasks: action<{ group_id: string; subgroup_id: string; loginRole: Role }>('GROUP_GET_TASKS_IN_SUBGROUP'),
  setSubgroupTasks: action<Task[]>('GROUP_SET_TASKS_IN_SUBGROUP'),
};
