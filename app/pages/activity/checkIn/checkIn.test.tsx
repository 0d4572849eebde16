/*
 * Runs the check-in pages inside the whole app against a simulated server, `school`. Tests change
 * its records behind the app's back, delay or fail its responses, and then look at the screen and
 * at the requests it received. Each test starts with openCheckIns, at which point register-1 is a
 * running check-in; tests that need none running set its status to 2 first. Many of them are about
 * timing, so the order of delays, presses and waits is part of what they test.
 */
import { HomeActions, ImActions } from '#/actions';
import { type Course, EventCode, type LiveClass } from '#/domain/records';
import { pop, push } from '#/session/navigation';
import { dispatch } from '#/session/session';
import {
  openAppInCourse,
  openScreenNames,
  pullToRefresh,
  waitForHeading,
  waitForIdle,
  waitForToast,
  waitUntil,
} from '../../../../test/app';
import { school } from '../../../../test/school';
import { shortenIntervals } from '../../../../test/timers';

const math = { id: 'math', name: '高等数学', role: 3 } as Course;
/**
 * These ids return in the closing event further down, which has to match this group and class.
 */
const liveClass: LiveClass = { id: 'class-1', group_id: 'math' };

/**
 * Pushes the page directly instead of pressing through the course, and returns once its heading is
 * there. The list itself may still be loading, which some tests depend on.
 */
async function openCheckIns() {
  const { screen, user, press } = await openAppInCourse('13800000001', math);
  push('courseSign', { item: liveClass, class_ids: ['math-1'] });
  await waitForHeading('课堂签到');
  const check = async (name: string) => user.press(await screen.findByRole('checkbox', { name }));
  // Also false when there is no such box on the screen, since the query then gives null.
  const isChecked = (name: string) => screen.queryByRole('checkbox', { name, checked: true }) !== null;
  return { screen, user, press, check, isChecked };
}
/**
 * The bodies of all setting requests so far in the order sent, so `at(-1)` is the latest.
 */
const settings = async () => (await school.requests('register/setting')).map(({ body }) => body);

test('a new check-in allows typing the code; a setting that the server refuses stays unchanged', async () => {
  // With the existing check-in ended, the start button opens a new one instead of offering to
  // resume.
  await school.change('registers', 'register-1', { status: 2 });
  const { screen, press, check, isChecked } = await openCheckIns();
  // The classes have not been loaded with the course.
  await screen.findByText('一班');
  await press(/开启/);
  await waitForHeading('签到');
  // An empty array is truthy and would end the wait at once; `sent.length && sent` gives 0 until a
  // request has arrived.
  const [{ register_id }] = (await waitUntil(async () => {
    const sent = await settings();
    return sent.length && sent;
  })) as [{ register_id: string }];
  // Exactly one request, sent without a press: the page itself submits the initial settings of a
  // new check-in. The period goes out as text.
  expect(await settings()).toEqual([{ register_id, is_allow_code: 2, refresh_second: '36000' }]);

  await check('动态签到码');
  await waitUntil(() => isChecked('动态签到码'));
  // Changing the period sends the other code setting along unchanged, as changeCode starts from
  // the latest ones.
  expect((await settings()).at(-1)).toEqual({ register_id, is_allow_code: 2, refresh_second: '30' });
  // Affects the next setting request only: the same box, pressed again below, succeeds.
  await school.fail('register/setting', {
    status: 200,
    body: { success: false, code: 1, message: '不行', data: null },
  });
  await check('允许一键签到');
  await waitForToast('不行');
  expect(isChecked('允许一键签到')).toBe(false);
  await check('允许一键签到');
  await screen.findByText('已开启一键签到，学生进入课堂点击一键签到按钮即可签到');
  // A change of the way to check in sends no code settings.
  expect((await settings()).at(-1)).toEqual({ register_id, sign_in_type: 2 });
});

