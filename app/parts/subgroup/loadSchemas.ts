import { HomeActions } from '#/actions';
import { visibleSchemas } from '#/domain/subgroups';
import { ask } from '#/session/session';

/** Brings the ways in which a course is divided into the store, with the groups of each. */
export async function loadSchemas(course: { group_id: string }) {
  const answer = await ask(HomeActions.querySubGroupSchemaList(course));
  if (!answer?.success) return answer;
  // Their groups load by now: this waits for them, too.
  const groups = await Promise.all(
    visibleSchemas(answer.data).map(({ id }) => ask(HomeActions.querySubGroupList({ schema_id: id }))),
  );
  return groups.every((found) => found?.success) ? answer : groups.find((found) => !found?.success);
}
