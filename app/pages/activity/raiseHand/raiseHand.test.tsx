/*
 * Tests the hand raising pages of the teacher and the student through the whole app: a user is
 * signed in, the page is opened and labels on the screen are pressed. The test school answers the
 * requests; a test can change its records or make a request fail. Events reach the page only when
 * a test dispatches them with receiveEvent or the test school sends them, so changing a record and
 * announcing the change are separate steps, and their order matters wherever an event makes the
 * page load again.
 */
import { HomeActions, ImActions } from '#/actions';
import { type Course, EventCode, type EventContent, type LiveClass } from '#/domain/records';
import { getRouter, goBack, push } from '#/session/navigation';
import { dispatch, readState } from '#/session/session';
import { openAppInCourse, openScreenNames, waitForIdle, waitForToast, waitUntil } from '../../../../test/app';
import { school } from '../../../../test/school';

const math = { id: 'math', name: '高等数学' } as Course;
const liveClass: LiveClass = { id: 'class-1', group_id: 'math' };
/**
 * The caller's content is spread last, so it can add fields such as a user or a round, or replace
 * the course_id of the live class.
 */
const receiveEvent = (msgCode: number, content: EventContent = {}) =>
  dispatch(
    ImActions.textMessageReceive({
      msgCode,
      msgBody: {
        operator: { id: '1002', nickname: '李助教' },
        group: { id: 'math' },
        content: { course_id: 'class-1', ...content },
      },
    }),
  );
/**
 * The request gets through with status 200, but success is false, so the code under test has to
 * look at the answer and not just at the transport.
 */
const refused = { status: 200, body: { success: false, code: 50055, message: '', data: null } };
/**
 * Read from the store because the tests use it to show that a success toast did not appear, which
 * can't be waited for.
 */
const currentToast = () => readState(({ home }) => home.remindSetting.content);

/**
 * The role in the course decides which page is pushed. The live class goes into the store before
 * that, and `open` is returned so that a test can come back after leaving. A label can match
 * several elements, so pressLabel takes the first match.
 */
async function openPage(isTeacher: boolean) {
  const { screen, user, press } = await openAppInCourse(isTeacher ? '13800000001' : '13800000011', {
    ...math,
    role: isTeacher ? 3 : 1,
  });
  dispatch(HomeActions.setLiveClass(liveClass));
  const open = () =>
    isTeacher
      ? push('courseRaiseHand', { item: liveClass, class_ids: ['math-1'] })
      : push('courseStudentRaiseHand', { item: liveClass });
  open();
  const pressLabel = async (name: string) => user.press((await screen.findAllByLabelText(name))[0] as never);
  return { screen, user, open, press, pressLabel };
}

