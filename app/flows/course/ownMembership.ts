import type { Course } from '#/domain/records';
import { isVisitor } from '#/domain/roles';
import { HomeApi } from '#/net/api';
import { inBackground } from '#/net/request';
import type { ApiResponse } from '#/net/response';

const NO_COURSE = 50005;
const NO_MEMBER = 50007;

/** Loads the course with the user's role in it, or the reason why they don't belong to it any more. */
export async function queryOwnMembership(group_id: string): Promise<ApiResponse<Course | 'deleted' | 'outside'>> {
  const answer = await inBackground(() => HomeApi.queryGroup({ group_id }));
  if (answer?.success) return isVisitor(answer.data.role) ? { success: true, data: 'outside' } : answer;
  if (answer?.code === NO_COURSE) return { success: true, data: 'deleted' };
  return answer?.code === NO_MEMBER ? { success: true, data: 'outside' } : answer;
}