test('settings changed while the initial ones are in flight are kept', async () => {
  await school.change('registers', 'register-1', { status: 2 });
  const { press, check, isChecked } = await openCheckIns();
  // Holds back the initial settings, so both presses below happen before they are answered.
  await school.delay('register/setting', 300);
  await press(/开启/);
  await waitForHeading('签到');
  await check('允许输入签到码');
  // The second change doesn't undo the first, which is still in flight.
  await check('动态签到码');
  await waitUntil(() => !isChecked('允许输入签到码') && isChecked('动态签到码'));
  await waitForIdle();
  expect(isChecked('允许输入签到码')).toBe(false);
  // The queue sends the three changes one after another. The last repeats is_allow_code 1 because
  // it merges its period into the latest settings when its turn comes; merged when pressed, it
  // would have sent 2 again.
  expect(await settings()).toMatchObject([
    { is_allow_code: 2 },
    { is_allow_code: 1 },
    { is_allow_code: 1, refresh_second: '30' },
  ]);
});

test('a check-in that was opened without a response is resumed by the next press', async () => {
  await school.change('registers', 'register-1', { status: 2 });
  const { screen, press } = await openCheckIns();
  await screen.findByText('第1次签到');
  // Kept because the mock replaces the global function and still has to reach the real one.
  const { fetch } = globalThis;
  // Requests other than GET reach the server before the error is thrown, so the check-in is opened
  // there without the app learning of it. GET requests just fail.
  const outage = jest.spyOn(globalThis, 'fetch').mockImplementation(async (address, request) => {
    if (request?.method !== 'GET') await fetch(address, request);
    throw new TypeError('The line is down');
  });
  await press(/开启/);
  await waitForToast('网络请求失败，请检查网络！');
  await waitForIdle();
  outage.mockRestore();
  // The second entry shows that the lost request took effect. The long timeout leaves the list
  // time to recover without a pull.
  await screen.findByText('第2次签到', {}, { timeout: 15_000 });
  await press(/开启/);
  await press('确定');
  await waitForHeading('签到');
  const opened = (await school.requests('register/open')).map(({ body }) => body);
  // Two requests in all, and the second names a check-in, so it resumed the one opened before
  // instead of adding a third.
  expect(opened).toEqual([expect.anything(), expect.objectContaining({ register_id: expect.any(String) })]);
});

test('a check-in by a tap stays one when it is opened on another device', async () => {
  const { screen, press } = await openCheckIns();
  await screen.findByText('第1次签到');
  // Changed only after the list is shown, so the page's copy is out of date and open has to load
  // the list again to notice.
  await school.change('registers', 'register-1', { sign_in_type: 2 });
  await press('签到');
  await screen.findByText('已开启一键签到，学生进入课堂点击一键签到按钮即可签到');
});

test('pressing start before the list has loaded does not open a second check-in', async () => {
  // Long enough for the press to come while the list is still undefined.
  await school.delay('course/register/list', 1000);
  const { screen, press } = await openCheckIns();
  await press(/开启/);
  await screen.findByText('当前存在正在开启的签到，是否继续该签到');
  // The dialog alone opens nothing; that waits for the teacher's confirmation.
  expect(await school.requests('register/open')).toEqual([]);
});

test('a check-in can be opened although the list fails to load, but not while another one is running', async () => {
  // Repeated failures keep the list from loading, so the page can't know of the running check-in
  // and the refusal has to come from the server.
  await school.fail('course/register/list', { body: { success: false, code: 101, message: '' }, times: 4 });
  const { screen, press } = await openCheckIns();
  await press(/开启/);
  await waitForToast('课堂签到正在进行中,不允许发起新签到。');
  await school.change('registers', 'register-1', { status: 2 });
  // Now that nothing is running, the first attempt fails for another reason, and the press after
  // it goes through.
  await school.fail('register/open', { status: 404 });
  await press(/开启/);
  await waitForToast('网络请求失败，请检查网络！');
  await press(/开启/);
  await waitForHeading('签到');
  pop();
  // The list reloads by itself.
  await screen.findByText('第1次签到', {}, { timeout: 15_000 });
});

test('a stale response with settings does not undo a newer change', async () => {
  const { screen, press, check, isChecked } = await openCheckIns();
  // Delays the poll for code and settings, which starts right away for a check-in that isn't new.
  await school.delay('register/code', 300);
  await press('签到');
  await waitForHeading('签到');
  // The request must be on its way before the box is pressed; otherwise its response wouldn't be
  // older than the change.
  await waitUntil(async () => (await school.requests('register/code')).length);
  await check('允许输入签到码');
  await waitUntil(() => !isChecked('允许输入签到码'));
  // Outlasts the 300 ms delay, so the old response has arrived by the time of the last checks.
  await new Promise((resolve) => setTimeout(resolve, 400));
  expect(isChecked('允许输入签到码')).toBe(false);
  expect(screen.queryByText('246810')).toBeNull();
});

