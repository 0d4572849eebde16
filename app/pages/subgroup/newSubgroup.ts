import { HomeActions } from '#/actions';
import type { SubgroupSchema } from '#/domain/records';
import { STUDENT } from '#/domain/roles';
import { LOCKED, newGroupProblem, nextSubgroup } from '#/domain/subgroups';
import { judgeGroupIsEnd } from '#/feedback/courses';
import { toast_fail, toast_info } from '#/feedback/toast';
import { getOrLoadMembers } from '#/flows/course/people';
import { dispatchAsync, readState } from '#/session/session';

/**
 * Prepares the next group of a schema. Returns undefined if there can be none, after a toast with the reason. Loads the
 * groups first, since others add some, too, and no event reports that.
 */
export async function newSubgroup(schema: SubgroupSchema) {
  const { auth, home } = readState((state) => state);
  if (judgeGroupIsEnd(home.course)) return;
  if (schema.lock === LOCKED) return toast_info('分组方案已锁定，无法添加小组!');
  const [people, groups] = await Promise.all([
    getOrLoadMembers(schema.group_id),
    dispatchAsync(HomeActions.querySubGroupList({ schema_id: schema.id })),
  ]);
  if (!people || !groups?.success) return;
  const reason = newGroupProblem(groups.data.length, people.filter(({ role }) => role === STUDENT).length);
  if (reason) return toast_fail(reason);
  return nextSubgroup(schema, groups.data, auth.user.id ?? '');
}
