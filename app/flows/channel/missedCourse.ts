import { ImActions } from '#/actions';
import { mergeCourseUpdate } from '#/domain/courses';
import { type Course, type CourseEvent, EventCode } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { dispatch, readState } from '#/session/session';
import { changeCourse, currentCourse } from '../course/currentCourse';
import { queryOwnMembership } from '../course/ownMembership';

const NO_SCHEMA = 50028;

const dispatchEvent = (msgCode: number, msgBody: CourseEvent['msgBody']) =>
  dispatch(ImActions.textMessageReceive({ msgCode, msgBody }));
const me = () => ({ id: readState(({ auth }) => auth.user.id) });

/**
 * Loads the user's membership in the current course after events may have been missed, and dispatches those events for
 * what has changed. Returns the current course, or false if the user doesn't belong to it any more.
 */
export async function syncOwnMembership(group_id: string): Promise<Course | false | undefined> {
  const before = currentCourse(group_id);
  const answer = await queryOwnMembership(group_id);
  const known = currentCourse(group_id);
  if (!known) return false;
  // An event has changed the course meanwhile, so the answer may be stale.
  if (known !== before) return syncOwnMembership(group_id);
  const group = { id: group_id, name: known.name };
  if (!answer?.success) return undefined;
  const { data: now } = answer;
  if (now === 'deleted') {
    dispatchEvent(EventCode.courseDeleted, { group });
    return false;
  }
  if (now === 'outside') {
    dispatchEvent(EventCode.memberRemoved, { group, content: me() });
    return false;
  }
  const { role } = now;
  if (role !== known.role) dispatchEvent(EventCode.roleChanged, { group, content: { ...me(), new_role: role } });
  changeCourse(group_id, (course) => mergeCourseUpdate(now, course));
  return now;
}

/** The same for the open sub-group. */
export async function syncOwnSubgroup() {
  const {
    id,
    group_id,
    subgroup_schemas_id,
    group_name: name,
    user_exists,
  } = readState(({ home }) => home.currentSubGroup);
  if (!id || !group_id || !subgroup_schemas_id) return;
  const answer = await HomeApi.querySubgroupGroup({ subgroup_schemas_id });
  if (readState(({ home }) => home.currentSubGroup.id) !== id) return;
  const subgroup = { id, group_id, schemas_id: subgroup_schemas_id, name };
  if (answer?.success === false && answer.code === NO_SCHEMA) {
    const schema = readState(({ home }) => home.subgroupSchemaList).find((known) => known.id === subgroup_schemas_id);
    dispatchEvent(EventCode.schemaDeleted, { group: { id: group_id }, content: { schemas_name: schema?.title } });
  }
  if (!answer?.success) return;
  const found = answer.data.find((listed) => listed.id === id);
  if (!found) dispatchEvent(EventCode.subgroupDeleted, { subgroup });
  else if (user_exists && !found.user_exists) dispatchEvent(EventCode.subgroupLeft, { subgroup, content: me() });
}
