import { HomeActions } from '#/actions';
import { dispatchAsync, readState } from '#/session/session';

/** The members of the current course, loaded if they are not in the store yet. Returns undefined without an answer. */
export async function getOrLoadMembers(group_id: string) {
  const members = () => readState(({ home }) => home.courseMembers);
  if (members().length || (await dispatchAsync(HomeActions.getGroupMembers({ group_id })))?.success) return members();
}
