import { HomeActions } from '#/actions';
import type { Answer } from '#/net/answer';
import { dispatchAsync } from '#/session/session';

/**
 * For lists that show where a course's resources are: waits for the course's resources together with the list's own
 * request.
 */
export async function withResources<Data>(group_id: string, request: Promise<Answer<Data>>): Promise<Answer<Data>> {
  const [tree, answer] = await Promise.all([dispatchAsync(HomeActions.getGroupResources({ group_id })), request]);
  return tree?.success ? answer : tree;
}
