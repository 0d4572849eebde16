/*
 * Locks, renames and deletes the schemas of a course, opens their rosters and deletes their
 * groups. Most actions first check the lock, the role and the end of the course, then ask for
 * confirmation, and only then send a request through the store. The role and the course are read
 * from the store at each call, while the lock comes from the schema that the caller passes in.
 */
import { HomeActions } from '#/actions';
import type { Subgroup, SubgroupSchema } from '#/domain/records';
import { LOCKED, UNLOCKED } from '#/domain/subgroups';
import { judgeGroupIsEnd, toastIfPreviewOnly } from '#/feedback/courses';
import { confirm, confirmRemoval } from '#/feedback/dialog';
import { dispatchWithSpinner, toast_info } from '#/feedback/toast';
import { push } from '#/session/navigation';
import { dispatchAsync, readState } from '#/session/session';
import { userRoleSelector } from '#/state/selectors';

/** The actions on a schema and its groups. If one isn't allowed, a toast says why. */

const mayChange = () =>
  !toastIfPreviewOnly(readState(userRoleSelector)) && !judgeGroupIsEnd(readState(({ home }) => home.course));

/**
 * Returns whether the schema can be changed, and shows the refusal if not. Only LOCKED blocks, so
 * a schema without a lock value counts as unlocked.
 */
function checkUnlocked({ lock }: SubgroupSchema, refusal = '分组方案已锁定!') {
  if (lock === LOCKED) toast_info(refusal);
  return lock !== LOCKED;
}

/**
 * Leaves out checkUnlocked, since a locked schema could otherwise never be unlocked.
 */
export function switchLock({ id: schema_id, group_id, lock }: SubgroupSchema) {
  if (!mayChange()) return;
  const isLocked = lock === LOCKED;
  const question = isLocked
    ? '解锁后分组方案将恢复自由更改，是否立即解锁？'
    : '锁定分组方案后，将无法对分组方案进行更改。是否立即锁定？';
  // Fixed before the question is shown and taken from the same value, so the request does what the
  // user has agreed to.
  const setter = { lock: isLocked ? UNLOCKED : LOCKED };
  const send = () => dispatchWithSpinner(HomeActions.updateSubGroupSchema({ group_id, schema_id, setter }));
  confirm('提示：', question, send, '确认');
}

/**
 * The second check runs only if the first has passed, so at most one of them shows a message.
 */
export const mayRename = (schema: SubgroupSchema) => mayChange() && checkUnlocked(schema);
/**
 * Checks nothing itself; mayRename has to be asked before.
 */
export const renameSchema = (title: string, { id: schema_id, group_id }: SubgroupSchema) =>
  dispatchAsync(HomeActions.updateSubGroupSchema({ group_id, schema_id, setter: { title } }));

export function deleteSchema(schema: SubgroupSchema) {
  const { id: schema_id, group_id, title = '' } = schema;
  if (!checkUnlocked(schema) || !mayChange()) return;
  confirmRemoval('提示', `删除分组方案(${title})后不可恢复，确定要删除吗？`, () =>
    dispatchWithSpinner(HomeActions.deleteSubGroupSchema({ group_id, schema_id })),
  );
}

/**
 * Looks at the lock only, so the roster also opens after the end of the course.
 */
export function showMembers(schema: SubgroupSchema) {
  if (checkUnlocked(schema)) push('courseGroupMember', { item: schema, title: `[${schema.title}]分组名单` });
}

/**
 * Needs the schema as well as the group, because the lock belongs to the schema.
 */
export function deleteSubgroup(schema: SubgroupSchema, subgroup: Subgroup) {
  const { id, group_id, subgroup_schemas_id, group_name = '' } = subgroup;
  if (!checkUnlocked(schema, '分组方案已锁定，无法删除小组!') || !mayChange()) return;
  const question = `删除小组(${group_name})后，组内成员的学习数据与资源都将丢失且无法恢复，是否确定删除？`;
  confirmRemoval('提示', question, () =>
    dispatchWithSpinner(HomeActions.deleteSubgroup({ group_id, subgroup_schemas_id, id })),
  );
}
