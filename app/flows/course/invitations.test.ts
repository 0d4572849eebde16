import { HomeActions, MessageActions } from '#/actions';
import type { MessageItem } from '#/domain/records';
import { dispatch, readState } from '#/session/session';
import { startAs, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';
import { holdTimeouts } from '../../../test/timers';
import { BURST_MS } from '../debounce';

const UNREAD = 0;

// Joining a course sends an event, after which the messages would reload, perhaps in the next test.
beforeEach(() => void holdTimeouts(BURST_MS + 50));

/** Somebody who is invited into the mathematics course, and looks at the message that says so. */
async function invite() {
  await startAs('13800000001');
  dispatch(HomeActions.inviteMember({ group_id: 'math', member_id: '1008', role: 1 }));
  await waitUntil(async () => (await school.requests('group/invite')).length);
  await startAs('13800000041');
  // The school itself knows no such message.
  await school.fail('message/im/todo', { drop: true, times: 9 });
  dispatch(MessageActions.setMsgTodoNotices([{ id: 'invitation', status: 0 } as MessageItem]));
}
const answer = (verify: number, msg_status?: number) =>
  dispatch(
    HomeActions.verifyInvite({
      group_id: 'math',
      verify,
      nickname: '赵同学',
      class_id: 'math-1',
      role: 1,
      message_id: 'invitation',
      isMsgCenter: true,
      msg_status,
    }),
  );
const messages = () => readState(({ message }) => message);

test.each([
  [1, '已同意该邀请', 2],
  [2, '已拒绝该申请', 3],
])('answer %s shows on the invitation', async (verify, text, status) => {
  await invite();
  answer(verify);
  await waitForToast(text);
  expect(messages().msgTodoNotices).toMatchObject([{ id: 'invitation', status }]);
});

test('an answered invitation leaves the unread messages, whose number never falls below 0', async () => {
  await invite();
  dispatch(MessageActions.setMsgCount({ todo_msg_count: 0, msg_total_count: 3 }));
  answer(1, UNREAD);
  await waitForToast('已同意该邀请');
  expect(messages()).toMatchObject({ msgTodoNotices: [], msgCountInfo: { todo_msg_count: 0, msg_total_count: 2 } });
});
