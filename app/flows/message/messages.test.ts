/*
 * Runs the message flows through the real actions and state against the test server `school`,
 * which can be told to fail a request and can list those it received. A test signs in with
 * `startAs`, dispatches actions, waits for a state or a notice, and then compares lists and
 * counters. The filter has to be set before a page is loaded, since it decides whether the answer
 * reaches the list. Totals arrive later than the lists, so they are waited for.
 */
import { MessageActions } from '#/actions';
import type { MessageKind } from '#/actions/message';
import { EventCode } from '#/domain/records';
import { dispatch, dispatchAsync, readState } from '#/session/session';
import { startAs, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

const TEACHER = '13800000001';
const STUDENT = '13800000011';
const UNREAD = 0;
/**
 * Null as a filter means messages of every status, unlike undefined, which means that no filter is
 * set.
 */
const ALL = null;

/**
 * Reads the state anew at each call. To compare with an earlier state, keep the result in a
 * constant first.
 */
const state = () => readState(({ message }) => message);
const todos = () => state().msgTodoNotices;
const total = () => state().msgCountInfo.msg_total_count;
const page = (fields: Parameters<typeof MessageActions.getMsgTodoNotices>[0]) =>
  dispatchAsync(MessageActions.getMsgTodoNotices(fields));
/**
 * Without an argument this takes the filter away, and the flow then treats unread messages as the
 * ones wanted.
 */
const wanted = (msg_status?: number | null) => dispatch(MessageActions.setMsgFilter({ msgType: 'todo', msg_status }));

test('messages that were read no longer count', async () => {
  await startAs('13800000012');
  dispatch(MessageActions.getMsgUnReadCount());
  // Seeing 1 first proves that the count was loaded; otherwise the wait for 0 could end on the
  // initial value.
  await waitUntil(() => total() === 1);
  dispatch(MessageActions.updateMsgStatus({ message_id: 'announcement-2', status: 1 }));
  await waitUntil(() => total() === 0);
});

test('a list grows by its pages, each row once; its head is renewed without losing the others', async () => {
  await startAs(TEACHER);
  const head = { msg_status: UNREAD, page_size: 2 };
  await page(head);
  expect(todos()).toHaveLength(2);
  // The cursor is the `vernierId` of the last row held, not its `id`.
  const next = { ...head, last_msg_id: todos()[1]?.vernierId };
  // The same page is requested twice at once. The 2 rows of the head and the 2 of this page make 4
  // different ids.
  await Promise.all([page(next), page(next)]);
  const four = todos();
  expect(new Set(four.map(({ id }) => id)).size).toBe(4);
  // The server sends just the 2 rows of the head again, and the 2 below them have to stay.
  await page(head);
  expect(todos()).toEqual(four);
});

test('a list that cannot be read does not show as empty', async () => {
  await startAs(STUDENT);
  await dispatchAsync(MessageActions.getMsgTaskNotices({ msg_status: UNREAD }));
  const shown = state().msgTaskNotices;
  // Without rows at this point, the check that they survive would prove nothing.
  expect(shown).not.toEqual([]);
  // The answer claims success, but its null row can't be formatted. It is given twice: once for
  // the reload and once for reading all, which loads the same pages first.
  await school.fail('im/task_notice', { body: { success: true, data: { list: [null], un_read_count: 2 } }, times: 2 });
  await dispatchAsync(MessageActions.getMsgTaskNotices({ msg_status: UNREAD }));
  // `toBe` asks for the very same array, so even an equal list that was set again would fail.
  expect(state().msgTaskNotices).toBe(shown);
  expect(await dispatchAsync(MessageActions.readAllMessagesByType({ msgType: 'task' }))).toBeUndefined();
});

test('an answer for another filter than that of the open list only updates the counter', async () => {
  await startAs(TEACHER);
  wanted(ALL);
  await page({ msg_status: ALL, page_size: 1 });
  const shown = todos();
  // Set to 0 so that the 5 expected below can only come from the new answer.
  dispatch(MessageActions.setMsgCount({ todo_msg_count: 0 }));
  await page({ msg_status: UNREAD });
  expect(todos()).toBe(shown);
  expect(state().msgCountInfo.todo_msg_count).toBe(5);
  // With the filter gone, the same request may fill the list: now all 5 unread to-dos appear.
  wanted();
  await page({ msg_status: UNREAD });
  expect(todos()).toHaveLength(5);
});

test('a deleted message leaves its list; counters that were not loaded stay at nothing', async () => {
  await startAs(TEACHER);
  await page({ msg_status: UNREAD });
  // Loading a page also starts a delayed count of the total. It has to arrive before the counters
  // are set by hand, or it could overwrite the 3.
  await waitUntil(total);
  const [first, ...others] = todos();
  // A to-do counter of 0 beside a listed to-do imitates a counter that was not loaded. The
  // deletion has to leave it at 0 and lower the total from 3 to 2.
  dispatch(MessageActions.setMsgCount({ todo_msg_count: 0, msg_total_count: 3 }));
  dispatch(MessageActions.deleteMsgNotice({ key: 'todo', id: first?.id ?? '', status: UNREAD }));
  await waitForToast('删除成功');
  expect(todos()).toEqual(others);
  expect(state().msgCountInfo).toMatchObject({ todo_msg_count: 0, msg_total_count: 2 });
});

test('clearing a kind empties its list, and reloads the total of the others', async () => {
  await startAs(STUDENT);
  dispatch(MessageActions.getMsgUnReadCount());
  const before = await waitUntil(total);
  await dispatchAsync(MessageActions.getMsgTaskNotices({ msg_status: UNREAD }));
  // Taken before clearing, because afterwards the counter is 0 and the expected drop of the total
  // could not be worked out.
  const { task_msg_count } = state().msgCountInfo;
  expect(task_msg_count).toBeGreaterThan(0);
  dispatch(MessageActions.clearMessagesByType({ msgType: 'task' }));
  await waitForToast('任务通知全部删除成功');
  expect(state()).toMatchObject({ msgTaskNotices: [], msgCountInfo: { task_msg_count: 0 } });
  // The new total comes from the server after the notice, so it can't be checked at once.
  await waitUntil(() => total() === before - task_msg_count);
});

describe('reading all messages of a kind', () => {
  const readAll = (msgType: MessageKind) => dispatchAsync(MessageActions.readAllMessagesByType({ msgType }));

  test('reaches those that were never loaded', async () => {
    await startAs(STUDENT);
    dispatch(MessageActions.getMsgUnReadCount());
    const before = await waitUntil(total);
    // No task list has been loaded so far, so the flow has to fetch the unread messages itself.
    await readAll('task');
    await waitForToast('任务通知全部已读设置成功');
    await waitUntil(() => total() < before);
    // Asks the server again: an empty answer shows that the messages are read there, and not just
    // in the local list.
    await dispatchAsync(MessageActions.getMsgTaskNotices({ msg_status: UNREAD }));
    expect(state()).toMatchObject({ msgTaskNotices: [], msgCountInfo: { task_msg_count: 0 } });
  });

  test('shows no success when the server refuses', async () => {
    await startAs(STUDENT);
    await school.fail('updateStatus', { body: { success: false, code: 1, message: '' } });
    expect(await readAll('task')).toMatchObject({ success: false });
    expect(readState(({ home }) => home.remindSetting.icon)).not.toBe('agree');
  });

  test('leaves to-dos alone: once read they can no longer be answered', async () => {
    await startAs(TEACHER);
    await readAll('todo');
    // The refusal has to happen before anything is sent, so the server must not have seen a status
    // change.
    expect(await school.requests('updateStatus')).toEqual([]);
  });
});

describe('an answer', () => {
  const AGREE = 1;
  const REFUSE = 2;
  type Answer = { verify: number; message_id: string; msg_status: number | null };
  // Each row gives the event code to find the request by, the server path to disturb, and the
  // action that answers it. The tests below run once per row.
  const kinds = [
    {
      what: 'to a clone',
      code: EventCode.cloneRequest,
      path: 'verifyCloneSite',
      send: (answer: Answer) => MessageActions.verifyCloneSite({ ...answer, applay_id: 'clone-1' }),
    },
    {
      what: 'to a friend',
      code: EventCode.friendRequest,
      path: 'friend/verify',
      send: (answer: Answer) => MessageActions.verifyFriend({ ...answer, friend_id: '1003' }),
    },
    {
      what: 'to a merger',
      code: EventCode.mergeRequest,
      path: 'mergeSiteVerify',
      send: (answer: Answer) =>
        MessageActions.mergeSiteVerify({ ...answer, siteId: 'site-open-2', mergeSiteId: 'site-data' }),
    },
  ];
  // Signs in, opens the to-do list with a filter, and returns the id of the request with this
  // code, or an empty string if there is none. It waits for the total, so that callers can compare
  // it before and after an answer.
  async function load(code: number, msg_status: number | null) {
    await startAs(TEACHER);
    wanted(msg_status);
    await page({ msg_status });
    await waitUntil(total);
    return todos().find(({ msgCode }) => msgCode === code)?.id ?? '';
  }

  test.each(kinds)(
    '$what updates the row in the list of all messages, and removes it from the unread ones',
    async ({ code, send }) => {
      const message_id = await load(code, ALL);
      const before = total();
      dispatch(send({ message_id, verify: REFUSE, msg_status: ALL }));
      await waitForToast('已拒绝该申请');
      // In the list of all messages the row stays, and refusing with `verify` 2 leaves it with
      // status 3.
      expect(todos().find(({ id }) => id === message_id)?.status).toBe(3);
      await waitUntil(() => total() === before - 1);

      // Makes the request unanswered again, so that the second half can accept what the first half
      // refused.
      await school.reset();
      expect(await load(code, UNREAD)).toBe(message_id);
      dispatch(send({ message_id, verify: AGREE, msg_status: UNREAD }));
      await waitForToast('已同意该申请');
      expect(todos().map(({ id }) => id)).not.toContain(message_id);
      // One of the 5 unread to-dos is gone, and the total falls by the same 1.
      expect(state().msgCountInfo).toMatchObject({ todo_msg_count: 4, msg_total_count: before - 1 });
      // Checked again once all is quiet: a late reload must not change the total, nor may the
      // answer be counted twice.
      await waitForIdle();
      expect(total()).toBe(before - 1);
    },
  );

  test.each(kinds)(
    '$what that is repeated after a lost answer shows how the request was answered',
    async ({ code, path, send }) => {
      const message_id = await load(code, ALL);
      const answer = send({ message_id, verify: AGREE, msg_status: ALL });
      // The server carries out the answer, but the reply gets lost, so the app can't know the
      // outcome.
      await school.fail(path, { unheard: true });
      expect(await dispatchAsync(answer)).toBeUndefined();
      // Sending the same action again finds the request already answered. The result is a failure,
      // and the notice tells which answer counted.
      expect(await dispatchAsync(answer)).toMatchObject({ success: false });
      await waitForToast('该待办已处理：已同意');
    },
  );

  test('that the server refuses changes nothing, and the user sees the reason', async () => {
    const message_id = await load(EventCode.mergeRequest, UNREAD);
    const before = state();
    // This body has no `success` field, and its `msg` is the text that the user has to see.
    await school.fail('mergeSiteVerify', { body: { code: 500, msg: '课程已被删除' } });
    dispatch(
      MessageActions.mergeSiteVerify({ message_id, verify: AGREE, msg_status: UNREAD, siteId: 'a', mergeSiteId: 'b' }),
    );
    await waitForToast('课程已被删除');
    // Compares the whole message state, so the row, the filter and the counters all have to be as
    // before.
    expect(state()).toEqual(before);
  });
});
