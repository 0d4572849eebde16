import { HomeActions } from '#/actions';
import { visibleSchemas } from '#/domain/subgroups';
import { ask } from '#/session/session';

/** Brings the ways in which a course is divided into the store, with the groups of each. */
export async function loadSchemas(course: { group_id: string }) {
  const answer = await ask(HomeActions.querySubGroupSchemaList(course));
  if (!answer?.success) return answer;
  // Their groups load by now: this waits for them, too.
  return ask(HomeActions.querySubGroupList({ schemas_ids: visibleSchemas(answer.data).map(({ id }) => id) }));
}
