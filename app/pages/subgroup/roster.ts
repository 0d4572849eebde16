import type { Member } from '#/domain/records';
import { querySubgroupMemberDetails } from '#/flows/course/subgroups';
import { HomeApi } from '#/net/api';
import type { ApiResponse } from '#/net/response';

/** A group with its members. */
export type RosterGroup = { id: string; group_name?: string; members?: Member[] };
/** The first group of the roster, for members who are in no group. */
export const UNGROUPED: RosterGroup = { id: '', group_name: '未分组' };

/** Loads the members of a schema by group. */
export async function loadRoster(schema: {
  group_id: string;
  subgroup_schemas_id: string;
}): Promise<ApiResponse<RosterGroup[]>> {
  const [groups, others] = await Promise.all([
    querySubgroupMemberDetails(schema),
    HomeApi.queryMembsersNotInSubgroupSchema(schema),
  ]);
  // Fails as a whole, since members would seem to be missing from half a roster.
  if (!groups?.success) return groups;
  if (!others?.success) return others;
  return { success: true, data: [{ ...UNGROUPED, members: others.data }, ...groups.data] };
}
