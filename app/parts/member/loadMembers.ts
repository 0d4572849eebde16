import { HomeActions } from '#/actions';
import { dispatchAsync } from '#/session/session';

/** The members of a course, and the classes whose names stand with them. The store holds both then. */
export async function loadMembers(course: { group_id: string }) {
  const [members, classes] = await Promise.all([
    dispatchAsync(HomeActions.getGroupMembers(course)),
    dispatchAsync(HomeActions.getClassList(course)),
  ]);
  return classes?.success ? members : classes;
}
