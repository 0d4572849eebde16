/*
 * Tests the teacher's rush page through the app, for answer rushes and task rushes. The records of
 * rush-1 in the test school set the scene, events are dispatched by hand, and the requests that
 * the school has received show what the page really sent. Many cases are about timing: events that
 * come twice or before a response, ratings that overtake each other, and a rush that another
 * device starts or ends. Where an event makes the page load data, the record is changed first.
 */
import { HomeActions, ImActions } from '#/actions';
import { type Course, EventCode, type LiveClass } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { goBack, push } from '#/session/navigation';
import { dispatch } from '#/session/session';
import { openAppInCourse, waitForHeading, waitForIdle, waitForToast, waitUntil } from '../../../../test/app';
import { school } from '../../../../test/school';

const math = { id: 'math', name: '高等数学', role: 3 } as Course;
const liveClass = { id: 'class-1', group_id: 'math', creator: '1001' } as LiveClass;
const taker = { user_id: '1004', username: '陈小明', rush_id: 'rush-1' };

/** The teacher of a running class opens the page. */
async function open() {
  const { screen, user, press } = await openAppInCourse('13800000001', math);
  // Done before the page is pushed, so that the live class is in the store when the page first
  // renders.
  dispatch(HomeActions.setLiveClass(liveClass));
  push('courseRushAns', { item: liveClass, class_ids: ['math-1'] });
  await waitForHeading('抢一抢');
  return { screen, user, press };
}
/**
 * Gives the bodies of the requests to one path, so a test can check their content and also their
 * number.
 */
const sent = async (path: string) => (await school.requests(path)).map(({ body }) => body);

test('a running rush is resumed, ends when all places are taken, and is rated', async () => {
  // Two places with one taker make the "1/2" that is awaited below.
  await school.change('rushes', 'rush-1', { status: 1, count: 2, takers: ['1004'] });
  const { screen, user, press } = await open();
  await press('正在进行的抢答');
  await screen.findByText('1/2');
  // While the rush is running, the page offers no back button.
  expect(screen.queryByRole('button', { name: '返回' })).toBeNull();
  // The list for rating is loaded from the school after the rush, so it has to know the second
  // taker as well.
  await school.change('rushes', 'rush-1', { takers: ['1004', '1005'] });
  const answers = [taker, { ...taker, user_id: '1005', username: '林小红' }];
  // The same event arrives twice. The repetition must not list the takers again or send a second
  // stop, which is why exactly one stop request is expected below.
  for (const rush_answers of [answers, answers])
    dispatch(
      ImActions.textMessageReceive({
        msgCode: EventCode.rushTaken,
        msgBody: { content: { course_id: 'class-1', rush_answers } },
      }),
    );
  await screen.findByText('No.2');
  await waitUntil(() => screen.queryAllByText(/^一班 s00/).length === 2);
  expect(await sent('stopRushAnswer')).toEqual([{ group_id: 'math', rush_id: 'rush-1' }]);

  const [four] = screen.getAllByRole('radio', { name: '4星' });
  // The first rating is refused. No star may be checked afterwards, since a rating is shown only
  // once the server has accepted it.
  await school.fail('course/evaluate', { body: { success: false, code: 1, message: 'no' } });
  if (four) await user.press(four);
  await waitForIdle();
  expect(screen.queryAllByRole('radio', { checked: true })).toHaveLength(0);
  // Opens the card of one person, where the rating is tried again.
  await press('陈小明');
  await user.press(await screen.findByRole('radio', { name: '4星' }));
  await screen.findByText(/可以在web端/);
  await waitUntil(() => screen.queryByText('4星'));
  // The refused attempt was recorded too, so only the last request is compared.
  expect((await sent('course/evaluate')).at(-1)).toEqual({
    group_id: 'math',
    course_id: 'class-1',
    student_id: '1004',
    student_name: '陈小明',
    star: 4,
    activity_id: 'rush-1',
    type: 3,
  });
  // Back closes just the card: the other taker is visible again. Only the back button pressed
  // after that leaves the list.
  goBack();
  await screen.findByText('林小红');
  await press('返回');
  await screen.findByText('开始抢答');
  expect(screen.queryByText('正在进行的抢答')).toBeNull();
});