test('ending a check-in returns to the list, where it can be reopened for students who missed it', async () => {
  const { screen, press } = await openCheckIns();
  await press('签到');
  await screen.findByText('246810');
  const end = async () => {
    await press('结束签到');
    await press('确定');
  };
  // The request gets no answer, so the page must remain open for a second attempt.
  await school.fail('register/close', { drop: true });
  await end();
  await waitForToast('网络请求失败，请检查网络！');
  await waitForIdle();
  // The open screens from the bottom of the stack to the top.
  expect(openScreenNames()).toBe('root,courseSign,courseSignRepair');
  await end();
  await waitUntil(() => openScreenNames() === 'root,courseSign');
  await press('补签');
  await waitForHeading('补签');

  // The event about the earlier end may arrive only now.
  dispatch(HomeActions.setLiveClass(liveClass));
  // Names the group and the class but no check-in, so its content doesn't tell the earlier end
  // from an end of the reopened one.
  const msgBody = { group: { id: 'math' }, content: { course_id: 'class-1' } };
  dispatch(ImActions.textMessageReceive({ msgCode: EventCode.checkInClosed, msgBody }));
  await waitForIdle();
  expect(openScreenNames()).toBe('root,courseSign,courseSignRepair');
});

test('the student list is polled, and a stale response does not undo a correction by the teacher', async () => {
  const { screen, user, press } = await openCheckIns();
  await press('第1次签到');
  await screen.findByText('签到状态:（2/2）');
  // A record as a student's own check-in would leave it: status 1, with a check_type that
  // StudentRow counts as by phone.
  const checkIn = (user_id: string) => ({ user_id, status: 1, check_type: 3, register_time: '2026-01-01 10:00:00' });
  // Nothing is refreshed by hand after this, so only polling can bring the change to the screen.
  await school.change('registers', 'register-1', { marks: [checkIn('1004')] });
  await screen.findByText('签到');

  // Makes the refresh below end after the correction, though it starts before it.
  await school.delayResponse('register/one/student', 1000);
  pullToRefresh(screen.getByText('林小红'));
  const [, second] = await screen.findAllByRole('button', { name: /更改签到状态/ });
  // The check satisfies the type of an array element. If the row were missing, the search for the
  // radio button would fail next.
  if (second) await user.press(second);
  await user.press(await screen.findByRole('radio', { name: /病假$/ }));
  await waitForToast('设置成功');
  await waitForIdle();
  // This is the assertion: getByText throws if the late response has put the old status back.
  screen.getByText('病假');
});

test('a student whose attendance the teacher corrects keeps their place in the list', async () => {
  const { screen, user, press } = await openCheckIns();
  await press('第1次签到');
  await screen.findByText('签到状态:（2/2）');
  // Reads the names in the order they are rendered, which is what the comparison is about.
  const names = () => screen.getAllByText(/^(陈小明|林小红)$/).map(({ children }) => children.join());
  const before = names();
  const [, second] = await screen.findAllByRole('button', { name: /更改签到状态/ });
  if (second) await user.press(second);
  await user.press(await screen.findByRole('radio', { name: /病假$/ }));
  await waitForToast('设置成功');
  await screen.findByText('病假');
  // The reload matters here, since the correction itself changes the student in place; only a new
  // response could move the row.
  pullToRefresh(screen.getByText('陈小明'));
  await waitForIdle();
  expect(names()).toEqual(before);
});

test('a list that is open at midnight turns to the new day', async () => {
  shortenIntervals(5000);
  const { screen } = await openCheckIns();
  await screen.findByText('第1次签到');
  await waitForIdle();
  // Adds 86,400,000 ms, one day. It is computed before the mock, which then returns this fixed
  // time on each call.
  const tomorrow = Date.now() + 24 * 60 * 60 * 1000;
  const clock = jest.spyOn(Date, 'now').mockImplementation(() => tomorrow);
  // No day was picked, so the page follows the clock to a date without check-ins, and the
  // placeholder replaces the list.
  await screen.findByText('暂无学生签到数据');
  clock.mockRestore();
});
