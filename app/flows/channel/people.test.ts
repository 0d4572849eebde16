/*
 * Runs a teacher and a student side by side in one Jest process and checks that what the teacher
 * changes arrives in the student's store. The student signs in first, opens the course and starts
 * listening; only then does the teacher act. After each action the test waits on the student's
 * state, so it passes only if the change came through without a reload requested by the student.
 */
import { AuthActions, HomeActions, ImActions } from '#/actions';
import type { Course } from '#/domain/records';
import { dispatch, dispatchAsync } from '#/session/session';
import { startAs, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

/** The app on a second phone: with a store, a session and a storage of its own, at the same school. */
let teacher: { startAs: typeof startAs; dispatchAsync: typeof dispatchAsync };
// The isolated registry loads these modules a second time, which gives the teacher a separate
// store and session. They have to be required in here: a static import would return the student's
// instances.
jest.isolateModules(() => {
  teacher = { ...require('../../../test/app'), ...require('#/session/session') };
});

const STUDENT = '13800000011';
const group_id = 'math';
/**
 * A rejected push becomes false instead of an error, so waiting for the connection doesn't fail
 * the test.
 */
const connected = () =>
  school.push(STUDENT, { msgCode: 0, msgBody: {} }).then(
    () => true,
    () => false,
  );

test('what a teacher does in a course reaches a student at once', async () => {
  await startAs(STUDENT);
  await dispatchAsync(AuthActions.getUserInfo());
  dispatch(HomeActions.getTeamStudentList({ time_flag: 1 }));
  const course = await waitUntil(({ home }) => home.courseStuList.find(({ id }) => id === group_id));
  expect(course.course_status).toBe(1);
  dispatch(HomeActions.setCourse(course));
  await dispatchAsync(HomeActions.getGroupMembers({ group_id }));
  dispatch(ImActions.startListener());
  await waitUntil(connected);

  await teacher.startAs('13800000001');
  // `waitUntil` is the student's import, so this looks at the student's store although the teacher
  // acts.
  const reaches = (isSo: (course: Course) => boolean) =>
    waitUntil(({ home }) => home.courseStuList.some((held) => held.id === group_id && isSo(held)));
  await teacher.dispatchAsync(HomeActions.closeCourse({ group_id, course_id: 'class-1' }));
  await reaches(({ course_status }) => course_status === null);
  const endTime = '2030-01-30T16:00:00.000Z';
  await teacher.dispatchAsync(HomeActions.updateGroup({ group_id, updateInfo: { group_id, endTime } }));
  // Compared with the value held before the update, so the format in which the server returns the
  // date doesn't matter.
  await reaches(({ end_time }) => end_time !== course.end_time);
  await teacher.dispatchAsync(HomeActions.updateMemberRole({ group_id, member_id: '1004', role: '2' }));
  await reaches(({ role }) => role === 2);
  // The list and the open course hold the role separately, and both must follow.
  await waitUntil(({ home }) => home.course.role === 2);

  await teacher.dispatchAsync(HomeActions.deleteGroupMember({ group_id, member_id: '1005' }));
  await waitUntil(({ home }) => home.courseMembers.every(({ user_id }) => user_id !== '1005'));
  // Has to come last, since it ends the student's own membership.
  await teacher.dispatchAsync(HomeActions.deleteGroupMember({ group_id, member_id: '1004' }));
  await waitUntil(({ home }) => home.courseStuList.every(({ id }) => id !== group_id));
});
