/*
 * Lets a student compete for tasks that a teacher has opened, and checks the panel against the
 * test school. begin opens the rush with the teacher's own request, enters the class as the
 * student and returns the content that a begun event needs. From there the panel opens either by
 * an event or by what the class asks for on entering, and its polls bring the state of the tasks.
 */
import { ImActions } from '#/actions';
import { type Course, EventCode, type EventContent } from '#/domain/records';
import { toast_cancel } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { getRouter, pop, push } from '#/session/navigation';
import { dispatch, readState } from '#/session/session';
import { openAppInCourse, startAs, waitForHeading, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

const math = { id: 'math', name: '高等数学', role: 1 } as Course;
const ids = { group_id: 'math', course_id: 'class-1' };
const receiveEvent = (msgCode: number, content: EventContent) =>
  dispatch(ImActions.textMessageReceive({ msgCode, msgBody: { content: { course_id: 'class-1', ...content } } }));

/** A teacher has started a rush for two tasks, of which each student may take one; a student is in the class. */
async function begin(activity_time = 0) {
  // The rush has to be opened under the teacher's sign-in; openAppInCourse then switches to the
  // student.
  await startAs('13800000001');
  const limits = { activity_time, theme_selected_number: 1, user_theme_number: 1 };
  const themes = [
    { sequence: '1', theme_content: '证明' },
    { sequence: '2', theme_content: '举例' },
  ];
  const answer = await HomeApi.openRushThemeActivity({ ...ids, ...limits, themes });
  const rush_activity_id = answer?.success ? answer.data?.rush_theme_activity.id : undefined;
  const { screen, user } = await openAppInCourse('13800000011', math);
  push('courseStudentClass', { item: math, role: 1 });
  await waitForHeading('课堂测验');
  await waitForIdle();
  return { screen, user, task: { rush_activity_id, ...limits } };
}

test('a student gets only the task that they tapped last, at most the allowed number, and can give it back', async () => {
  const { screen, user, task } = await begin();
  receiveEvent(EventCode.rushTaskBegun, task);
  const [one, other] = await screen.findAllByRole('button', { name: '我要抢' });
  if (!one || !other) throw new Error('Two tasks were begun');
  await user.press(one);
  // The second tap comes within the debounce and replaces the first, so a single request is sent.
  await user.press(other);
  await screen.findByText('恭喜您！抢到1个任务');
  expect(await school.requests('studentRushAnswer')).toHaveLength(1);
  // Each task has one place, so taking it also fills it.
  await screen.findByText('已抢完：');

  // Only the other task still has this button. The student already holds 1 of 1 allowed tasks, so
  // the tap is refused.
  await user.press(screen.getByRole('button', { name: '我要抢' }));
  await waitForToast('用户抢答主题数已达上限，不允许再次抢答主题');
  await user.press(screen.getByRole('button', { name: '已抢到' }));
  // The question names the second task, which proves that the last tap won.
  await screen.findByText('是否取消抢举例任务');
  await user.press(screen.getByText('确定'));
  await waitForToast('取消成功，请继续抢');
  await screen.findByText('抢任务活动进行中...');

  receiveEvent(EventCode.rushTaskStopped, {});
  await screen.findByText('时间已到，抢任务活动自动结束');
  // The same activity is announced again after its end and must stay closed.
  receiveEvent(EventCode.rushTaskBegun, task);
  await waitForIdle();
  expect(screen.queryByText('我要抢')).toBeNull();
});

test('a student who joins late sees the running rush, and once closed it does not reopen', async () => {
  const { screen, user } = await begin();
  // No event was sent here, so the panel can only have opened from a request.
  await screen.findAllByRole('button', { name: '我要抢' });
  await user.press(screen.getAllByTestId('outside').at(-1) as never);
  await waitUntil(() => !screen.queryByText('我要抢'));
  // Covering the class and coming back makes it ask again for opened rushes. The second request
  // shows that the school still reports this one, and that the panel stays closed all the same.
  push('courseStudentRaiseHand', { item: { id: 'class-1', group_id: 'math' } });
  await waitUntil(() => getRouter().name === 'courseStudentRaiseHand');
  pop();
  await waitForIdle();
  expect(await school.requests('theme/opened/list')).toHaveLength(2);
  expect(screen.queryByText('我要抢')).toBeNull();
});

test('the message of a refused poll is shown only once', async () => {
  // Enough refusals for every poll during the test to fail.
  await school.fail('rush_answer/themes', { body: { success: false, code: 1, message: 'no' }, times: 100 });
  await begin();
  await waitForToast('no');
  // Hides the first message, so that one seen after the next poll could only be a repetition.
  toast_cancel();
  const { length } = await school.requests('rush_answer/themes');
  await waitUntil(async () => (await school.requests('rush_answer/themes')).length > length);
  await waitForIdle();
  expect(readState(({ home }) => home.remindSetting.visible)).toBe(false);
});

test('a restarted rush has only its remaining time', async () => {
  const { screen, task } = await begin(1);
  // This phone has missed that the previous rush was closed.
  receiveEvent(EventCode.rushTaskBegun, { rush_activity_id: 'before' });
  await waitForIdle();
  // The restart event carries just the id, so the limit has to come with the tasks. Until this
  // delayed answer the panel has nothing to show, and by then the time may already be up.
  await school.delay('rush_answer/themes', 1000);
  receiveEvent(EventCode.rushTaskRestarted, { rush_activity_id: task.rush_activity_id });
  await screen.findByText('已结束', {}, { timeout: 10_000 });
  expect(screen.queryByText('我要抢')).toBeNull();
});
