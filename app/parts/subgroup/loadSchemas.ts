import { HomeActions } from '#/actions';
import { visibleSchemas } from '#/domain/subgroups';
import { dispatchAsync } from '#/session/session';

/** Loads the schemas by which a course is divided into groups, and the groups of each, into the store. */
export async function loadSchemas(course: { group_id: string }) {
  const answer = await dispatchAsync(HomeActions.querySubGroupSchemaList(course));
  if (!answer?.success) return answer;
  // The groups are being loaded already; this waits for them.
  const groups = await Promise.all(
    visibleSchemas(answer.data).map(({ id }) => dispatchAsync(HomeActions.querySubGroupList({ schema_id: id }))),
  );
  return groups.every((group) => group?.success) ? answer : groups.find((group) => !group?.success);
}
