import { HomeActions } from '#/actions';
import { dispatchAsync, readState } from '#/session/session';

/** The members of the open course. Its home loads them; where they are still missing they are asked for. Nothing when they can't be had. */
export async function peopleOf(group_id: string) {
  const known = () => readState(({ home }) => home.courseMembers);
  if (known().length || (await dispatchAsync(HomeActions.getGroupMembers({ group_id })))?.success) return known();
}