test('a rush that was left before everybody was rated is resumed for rating, until it is closed', async () => {
  // This rush has ended but isn't closed, so the page offers to resume it and goes straight to its
  // takers.
  await school.change('rushes', 'rush-1', { status: 3, takers: ['1004'] });
  const { screen, press } = await open();
  await press('正在进行的抢答');
  await screen.findByText('陈小明');
  await press('返回');
  await screen.findByText('开始抢答');
  await waitForIdle();
  expect(screen.queryByText('正在进行的抢答')).toBeNull();
  // Leaving closes the rush without stopping it again, as it was no longer running.
  expect([await sent('stopRushAnswer'), await sent('closeRushAnswer')]).toMatchObject([[], [{ rush_id: 'rush-1' }]]);
});

test('a rush that runs on two devices shows its stars and ends on both', async () => {
  const { screen, press } = await open();
  // Lets the page finish loading without a running rush, so that the rush can only show up through
  // the event.
  await waitForIdle();
  await school.change('rushes', 'rush-1', { status: 1, count: 2, takers: ['1004'] });
  const msgBody = { group: { id: 'math' }, content: { course_id: 'class-1', rush_id: 'rush-1' } };
  dispatch(ImActions.textMessageReceive({ msgCode: EventCode.rushBegun, msgBody }));
  await press('正在进行的抢答');
  await screen.findByText('结束抢答');
  // The event carries only ids. The new status has to be in the school's records before the page
  // asks for it.
  await school.change('rushes', 'rush-1', { status: 3 });
  dispatch(ImActions.textMessageReceive({ msgCode: EventCode.rushStopped, msgBody }));
  await screen.findByText('未评星');
  const rating = { student_id: '1004', student_name: '陈小明', star: 4, activity_id: 'rush-1', type: 3 } as const;
  // Calls the API directly, as another device would, so the page learns of the stars only through
  // the event that follows.
  await HomeApi.courseEvaluate({ group_id: 'math', course_id: 'class-1', ...rating });
  dispatch(ImActions.textMessageReceive({ msgCode: EventCode.personRated, msgBody }));
  await screen.findByText('4星');
  await school.change('rushes', 'rush-1', { status: 2 });
  dispatch(ImActions.textMessageReceive({ msgCode: EventCode.rushClosed, msgBody }));
  await screen.findByText('开始抢答');
  // The other device has ended the rush, so this one must not send a stop of its own.
  expect(await sent('stopRushAnswer')).toEqual([]);
});

test('a corrected rating is not overwritten by a slower request for the first one', async () => {
  await school.change('rushes', 'rush-1', { status: 3, takers: ['1004'] });
  const { screen, user, press } = await open();
  await press('正在进行的抢答');
  await screen.findByText('陈小明');
  // The first rating takes 900 ms and the second 600 ms. If both were sent at once, the 5 stars
  // would arrive 300 ms after the 2 and replace them.
  for (const late of [900, 600]) await school.delay('course/evaluate', late);
  await user.press(screen.getByRole('radio', { name: '5星' }));
  await user.press(screen.getByRole('radio', { name: '2星' }));
  // The teacher leaves while the ratings are still on their way; the correction has to reach the
  // school all the same.
  await press('返回');
  await screen.findByText('开始抢答');
  await waitForIdle();
  const fields = { group_id: 'math', course_id: 'class-1', rush_theme_id: 'rush-1' };
  // Asks the school itself, because the stars on the screen could be right while the stored ones
  // are wrong.
  expect(await HomeApi.getRushEvaluationList(fields)).toMatchObject({ data: [{ user_id: '1004', star: 2 }] });
});

test('a running rush is resumed with the time it has left, after the list that failed to load is reloaded', async () => {
  // Begun 240 seconds ago with a duration of 300, the rush has about 60 seconds left, so the clock
  // must start with "00:". A clock that began anew would show five minutes.
  const created_at = new Date(Date.now() - 240_000).toISOString();
  await school.change('rushes', 'rush-1', { status: 1, duration: 300, created_at });
  await school.fail('normal/opened/list', { status: 500, times: 2 });
  const { screen, press } = await open();
  await press('重新加载');
  await press('正在进行的抢答');
  await screen.findByText(/^00:/);
  await press('结束抢答');
});

