import type { SubgroupSchema } from '#/domain/records';
import { STUDENT } from '#/domain/roles';
import { LOCKED, nextSubgroup, reasonAgainstGroup } from '#/domain/subgroups';
import { judgeGroupIsEnd } from '#/feedback/courses';
import { needAnswer, toast_fail, toast_info } from '#/feedback/toast';
import { peopleOf } from '#/flows/course/people';
import { select } from '#/session/session';

/** The next group of a scheme that has `count` of them, or nothing: the user knows then why there can be none. */
export async function newSubgroup(schema: SubgroupSchema, count: number) {
  const { auth, home } = select((state) => state);
  if (judgeGroupIsEnd(home.course)) return;
  if (schema.lock === LOCKED) return toast_info('分组方案已锁定，无法添加小组!');
  const people = await needAnswer(peopleOf(schema.group_id));
  if (!people) return;
  const reason = reasonAgainstGroup(count, people.filter(({ role }) => role === STUDENT).length);
  if (reason) return toast_fail(reason);
  return nextSubgroup(schema, count, auth.user.id ?? '');
}