describe('the teacher', () => {
  // The refused second rating has to leave the 4 stars in place, because useHands changes the
  // picked hand only after an accepted answer.
  test('picks a raised hand and rates the answer; a refused rating leaves the stars unchanged', async () => {
    const { screen, user, press, pressLabel } = await openPage(true);
    await screen.findByText('正在举手（1人）');
    await press('陈小明');
    await screen.findByText('未评星');
    await pressLabel('4星');
    await screen.findByText('4星');
    await school.fail('course/evaluate', refused);
    await pressLabel('2星');
    // Without this wait the check below would pass before the refusal has arrived.
    await waitForIdle();
    // The star itself, and the row of them.
    expect(screen.getAllByLabelText('4星')).toHaveLength(2);
    // Picking has moved the hand from one list to the other: the raised count falls from 1 to 0,
    // while the picked count includes a hand that was picked before the test began.
    await user.press(screen.getByText('返回'));
    await screen.findByText('正在举手（0人）');
    await screen.findByText('已选中（2人）');
    // No hand is left to draw from, so the random pick ends in a toast and not in a request.
    await press('随机选');
    await waitForToast('没有可选择的对象');
  });

  test('stops the round, which shows success only if it was accepted; the next one starts without hands', async () => {
    const { screen, press } = await openPage(true);
    // After a refused stop, useHands loads the round again. It is still running, which is why the
    // stop button can be pressed a second time below.
    await school.fail('raise_hand/end', refused);
    await press('停止举手');
    await waitForIdle();
    expect(currentToast()).not.toBe('结束举手成功');
    await school.fail('raise_hand/end', { unheard: true });
    await press('停止举手');
    await press('开始举手');
    await screen.findByText('正在举手（0人）');
    // The teacher's own start arrives as an event, too; then a hand goes up.
    const raise_hand_id = await waitUntil(async () => {
      // The id of the new round is taken from the page's latest request for hands. Until that
      // request names a round other than raise-1, the callback gives a falsy value and the wait
      // goes on.
      const listed = (await school.requests('raise_hand/list')).at(-1)?.query.raise_hand_id;
      return listed !== 'raise-1' && listed;
    });
    // The event names the round that the page already has, so the round id stays the same and the
    // hands aren't cleared once more.
    receiveEvent(EventCode.handsOpened, { raise_hand_id });
    receiveEvent(EventCode.handChanged, {
      user_id: '1004',
      hand_status: 2,
      student_raise_hand_id: 'hand-3',
    } as EventContent);
    await screen.findByText('正在举手（1人）');
  });

  test('has to confirm leaving, by the back key too, and can start a new round later', async () => {
    const { screen, open, press } = await openPage(true);
    await screen.findByText('正在举手（1人）');
    receiveEvent(EventCode.handsSettingChanged, { is_open: 1 });
    // Cancelling the question must keep the page open, since the next press looks for its back
    // button.
    goBack();
    await press('取消');
    await press('返回');
    await press('确定');
    await waitUntil(() => openScreenNames() === 'root');
    await waitForToast('结束举手成功');
    // Leaving has ended the round, so the reopened page offers to start one instead of resuming
    // raise-1.
    open();
    await screen.findByText('开始举手');
  });

  test('ignores a late end event of the previous round, and notices that somebody else has stopped the next', async () => {
    // Any status but 1 counts as no running round, so the page opens with the start button.
    await school.change('raiseHands', 'raise-1', { status: 2 });
    const { screen, press } = await openPage(true);
    await press('开始举手');
    await screen.findByText('正在举手（0人）');
    await waitForIdle();
    // A closing event without a round id makes the teacher's page ask the server instead of
    // dropping its round. The new round is still running there, so the start button must stay
    // away.
    receiveEvent(EventCode.handsClosed);
    // The absence of the button proves something only once the reload is done.
    await waitForIdle();
    expect(screen.queryByText('开始举手')).toBeNull();
    const { raise_hand_id } = (await school.requests('raise_hand/list')).at(-1)?.query ?? {};
    // No event is dispatched for this change, so the page still offers to stop. If that stop is
    // refused, useHands reloads and finds the round over.
    await school.change('raiseHands', String(raise_hand_id), { status: 2 });
    await press('停止举手');
    await screen.findByText('开始举手');
  });

  test('sees that a round is stopped and started on another device', async () => {
    const { screen } = await openPage(true);
    await screen.findByText('正在举手（1人）');
    // The record has to change before the event, because the event only triggers a reload, which
    // would otherwise find the round still running.
    await school.change('raiseHands', 'raise-1', { status: 2 });
    receiveEvent(EventCode.handsClosed);
    await screen.findByText('开始举手');
    await school.change('raiseHands', 'raise-1', { status: 1 });
    receiveEvent(EventCode.handsOpened, { raise_hand_id: 'raise-1' });
    await screen.findByText('正在举手（1人）');
  });
});

describe('a student', () => {
  test('raises a hand, is picked, sees the stars and raises it again', async () => {
    // With no hands in the round, the student starts with their own hand down and the first press
    // is a raise.
    await school.change('raiseHands', 'raise-1', { hands: [] });
    const { screen, press } = await openPage(false);
    await school.fail('start/raise_hand', refused);
    await press('我要举手');
    await waitForIdle();
    expect(currentToast()).not.toBe('举手成功');
    await press('我要举手');
    await waitForToast('举手成功');
    await screen.findByText('取消举手');
    receiveEvent(EventCode.handPicked, { user_id: '1004' });
    await screen.findByText('您已被老师选中');
    // The rating is about 1005, while the picked student is 1004: the page shows a classmate's
    // stars too, with the nickname from the event.
    receiveEvent(EventCode.personRated, {
      evaluate_type: 4,
      star: 4,
      be_evaluator_user_id: '1005',
      be_evaluator_nickname: '林小红',
    });
    await screen.findByText('林小红');
    await press('重新举手');
    await screen.findByText('取消举手');
  });

  test('sees their hand still raised when the page opens; the end of the round clears everything', async () => {
    const { screen, press } = await openPage(false);
    await press('取消举手');
    await waitForToast('取消举手成功');
    // A value of 1 shuts hand raising here: the round goes on, but the next press brings only the
    // toast that it isn't enabled.
    receiveEvent(EventCode.handsSettingChanged, { is_open: 1 });
    await press('我要举手');
    await waitForToast('课堂尚未开启举手功能');
    receiveEvent(EventCode.handPicked, { user_id: '1004' });
    await screen.findByText('您已被老师选中');
    // The round is still running in the school's records, so the event alone has to clear the
    // page, which stays open.
    receiveEvent(EventCode.handsClosed);
    await screen.findByText('教师未开启举手活动');
    expect(getRouter().name).toBe('courseStudentRaiseHand');
  });
});