test('students who answer before the response that opens the rush keep their place', async () => {
  const { screen, press } = await open();
  // With a single place, one taker fills the rush, and the page has to stop it by itself.
  const data = { id: 'rush-1', count: 1, duration: 10 };
  // The response comes 300 ms late and names no takers, so a page that simply took over its data
  // would lose the student who was quicker.
  await school.fail('openRushAnswer', { ms: 300, body: { success: true, data } });
  await press('开始抢答');
  // The event must fall between request and response, so the test waits until the school has
  // received the request.
  await waitUntil(async () => (await sent('openRushAnswer')).length);
  dispatch(
    ImActions.textMessageReceive({
      msgCode: EventCode.rushTaken,
      msgBody: { content: { course_id: 'class-1', rush_answers: [taker] } },
    }),
  );
  await waitUntil(async () => (await sent('stopRushAnswer')).length === 1);
  expect(await sent('openRushAnswer')).toEqual([
    { group_id: 'math', course_id: 'class-1', count: 1, duration: 10, theme_content: null },
  ]);
  await screen.findByRole('button', { name: '返回' });
});

test('a user who leaves the tab while the rush is being opened can still switch tabs', async () => {
  const { screen, user, press } = await open();
  await school.delay('openRushAnswer', 300);
  await press('开始抢答');
  // Switching tabs removes the answer tab while its request is still pending. The late response
  // must not keep the page from switching back, and the rush that was opened can then be resumed.
  await user.press(screen.getByRole('tab', { name: '抢任务' }));
  await waitForIdle();
  await user.press(screen.getByRole('tab', { name: '抢答' }));
  await press('正在进行的抢答');
  await screen.findByText('结束抢答');
});

test('tasks are listed, started with their limits, and ended by the teacher', async () => {
  const { screen, user, press } = await open();
  await user.press(screen.getByRole('tab', { name: '抢任务' }));
  await press('添加');
  await press(/^No.1/);
  await user.type(await screen.findByPlaceholderText('请输入任务内容'), '证明');
  await press('确定');
  // Another tab discards the text only after a question.
  await user.press(screen.getByRole('tab', { name: '抢答' }));
  await press('继续填写');
  // Both limits have a button with this label; the last one belongs to the number of tasks per
  // student.
  const more = (await screen.findAllByRole('button', { name: '增加' })).at(-1);
  if (!more) throw new Error('No steps');
  // There are two tasks now, so the first press raises the limit from 1 to 2 and the second brings
  // the toast.
  await user.press(more);
  await user.press(more);
  await waitForToast('1个人可抢主题数不可超过设置的主题数');
  // With one task left, a limit of 2 would be too high: the request below has to carry 1 again.
  await press('删除No.2');
  await press('开始抢任务');
  await screen.findByText('0/1');
  expect(await sent('openRushThemeActivity')).toEqual([
    {
      group_id: 'math',
      course_id: 'class-1',
      activity_time: 0,
      theme_selected_number: 1,
      user_theme_number: 1,
      themes: [{ sequence: '1', theme_content: '证明' }],
    },
  ]);
  await press('结束抢任务');
  await screen.findByText('证明');
  await press('返回');
  await screen.findByText('开始抢任务');
});

test('a task rush whose themes fail to load can be ended and left', async () => {
  const { screen, user, press } = await open();
  await user.press(screen.getByRole('tab', { name: '抢任务' }));
  // The failure is set for 100 requests, so that repeated loading can't rescue the page during the
  // test.
  await school.fail('rush_answer/themes', { body: { success: true, data: { themes: null } }, times: 100 });
  await press('开始抢任务');
  await waitForIdle();
  // Ending and leaving must not depend on the themes, or the teacher would be stuck in a rush that
  // can't be shown.
  await press('结束抢任务');
  await press('返回');
  await screen.findByText('开始抢任务');
});
