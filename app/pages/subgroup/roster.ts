import type { Member } from '#/domain/records';
import { querySubgroupMemberDetails } from '#/flows/courseCalls';
import type { Answer } from '#/net/answer';
import { HomeApi } from '#/net/api';

/** A group with its members. */
export type Entry = { id: string; group_name?: string; members?: Member[] };
/** Stands first, and holds those who are in no group. */
export const UNGROUPED: Entry = { id: '', group_name: '未分组' };

/** Who is in which group of a scheme. */
export async function loadRoster(scheme: { group_id: string; subgroup_schemas_id: string }): Promise<Answer<Entry[]>> {
  const [groups, others] = await Promise.all([
    querySubgroupMemberDetails(scheme),
    HomeApi.queryMembsersNotInSubgroupSchema(scheme),
  ]);
  // Half of it would show people as gone.
  if (!groups?.success) return groups;
  if (!others?.success) return others;
  return { success: true, data: [{ ...UNGROUPED, members: others.data }, ...groups.data] };
}
