import { HomeActions } from '#/actions';
import type { Answer } from '#/net/answer';
import { dispatchAsync } from '#/session/session';

/** For lists that name resources of a course and tell where they lie: loads the course's resources along with them. */
export async function withResources<Data>(group_id: string, asked: Promise<Answer<Data>>): Promise<Answer<Data>> {
  const [tree, answer] = await Promise.all([dispatchAsync(HomeActions.getGroupResources({ group_id })), asked]);
  return tree?.success ? answer : tree;
}
