/*
 * Tests the channels of the message centre through the running app: answering invitations and
 * applications, reading, clearing and deleting messages, and opening the course or task behind
 * one. `openChannel` signs a user in, goes to a channel and returns the helpers for pressing and
 * filtering. The tests then compare the screen with the counts and lists in the store and with the
 * requests that reached the school. What happens elsewhere is played by direct calls of `HomeApi`,
 * changed records at the school or dispatched actions.
 */
import { HomeActions, ImActions, MessageActions } from '#/actions';
import { EventCode, type MessageItem } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { getRouter, push } from '#/session/navigation';
import { dispatch, dispatchAsync, readState } from '#/session/session';
import { openApp, openScreenNames, startAs, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

const TEACHER = '13800000001';
const STUDENT = '13800000011';

/** Opens a channel of the message centre. */
async function openChannel(phone: string, channel: string) {
  await startAs(phone);
  const { screen, user } = await openApp();
  await user.press(await screen.findByRole('tab', { name: /^消息/ }));
  await user.press(await screen.findByRole('button', { name: channel }));
  await screen.findByRole('button', { name: '更多' });
  // Several messages can have buttons of the same name, so `nth` picks one, counted from 0. It
  // waits for the first match only, not for the nth.
  const press = async (name: string | RegExp, nth = 0) => {
    const found = await screen.findAllByRole('button', { name });
    await user.press(found.at(nth) as (typeof found)[number]);
  };
  // The filter is in the options behind 更多, which have to be closed again to reach the list. Its
  // label differs: 仅看未处理 for things to do, 仅看未读 for notices.
  const onlyUnread = async (name: string) => {
    await press('更多');
    await user.press(await screen.findByRole('checkbox', { name }));
    await press('关闭');
  };
  return { screen, user, press, onlyUnread };
}
const counts = () => readState(({ message }) => message.msgCountInfo);

test('a student accepts an invitation and chooses a class; the message stays and shows 已同意', async () => {
  const { screen, user, press } = await openChannel(STUDENT, '待办事项');
  await screen.findByText(/王老师 邀请您参加课程/);
  const before = counts().todo_msg_count;
  // The second 同意 in the list belongs to this invitation.
  await press('同意', 1);
  await screen.findByText('选择班级');
  screen.getByText('陈小明');
  await press('确定');
  await waitForToast('请选择班级');
  await user.press(screen.getByRole('radio', { name: '二班' }));
  // The delay keeps the first answer on its way while 确定 is pressed again. The check of the
  // requests below expects a single one.
  await school.delay('group/verifyInvite', 200);
  await press('确定');
  await user.press(screen.getByText('确定'));
  await waitForToast('已同意该邀请');
  await screen.findByText('已同意');
  expect(screen.queryByText('选择班级')).toBeNull();
  await waitUntil(() => counts().todo_msg_count === before - 1);
  const sent = await school.requests('group/verifyInvite');
  expect(sent.map(({ body }) => body)).toEqual([
    { group_id: 'algebra', verify: 1, nickname: '陈小明', class_id: 'algebra-2', role: 1 },
  ]);
});

test('refusing an invitation shows 已拒绝 even if the response is lost', async () => {
  const { screen, press } = await openChannel(STUDENT, '待办事项');
  await screen.findByText(/王老师 邀请您参加课程/);
  // The school gets the refusal, but the app never hears back. The message still has to show what
  // the school has recorded.
  await school.fail('group/verifyInvite', { unheard: true });
  await press('拒绝', 1);
  await screen.findByText('已拒绝');
});

test('answering an invitation that was answered in another window shows the earlier answer', async () => {
  const { screen, press } = await openChannel(STUDENT, '待办事项');
  await screen.findByText(/王老师 邀请您参加课程/);
  // The open list isn't told about this answer, so it still offers 拒绝. The refusal must not
  // replace the earlier consent.
  await HomeApi.verifyInvite({ group_id: 'algebra', verify: 1, nickname: '陈小明', class_id: 'algebra-2', role: 1 });
  await press('拒绝', 1);
  await waitForToast('该待办已处理：已同意');
  await screen.findByText('已同意');
});

test('refusing needs no class; the message closes and disappears from the list of unanswered ones', async () => {
  const { screen, press, onlyUnread } = await openChannel(STUDENT, '待办事项');
  await onlyUnread('仅看未处理');
  await screen.findByText(/王老师 邀请您参加课程/);
  const before = counts().todo_msg_count;
  // Opens the message itself, so the next press hits the button on its page and not one in the
  // list.
  await press(/^线性代数/);
  await press('拒绝');
  await waitForToast('已拒绝该申请');
  await waitUntil(() => openScreenNames() === 'root,msgContent');
  expect(screen.queryByText(/王老师 邀请您参加课程/)).toBeNull();
  await waitUntil(() => counts().todo_msg_count === before - 1);
  // With the filter on, an answered message leaves the list instead of staying there with its new
  // status.
  expect(screen.queryByText('已拒绝')).toBeNull();
});

test('the page of an application that was answered in its course has no button any more', async () => {
  const { screen, press, onlyUnread } = await openChannel(TEACHER, '待办事项');
  await onlyUnread('仅看未处理');
  await press(/赵同学 申请加入课程/);
  await waitUntil(() => openScreenNames() === 'root,msgContent,msgDetail');
  await screen.findByText('去课程中处理');
  const isApplication = ({ content }: MessageItem) => content?.startsWith('赵同学 申请加入课程');
  const id = readState(({ message }) => message.msgTodoNotices.find(isApplication)?.id) ?? '';
  // Changes the status in the store while the page is open, as an answer given in the course
  // would.
  dispatch(MessageActions.updateMsgStatus({ message_id: id, status: 2 }));
  await waitUntil(({ message }) => !message.msgTodoNotices.some(isApplication));
  await waitForIdle();
  expect(screen.queryByText('去课程中处理')).toBeNull();
});

test('while an answer is being sent, another screen can not send a second one', async () => {
  const { screen, press } = await openChannel(TEACHER, '待办事项');
  await screen.findByText('课程合并申请');
  await school.delay('site/mergeSiteVerify', 300);
  await press(/^课程合并申请/);
  await press('同意');
  // This deletes the user's own course, so it needs a confirmation.
  await screen.findByText(/《数据结构》.*您的课程将会被删除\s+提示/);
  // Nothing may be sent before the user has confirmed the loss of the course.
  expect(await school.requests('site/mergeSiteVerify')).toEqual([]);
  // The first press confirms and sends the answer. Within its delay of 300 ms the user goes back
  // and tries to refuse the same application in the list.
  const answerAgain = async () => {
    await press('同意');
    await press('返回');
    await press('拒绝', 1);
  };
  // On a busy machine the toast may disappear before these presses have ended.
  await Promise.all([waitForToast('已同意该申请'), answerAgain()]);
  await screen.findByText('已同意');
  expect(await school.requests('site/mergeSiteVerify')).toHaveLength(1);
});

test('an answer from another device shows in the list of all messages', async () => {
  const { screen } = await openChannel(STUDENT, '待办事项');
  await screen.findByText('林小红的好友申请');
  expect(screen.queryByText('已同意')).toBeNull();
  const [message] = readState(({ message }) => message.msgTodoNotices);
  await school.change('events', message?.vernierId ?? '', { msgStatus: [{ status: 2 }] });
  // The body is empty, so the new status can't come from this message; it only prompts the app to
  // load the list again.
  dispatch(ImActions.textMessageReceive({ msgCode: EventCode.invitation, msgBody: {} }));
  await screen.findByText('已同意');
});

test('opening a message marks it as read, even if it closes before the response', async () => {
  const { screen, press, onlyUnread } = await openChannel(STUDENT, '任务通知');
  await onlyUnread('仅看未读');
  await screen.findByText(/第一次作业/);
  // The page is closed before this response arrives, and the message must count as read all the
  // same.
  await school.delay('message/im/updateStatus', 200);
  await press(/第一次作业/);
  await screen.findByText('前往任务');
  await press('返回');
  await waitUntil(() => counts().task_msg_count === 1);
  await waitUntil(({ message }) => message.msgTaskNotices.length === 1);
  expect(screen.queryByText(/第一次作业/)).toBeNull();
});

test('an announcement that is changed while it is open shows its new text', async () => {
  const { screen, press } = await openChannel(STUDENT, '课程公告');
  await press(/第一次作业已经发布/);
  await waitUntil(() => getRouter().name === 'msgDetail');
  // `vernierId` finds the record at the school, while `id` names the announcement. Below, the
  // record gets a new id of its own but keeps that of the announcement, by which the open page can
  // recognise it.
  const [{ id, vernierId }] = readState(({ message }) => message.msgCourseNotices) as [MessageItem];
  const msgBody = { operator: {}, group: { id: 'math' }, content: { id, data: '第一次作业延期。' } };
  // It comes as a new message about the same announcement.
  await school.change('events', vernierId, { id: '200000', body: { msgCode: EventCode.announcement, msgBody } });
  dispatch(ImActions.textMessageReceive({ msgCode: EventCode.announcement, msgBody: {} }));
  await screen.findByText('第一次作业延期。');
});

test('all messages of a kind can be marked as read, and stay in the list', async () => {
  const { screen, user, press } = await openChannel(STUDENT, '任务通知');
  await screen.findAllByLabelText('未读');
  const shown = readState(({ message }) => message.msgTaskNotices.length);
  await press('更多');
  await user.press(screen.getByText('全部已读'));
  await press('确定');
  await waitForToast('任务通知全部已读设置成功');
  await waitUntil(() => counts().task_msg_count === 0);
  expect(screen.queryAllByLabelText('未读')).toEqual([]);
  // No filter is on here, so read messages stay and the length must not change.
  expect(readState(({ message }) => message.msgTaskNotices)).toHaveLength(shown);
});

test('clearing all messages needs a confirmation; in an empty list it says that there are none', async () => {
  const { screen, user, press } = await openChannel(STUDENT, '系统消息');
  await screen.findByText('申请加入学校成功');
  await press('更多');
  await user.press(screen.getByText('全部清除'));
  await screen.findByText('警告');
  await press('确定');
  await waitForToast('系统消息全部删除成功');
  await screen.findByText('暂无系统消息');
  await press('更多');
  await user.press(screen.getByText('全部清除'));
  // With nothing to clear there is no confirmation, and the options stay open behind the toast.
  await waitForToast('暂无系统消息');
  screen.getByText('列表选项');
});

test('a message opens its course or the task list, or says that the course is gone', async () => {
  const { screen, user, press } = await openChannel(STUDENT, '待办事项');
  await user.press(await screen.findByRole('link', { name: '戏剧鉴赏' }));
  await waitForToast('课程不存在。');
  // The toast is all that happens: no screen may open for a course that no longer exists.
  expect(openScreenNames()).toBe('root,msgContent');

  push('msgContent', { noticeType: 'task' });
  await press(/第一次作业/);
  await press('前往任务');
  await waitUntil(() => getRouter().name === 'courseTask');
  // The task list gets more of the course than its id: `end_time` has to be there as well.
  expect(getRouter().params).toMatchObject({ fromMessage: true, item: { id: 'math', end_time: expect.any(String) } });
});

test("a message opens the course with the user's current role, though the course list is stale", async () => {
  const { screen, user } = await openChannel(STUDENT, '任务通知');
  // Loads the course list first, so the store holds the old role when the school changes it. The
  // link must not rely on that list.
  await dispatchAsync(HomeActions.getTeamStudentList({ time_flag: 1 }));
  await school.change('members', 'math-1', { role: 2 });
  await user.press((await screen.findAllByRole('link', { name: '高等数学' }))[0] as never);
  await waitUntil(({ home }) => home.course.role === 2);
});

test('a user who has left the course opens it as a visitor, also from a task message', async () => {
  const { press } = await openChannel(STUDENT, '任务通知');
  // The app isn't told that the user has left, so it finds out only when the task is opened. It
  // then shows the page for visitors instead of the tasks.
  await HomeApi.quitGroup({ group_id: 'math' });
  await press(/第一次作业/);
  await press('前往任务');
  await waitUntil(() => openScreenNames() === 'root,msgContent,msgDetail,courseVisitDetail');
});

test('a message that is being deleted can not be deleted again', async () => {
  const { screen, press } = await openChannel(STUDENT, '任务通知');
  await press('删除');
  // Set after the dialog has opened and before it is confirmed, so the second press of 删除 falls
  // into the running deletion and must not ask again.
  await school.delay('message/im/user', 300);
  await press('确定');
  await press('删除');
  expect(screen.queryByText('是否删除此消息?')).toBeNull();
  await waitForToast('删除成功');
});

test('unread counts that fail to load show an error and can be retried', async () => {
  await startAs(STUDENT);
  const { screen, user } = await openApp();
  // Enough failures to outlast repeated attempts. `school.reset` lifts those that are left, so the
  // reload by hand succeeds.
  await school.fail('message/im/system', { drop: true, times: 9 });
  await user.press(await screen.findByRole('tab', { name: /^消息/ }));
  await screen.findByText('未读消息加载失败');
  await school.reset();
  await user.press(screen.getByRole('button', { name: '重新加载' }));
  await waitUntil(() => screen.queryByText('未读消息加载失败') === null);
});
