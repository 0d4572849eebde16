import { HomeActions } from '#/actions';
import { visibleSchemas } from '#/domain/subgroups';
import { dispatchAsync } from '#/session/session';

/** Brings the ways in which a course is divided into the store, with the groups of each. */
export async function loadSchemas(course: { group_id: string }) {
  const answer = await dispatchAsync(HomeActions.querySubGroupSchemaList(course));
  if (!answer?.success) return answer;
  // Their groups load by now: this waits for them, too.
  const groups = await Promise.all(
    visibleSchemas(answer.data).map(({ id }) => dispatchAsync(HomeActions.querySubGroupList({ schema_id: id }))),
  );
  return groups.every((found) => found?.success) ? answer : groups.find((found) => !found?.success);
}
