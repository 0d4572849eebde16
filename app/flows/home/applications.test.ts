/*
 * Plays the member of a course who decides on applications to join it, one by one, all together,
 * or with a server that refuses or doesn't answer. After a verdict the tests look at the toast,
 * the status of the application's message, the list of members and the number of times the list
 * was loaded. The status of an open application is 0, an accepted one has 2 and a refused one 3.
 */
import { HomeActions, MessageActions } from '#/actions';
import { HomeApi } from '#/net/api';
import { put, select } from '#/session/session';
import { startAs, toast, until } from '../../../test/app';
import { school } from '../../../test/school';

const group_id = 'math';
const STUDENT = '1008';
const TEACHER = '1009';

/**
 * Opening the list is the first load, so a count of 2 means that it was reloaded once.
 */
const loads = async () => (await school.requests('message/im/group/apply')).length;
const statuses = () => select(({ home }) => home.courseApplyMembers).map(({ msgStatus }) => msgStatus?.[0]?.status);
async function isMember(id: string) {
  const members = await HomeApi.queryMembers({ group_id });
  // Gives undefined, not false, if the query fails, so a failed query can't pass for "not a
  // member" in a strict comparison.
  return members?.success && members.data.some(({ user_id }) => user_id === id);
}

/** Opens the list of applications. `verify` gives a verdict on one; `marked` tells what its message shows then. */
async function openApplications() {
  const store = await startAs('13800000001');
  // The spy still passes actions on to the store; it has to be in place before a verdict is given,
  // as `marked` searches its calls.
  const dispatch = jest.spyOn(store, 'dispatch');
  put(HomeActions.getGroupApply({ group_id, page_index: 1, page_size: 20 }));
  // An empty list yields 0, which keeps the wait going. The list returned is a snapshot, so
  // message ids can still be looked up after a reload.
  const applications = await until(({ home }) => home.courseApplyMembers.length && home.courseApplyMembers);
  const message = (member_id: string) =>
    applications.find(({ fromAccount }) => fromAccount === member_id)?.body.msgId ?? '';
  return {
    verify: (member_id: string, verify: 1 | 2) =>
      put(HomeActions.verify({ group_id, verify, member_id, message_id: message(member_id) })),
    marked: (member_id: string, status: number) =>
      expect(dispatch).toHaveBeenCalledWith(MessageActions.updateMsgStatus({ message_id: message(member_id), status })),
  };
}

test('answers two people in a row, and loads the list once for both', async () => {
  const { verify, marked } = await openApplications();
  verify(STUDENT, 1);
  await toast('已同意该申请');
  verify(TEACHER, 2);
  await toast('已拒绝该申请');
  marked(STUDENT, 2);
  marked(TEACHER, 3);
  // Status 0 is falsy, so this waits until both applications have been settled in the reloaded
  // list.
  await until(() => statuses().every(Boolean));
  expect(await loads()).toBe(2);
  expect([await isMember(STUDENT), await isMember(TEACHER)]).toEqual([true, false]);
});

// The columns are the verdict, the server's error code, the toast and the resulting status. The
// status follows the outcome: refusing somebody who is already a member ends with 2, not with 3.
test.each([
  ['agreeing when the class is gone', 1, 3003198, '课程班级不存在，请等待学生重新申请', 2],
  ['refusing when the class is gone', 2, 3003198, '已拒绝该申请', 3],
  ['refusing a member', 2, 50006, '该用户已是该课程的成员。', 2],
] as const)('settles an application by %s', async (_, verdict, code, text, status) => {
  const { verify, marked } = await openApplications();
  await school.fail('group/verify', { body: { success: false, code, message: '' } });
  verify(STUDENT, verdict);
  await toast(text);
  marked(STUDENT, status);
  await until(async () => (await loads()) === 2);
});

test('leaves an application open when nothing came of the answer', async () => {
  const { verify } = await openApplications();
  await school.fail('group/verify', { drop: true });
  verify(STUDENT, 1);
  await toast('网络请求失败，请检查网络！');
  // Without an answer nobody knows the outcome, so both applications have to stay at 0 and can be
  // answered again.
  expect(statuses()).toEqual([0, 0]);
});

test.each([
  ['all', 1, '同意全部申请成功，如果数据未及时同步，请稍后手动刷新'],
  ['those shown', 2, '拒绝当前列表申请成功，如果数据未及时同步，请稍后手动刷新'],
] as const)('answers %s at once', async (which, verify, text) => {
  await openApplications();
  const apply_msg_ids = select(({ home }) => home.courseApplyMembers).map(({ body }) => body.msgId);
  put(
    which === 'all'
      ? HomeActions.verifyAll({ group_id, verify })
      : HomeActions.verifyBatch({ group_id, verify, apply_msg_ids }),
  );
  await toast(text);
  // The verdict is 1 or 2 and the status one higher: agreeing gives 2, refusing 3.
  await until(() => statuses().every((status) => status === verify + 1));
  expect(await isMember(STUDENT)).toBe(verify === 1);
});

test('invites somebody once, and says why not again', async () => {
  await startAs('13800000001');
  const invite = () => put(HomeActions.inviteMember({ group_id, member_id: '1003', role: 4 }));
  invite();
  // Waiting for this toast makes sure that the first invitation is already pending when the second
  // is sent.
  await toast('邀请已发送');
  invite();
  await toast('钱主任还没有答复上一次邀请，请耐心等待。');
});
