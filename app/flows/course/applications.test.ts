import { HomeActions } from '#/actions';
import { HomeApi } from '#/net/api';
import { put, select } from '#/session/session';
import { quiet, startAs, toast, until } from '../../../test/app';
import { school } from '../../../test/school';
import { hold } from '../../../test/timers';

const group_id = 'math';
const STUDENT = '1008';
const TEACHER = '1009';

const loads = async () => (await school.requests('message/im/group/apply')).length;
const applicationOf = (member_id: string) =>
  select(({ home }) => home.courseApplyMembers).find(({ fromAccount }) => fromAccount === member_id);
const statusOf = (member_id: string) => applicationOf(member_id)?.msgStatus?.[0]?.status;
async function isMember(id: string) {
  const members = await HomeApi.queryMembers({ group_id });
  return members?.success && members.data.some(({ user_id }) => user_id === id);
}

async function openApplications() {
  await startAs('13800000001');
  put(HomeActions.getGroupApply({ group_id, page_index: 1, page_size: 20 }));
  await until(({ home }) => home.courseApplyMembers.length);
}
function answer(member_id: string, verify: number) {
  const { msgId = '', msgBody } = applicationOf(member_id)?.body ?? {};
  const class_id = msgBody?.content?.class_id;
  put(HomeActions.verify({ group_id, verify, member_id, message_id: msgId, class_id }));
}

test('answers two people in a row, and loads the list once for both', async () => {
  await openApplications();
  const waits = hold(500);
  answer(STUDENT, 1);
  await toast('已同意该申请');
  answer(TEACHER, 2);
  await toast('已拒绝该申请');
  await until(() => waits.length === 2);
  for (const end of waits) end();
  await until(() => statusOf(STUDENT) === 2 && statusOf(TEACHER) === 3);
  await quiet();
  expect(await loads()).toBe(2);
  expect([await isMember(STUDENT), await isMember(TEACHER)]).toEqual([true, false]);
});

test.each([
  ['agreeing when the class is gone', 1, 3003198, '课程班级不存在，请等待学生重新申请', 2],
  ['refusing when the class is gone', 2, 3003198, '已拒绝该申请', 3],
  ['refusing a member', 2, 50006, '该用户已是该课程的成员。', 2],
])('an application is settled by %s', async (_, verdict, code, text, status) => {
  await openApplications();
  await school.fail('group/verify', { body: { success: false, code, message: '' } });
  answer(STUDENT, verdict);
  await toast(text);
  await until(() => statusOf(STUDENT) === status);
});

test('leaves an application open when nothing came of the answer', async () => {
  await openApplications();
  await school.fail('group/verify', { drop: true });
  answer(STUDENT, 1);
  await toast('网络请求失败，请检查网络！');
  expect([statusOf(STUDENT), await loads()]).toEqual([0, 1]);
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
  await until(() => [STUDENT, TEACHER].every((id) => statusOf(id) === verify + 1));
  expect(await isMember(STUDENT)).toBe(verify === 1);
});

test('invites somebody once, and says why not again', async () => {
  await startAs('13800000001');
  const invite = () => put(HomeActions.inviteMember({ group_id, member_id: '1003', role: 4 }));
  invite();
  await toast('邀请已发送');
  invite();
  await toast('钱主任还没有答复上一次邀请，请耐心等待。');
});
