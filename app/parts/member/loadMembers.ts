import { HomeActions } from '#/actions';
import { ask } from '#/session/session';

/** The members of a course, and the classes whose names stand with them. The store holds both then. */
export async function loadMembers(course: { group_id: string }) {
  const [members, classes] = await Promise.all([
    ask(HomeActions.getGroupMembers(course)),
    ask(HomeActions.getClassList(course)),
  ]);
  return classes?.success ? members : classes;
}
