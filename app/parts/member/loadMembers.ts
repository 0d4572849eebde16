import { HomeActions } from '#/actions';
import { dispatchAsync } from '#/session/session';

/** Loads the members and classes of a course into the store. */
export async function loadMembers(course: { group_id: string }) {
  const [members, classes] = await Promise.all([
    dispatchAsync(HomeActions.getGroupMembers(course)),
    dispatchAsync(HomeActions.getClassList(course)),
  ]);
  return classes?.success ? members : classes;
}
