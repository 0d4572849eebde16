/*
 * Signs in by phone number, answers applications to join the course 'math' or invites somebody
 * through actions, and checks what the user sees and what the server is left with. The helpers
 * read applications and members straight from HomeApi, so an expectation on status or membership
 * rests on an answer from the API and not on the store. The status follows the verdict by one:
 * verdict 1 (accept) becomes 2, verdict 2 (reject) becomes 3, and 0 is still open.
 */
import { HomeActions } from '#/actions';
import { EventCode } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { dispatch, dispatchAsync } from '#/session/session';
import { startAs, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

const group_id = 'math';
const STUDENT = '1008';
const TEACHER = '1009';

async function applications() {
  const answer = await HomeApi.getGroupApply({
    group_id,
    msg_codes: EventCode.application,
    page_index: 1,
    page_size: 20,
  });
  // A failed request counts as no applications, so statusOf then gives undefined instead of
  // throwing.
  return answer?.success ? answer.data.list : [];
}
const applicationOf = async (member_id: string) =>
  (await applications()).find(({ fromAccount }) => fromAccount === member_id);
const statusOf = async (member_id: string) => (await applicationOf(member_id))?.msgStatus?.[0]?.status;
async function isMember(id: string) {
  const members = await HomeApi.queryMembers({ group_id });
  return members?.success && members.data.some(({ user_id }) => user_id === id);
}

/** Gives how the application stands then. */
async function answer(member_id: string, verify: number) {
  const { msgId = '', msgBody } = (await applicationOf(member_id))?.body ?? {};
  const class_id = msgBody?.content?.class_id;
  const settled = await dispatchAsync(HomeActions.verify({ group_id, verify, member_id, message_id: msgId, class_id }));
  // The flow returns data only for a settled application; one that stays open comes out as
  // undefined.
  return settled?.success ? settled.data : undefined;
}

test('accepts one application and rejects another', async () => {
  await startAs('13800000001');
  expect(await answer(STUDENT, 1)).toBe(2);
  await waitForToast('已同意该申请');
  expect(await answer(TEACHER, 2)).toBe(3);
  await waitForToast('已拒绝该申请');
  expect([await isMember(STUDENT), await isMember(TEACHER)]).toEqual([true, false]);
});

test.each([
  ['agreeing when the class is gone', 1, 3003198, '课程班级不存在，请等待学生重新申请', 2],
  ['refusing when the class is gone', 2, 3003198, '已拒绝该申请', 3],
  ['refusing a member', 2, 50006, '该用户已是该课程的成员。', 2],
])('an application is settled by %s', async (_, verdict, code, text, status) => {
  await startAs('13800000001');
  await school.fail('group/verify', { body: { success: false, code, message: '' } });
  expect(await answer(STUDENT, verdict)).toBe(status);
  await waitForToast(text);
  // The flow dispatches updateMsgStatus without waiting for it, so the status is read once things
  // have come to rest.
  await waitForIdle();
  expect(await statusOf(STUDENT)).toBe(status);
});

test('leaves an application open when the answer to it fails', async () => {
  await startAs('13800000001');
  await school.fail('group/verify', { drop: true });
  // Without an answer the flow stops before updateMsgStatus, which is why the status below is
  // still 0.
  expect(await answer(STUDENT, 1)).toBeUndefined();
  await waitForToast('网络请求失败，请检查网络！');
  expect(await statusOf(STUDENT)).toBe(0);
});

test.each([
  ['all', 1, '同意全部申请成功，如果数据未及时同步，请稍后手动刷新'],
  ['those shown', 2, '拒绝当前列表申请成功，如果数据未及时同步，请稍后手动刷新'],
] as const)('answers %s at once', async (which, verify, text) => {
  await startAs('13800000001');
  // verifyBatch names its applications by message id, while verifyAll needs just the course.
  const apply_msg_ids = (await applications()).map(({ body }) => body.msgId);
  dispatch(
    which === 'all'
      ? HomeActions.verifyAll({ group_id, verify })
      : HomeActions.verifyBatch({ group_id, verify, apply_msg_ids }),
  );
  await waitForToast(text);
  expect([await statusOf(STUDENT), await statusOf(TEACHER)]).toEqual([verify + 1, verify + 1]);
  // Friend, clone and merge requests are left.
  await waitUntil(({ message }) => message.msgCountInfo.todo_msg_count === 3);
  expect(await isMember(STUDENT)).toBe(verify === 1);
});

test('invites a user once, and shows why a second time is refused', async () => {
  await startAs('13800000001');
  const invite = () => dispatch(HomeActions.inviteMember({ group_id, member_id: '1003', role: 4 }));
  invite();
  await waitForToast('邀请已发送');
  invite();
  // The flow toasts the message that the server sends with its refusal.
  await waitForToast('钱主任还没有答复上一次邀请，请耐心等待。');
});
