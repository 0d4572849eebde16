/*
 * Checks how the members of a course are loaded, changed, removed and promoted, through the real
 * flows and the test school. `openAs` signs somebody in, sets the user and the current course by
 * hand, and waits for the member list. The tests then dispatch an action, wait for its toast, and
 * compare the member list and the current course in the store.
 */
import { AuthActions, HomeActions } from '#/actions';
import type { Course, User } from '#/domain/records';
import { dispatch, dispatchAsync, readState } from '#/session/session';
import { startAs, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

const group_id = 'math';
const member = (id: string) => readState(({ home }) => home.courseMembers.find(({ user_id }) => user_id === id));

/** Opens the course as one of its people, with its members loaded. */
async function openAs(phone: string, id: string, role: number) {
  await startAs(phone);
  dispatch(AuthActions.setUser({ id } as User));
  // The role here is only what the store believes. The school decides by the account that signed
  // in.
  dispatch(HomeActions.setCourse({ id: group_id, role } as Course));
  dispatch(HomeActions.getGroupMembers({ group_id }));
  await waitUntil(({ home }) => home.courseMembers.length);
}

test('loads the limits of courses', async () => {
  await startAs('13800000001');
  dispatch(HomeActions.getCourseConfig());
  await waitUntil(({ home }) => home.courseConfig.group_member_number);
});

test('renames and mutes a member', async () => {
  await openAs('13800000002', '1002', 2);
  dispatch(HomeActions.updateGroupMember({ group_id, member_id: '1004', nickname: '小明' }));
  await waitForToast('修改成功');
  dispatch(HomeActions.updateGroupMember({ group_id, member_id: '1004', ban: 1 }));
  dispatch(HomeActions.getGroupMembers({ group_id }));
  await waitUntil(() => member('1004')?.nickname === '小明');
});

test('gives a student another role', async () => {
  await openAs('13800000001', '1001', 3);
  // The role is sent as a string, but the list has to hold the number 2. The nickname shows that
  // the rest of the member is still there.
  dispatch(HomeActions.updateMemberRole({ group_id, member_id: '1005', role: '2' }));
  await waitForToast('设置成功');
  expect(member('1005')).toMatchObject({ role: 2, nickname: '林小红' });
  // Somebody else's role was changed, so the user's own role in the course stays 3.
  expect(readState(({ home }) => home.course.role)).toBe(3);
});

test("follows the user's own new role, but not into another course", async () => {
  await openAs('13800000002', '1002', 2);
  const step = () =>
    dispatch(HomeActions.updateMemberRole({ group_id, member_id: '1002', role: '1', class_id: 'math-1' }));
  step();
  await waitForToast('设置成功');
  expect(readState(({ home }) => home.course.role)).toBe(1);
  expect(member('1002')?.role).toBe(1);

  // The user has moved on to another course, in which they have role 4. The answer about `math`
  // must change neither that course nor its member list, though the same user is in both.
  dispatch(HomeActions.setCourse({ id: 'data', role: 4 } as Course));
  dispatch(HomeActions.setGroupMembers({ method: 'get', data: [{ user_id: '1002', nickname: '', role: 4 }] }));
  // Waits for the whole flow, since checking earlier would pass before the answer had a chance to
  // do harm.
  await dispatchAsync(HomeActions.updateMemberRole({ group_id, member_id: '1002', role: '1', class_id: 'math-2' }));
  expect([readState(({ home }) => home.course.role), member('1002')?.role]).toEqual([4, 4]);
});

test.each([
  ['an assistant removes a teacher', '13800000002', '1002', '1001', '没有权限。'],
  ['a student removes another', '13800000011', '1004', '1005', '没有权限。'],
])('keeps the member when %s', async (_, phone, me, member_id, refusal) => {
  // The flow doesn't check roles itself: the request goes out, and the school refuses it.
  await openAs(phone, me, 1);
  dispatch(HomeActions.deleteGroupMember({ group_id, member_id }));
  await waitForToast(refusal);
  expect(member(member_id)).toBeTruthy();
});

test('removes a member once the server has accepted it', async () => {
  await openAs('13800000001', '1001', 3);
  // The first request gets lost on the way. The member must still be in the list then, and only
  // goes with the second, accepted one.
  await school.fail('group/delMember', { drop: true });
  dispatch(HomeActions.deleteGroupMember({ group_id, member_id: '1005' }));
  await waitForToast('网络请求失败，请检查网络！');
  expect(member('1005')).toBeTruthy();
  dispatch(HomeActions.deleteGroupMember({ group_id, member_id: '1005' }));
  await waitForToast('移除成功');
  expect(member('1005')).toBeUndefined();
});

test('hands a course over to one of its teachers', async () => {
  await openAs('13800000001', '1001', 3);
  // 1002 is still an assistant, role 2, so the school refuses. After the change to role 4 the same
  // request succeeds.
  dispatch(HomeActions.changeGroupCreator({ group_id, target_user_id: '1002' }));
  await waitForToast('目标角色不是教师。');

  dispatch(HomeActions.updateMemberRole({ group_id, member_id: '1002', role: '4' }));
  await waitForToast('设置成功');
  dispatch(HomeActions.changeGroupCreator({ group_id, target_user_id: '1002' }));
  await waitForToast('课程转让成功');
  // The two swap roles: the new owner gets 3, and the former one 4, which also shows in the
  // current course.
  expect([member('1002')?.role, member('1001')?.role]).toEqual([3, 4]);
  expect(readState(({ home }) => home.course)).toMatchObject({ role: 4, creator: '1002' });
  await waitUntil(({ home }) => home.teamCountNum?.t1);
});
