import { HomeActions } from '#/actions';
import type { ApiResponse } from '#/net/response';
import { dispatchAsync } from '#/session/session';

/**
 * For lists that show where a course's resources are: waits for the course's resources together with the list's own
 * request.
 */
export async function withResources<Data>(
  group_id: string,
  request: Promise<ApiResponse<Data>>,
): Promise<ApiResponse<Data>> {
  const [tree, answer] = await Promise.all([dispatchAsync(HomeActions.getGroupResources({ group_id })), request]);
  return tree?.success ? answer : tree;
}
