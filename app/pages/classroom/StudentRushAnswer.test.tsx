/*
 * Opens the app as a student in a live class, plays the teacher by dispatching channel events into
 * the store, and checks what the rush panel shows. takePart enters the class and marks the rush as
 * running in the test school's data; receiveEvent then delivers each event as if it had come over
 * the channel. The two are separate: school.change alters the school's records and receiveEvent
 * only what the phone has been told. A test can therefore let them disagree, as after a missed
 * event.
 */
import { act, fireEvent } from '@testing-library/react-native';
import { DeviceEventEmitter } from 'react-native';
import { ImActions } from '#/actions';
import { type Course, EventCode, type EventContent } from '#/domain/records';
import { push } from '#/session/navigation';
import { dispatch } from '#/session/session';
import { openAppInCourse, waitForHeading, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { setNetwork } from '../../../test/native';
import { school } from '../../../test/school';

const math = { id: 'math', name: '高等数学', role: 1 } as Course;
const teacher = { id: '1001', nickname: '王老师' };
/**
 * content is spread last, so the course id is only a default that a test could replace.
 */
const receiveEvent = (msgCode: number, content: EventContent) =>
  dispatch(
    ImActions.textMessageReceive({
      msgCode,
      msgBody: { operator: teacher, group: { id: 'math' }, content: { course_id: 'class-1', ...content } },
    }),
  );
/**
 * The duration is in seconds, so 600 never runs out during a test; tests that need the end by time
 * pass 1. With a count of 1, a single taker fills the rush.
 */
const rush = { rush_id: 'rush-1', duration: 600, count: 1, theme_content: '有极值吗？' };
/**
 * User 1004 is the student who is signed in here, so this list means that they have a place.
 */
const takers = [{ user_id: '1004', username: '陈小明', class_name: '一班', rush_id: 'rush-1' }];

/**
 * The record changes only after the class has settled, so that the panel opens from the event that
 * a test sends and not from the requests made on entering.
 */
async function takePart() {
  const { screen, user } = await openAppInCourse('13800000011', math);
  push('courseStudentClass', { item: math, role: 1 });
  await waitForHeading('课堂测验');
  await waitForIdle();
  await school.change('rushes', 'rush-1', { status: 1 });
  return { screen, user };
}

test('a double tap takes one place, and the student sees the result and the rating', async () => {
  const { screen, user } = await takePart();
  receiveEvent(EventCode.rushBegun, rush);
  const button = await screen.findByRole('button', { name: '参与抢答' });
  // Keeps the first request pending while the second tap lands. An instant answer could come
  // between the taps, and the test would no longer cover the busy button.
  await school.delay('studentRushAnswer', 100);
  await user.press(button);
  await user.press(button);
  await waitForToast('恭喜你抢答成功');
  // The component passes only the three ids, so rush_type is added on the way from the action to
  // the request.
  expect((await school.requests('studentRushAnswer')).map(({ body }) => body)).toEqual([
    { group_id: 'math', course_id: 'class-1', rush_id: 'rush-1', rush_type: 1 },
  ]);

  // One taker for one place makes the rush full, so the panel changes from the button to the
  // outcome without a stop event.
  receiveEvent(EventCode.rushTaken, { rush_answers: takers });
  await screen.findByText('恭喜你，抢答成功');
  expect(screen.queryByText('参与抢答')).toBeNull();
  const rating = { star: 4, random: '2', be_evaluator_user_id: '1004', be_evaluator_nickname: '陈小明' };
  receiveEvent(EventCode.personRated, { ...rating, evaluate_type: 3 });
  await screen.findByText('喜欢你的认真劲儿，继续深入学习吧，相信你会有更大的收获！');
  // A toast takes the back key.
  await waitUntil(({ home }) => !home.remindSetting.visible);
  // Closing the rating uncovers the same mounted panel, which has kept the star and adds it to the
  // taker in the list.
  await user.press(screen.getByText('返回'));
  await screen.findByText('4星');
  // The rush has reappeared, and handles the back key at once.
  await act(() => DeviceEventEmitter.emit('hardwareBackPress'));
  await waitUntil(() => !screen.queryByText('4星'));
});

test('a student who has a place sees that even if the list of places was missed', async () => {
  const { screen, user } = await takePart();
  receiveEvent(EventCode.rushBegun, rush);
  await user.press(await screen.findByRole('button', { name: '参与抢答' }));
  await waitForToast('恭喜你抢答成功');
  // No list of takers has come, so only the accepted request can tell the panel that this student
  // has a place.
  receiveEvent(EventCode.rushStopped, {});
  await screen.findByText('恭喜你，抢答成功');
});

test('a rush that is over does not reopen; the next one starts with all its places', async () => {
  const { screen } = await takePart();
  // This list comes before its rush has begun and must not count: with it, 1 of 1 places would be
  // taken at once, and the time could not be what ends the rush.
  receiveEvent(EventCode.rushTaken, { rush_answers: takers });
  receiveEvent(EventCode.rushBegun, { ...rush, duration: 1 });
  await screen.findByText('时间已到，抢答活动自动结束');
  receiveEvent(EventCode.coursewarePlayed, {
    node_id: 'math-quiz',
    courseware_type: 7,
    resource_id: 'quote-math-quiz',
  });
  // The same rush_id begins again after other courseware has been shown. Its end must still be
  // remembered.
  receiveEvent(EventCode.rushBegun, { ...rush, duration: 1 });
  await waitForIdle();
  expect(screen.queryByText('参与抢答')).toBeNull();

  // A new rush_id mounts a new panel. The count 0/1 shows that neither the takers nor the end of
  // the previous rush carry over.
  receiveEvent(EventCode.rushBegun, { ...rush, rush_id: 'rush-2' });
  await screen.findByText('参与抢答');
  expect(await waitUntil(() => screen.queryByText('0/1'))).toBeTruthy();
  // This rush is closed while it is still running, so being closed must block its id just as
  // running out of time does.
  receiveEvent(EventCode.rushClosed, {});
  receiveEvent(EventCode.rushBegun, { ...rush, rush_id: 'rush-2' });
  await waitForIdle();
  expect(screen.queryByText('参与抢答')).toBeNull();
});

test('a student who was offline sees that the rush was stopped, and then closed', async () => {
  const { screen } = await takePart();
  // The record changes while the phone is offline and no event is sent, so the panel can learn of
  // it only by asking again once the network is back.
  const missed = async (status: number) => {
    setNetwork(false);
    await school.change('rushes', 'rush-1', { status });
    setNetwork(true);
  };
  receiveEvent(EventCode.rushBegun, rush);
  await screen.findByText('参与抢答');
  // The first change ends the rush but leaves its result on show; the second takes the panel away.
  await missed(3);
  await screen.findByText('时间已到，抢答活动自动结束');
  await missed(2);
  await waitUntil(() => !screen.queryByText('有极值吗？'));
});

test('a student who joins after a rush sees the results and their own rating, until the class goes on', async () => {
  const created_at = new Date(Date.now() - 60_000).toISOString();
  // The rush is over before the student enters, so this test can't use takePart, which would set
  // it running. No event announces it either: the result has to come from a request.
  await school.change('rushes', 'rush-1', { status: 3, created_at, takers: ['1004'], theme_content: '有极值吗？' });
  const { screen, user } = await openAppInCourse('13800000011', math);
  push('courseStudentClass', { item: math, role: 1 });
  await screen.findByText('恭喜你，抢答成功');
  const rating = { star: 4, random: '2', be_evaluator_user_id: '1004', be_evaluator_nickname: '陈小明' };
  receiveEvent(EventCode.personRated, { ...rating, evaluate_type: 3 });
  await user.press(await screen.findByText('返回'));
  await screen.findByText('4星');

  // Other courseware means that the class has moved on, which removes the old result without a
  // close event.
  receiveEvent(EventCode.coursewarePlayed, {
    node_id: 'math-quiz',
    courseware_type: 7,
    resource_id: 'quote-math-quiz',
  });
  await waitUntil(() => !screen.queryByText('有极值吗？'));
});

test('a late list of places does not reopen a rush that is full', async () => {
  const { screen } = await takePart();
  receiveEvent(EventCode.rushBegun, { ...rush, count: 2 });
  // Neither id is the student's own, so the outcome names the full rush and not a success.
  const others = ['1005', '1006'].map((user_id) => ({ user_id, username: user_id, rush_id: 'rush-1' }));
  receiveEvent(EventCode.rushTaken, { rush_answers: others });
  await screen.findByText('名额已满，抢答活动自动结束');
  // Taken by itself, this shorter list leaves 1 of 2 places free. The rush stays over because the
  // panel has already stored its end.
  receiveEvent(EventCode.rushTaken, { rush_answers: others.slice(0, 1) });
  await waitForIdle();
  expect(screen.queryByText('参与抢答')).toBeNull();

  // It takes no places in the next one, either.
  receiveEvent(EventCode.rushBegun, { ...rush, rush_id: 'rush-2', count: 2 });
  receiveEvent(EventCode.rushTaken, { rush_answers: [{ user_id: '1007', rush_id: 'rush-2' }] });
  // This late list belongs to rush-1. If it replaced or joined the list of rush-2, the count would
  // not be 1/2.
  receiveEvent(EventCode.rushTaken, { rush_answers: others });
  await screen.findByText('1/2');
  await screen.findByText('参与抢答');
});

test('a tap meant to close one rating does not close the next', async () => {
  const { screen } = await takePart();
  receiveEvent(EventCode.rushBegun, { ...rush, count: 2 });
  receiveEvent(EventCode.rushStopped, {});
  const rate = (be_evaluator_nickname: string, be_evaluator_user_id: string) =>
    receiveEvent(EventCode.personRated, { be_evaluator_nickname, be_evaluator_user_id, star: 4, evaluate_type: 3 });
  // Both taps land on the same point, as when a finger comes down twice.
  const touchBack = () =>
    fireEvent.press(screen.getByRole('button', { name: '返回' }), { nativeEvent: { pageX: 200, pageY: 700 } });
  rate('林小红', '1005');
  await screen.findByText('林小红');
  const now = Date.now();
  // The clock stands still before the second rating arrives, so the first tap falls 0 ms after it
  // and must be ignored. At 300 ms the same tap counts.
  const clock = jest.spyOn(Date, 'now').mockReturnValue(now);
  rate('陈小明', '1004');
  await screen.findByText('陈小明');
  await touchBack();
  // getByText throws when nothing matches, so this line is itself the check that the rating is
  // still open.
  screen.getByText('陈小明');
  clock.mockReturnValue(now + 300);
  await touchBack();
  clock.mockRestore();
  expect(screen.queryByText('陈小明')).toBeNull();
});

test('the question whether to open other courseware waits until the rush or the pick is over', async () => {
  const { screen, user } = await takePart();
  const question = '教师已打开其他课件，是否进入查看';
  receiveEvent(EventCode.coursewarePlayed, { node_id: 'math-film', courseware_type: 2, courseware_name: '导数.mp4' });
  await screen.findByText(question);
  receiveEvent(EventCode.rushBegun, rush);
  await screen.findByRole('button', { name: '参与抢答' });
  expect(screen.queryByText(question)).toBeNull();
  // No courseware event is sent again: the question was only held back, so it must return by
  // itself once the rush is gone.
  receiveEvent(EventCode.rushClosed, {});
  await screen.findByText(question);
  receiveEvent(EventCode.personPicked, { selectPerson: { id: '1005', nickname: '林小红' }, choice_type: 1 });
  await screen.findByText('林小红');
  expect(screen.queryByText(question)).toBeNull();
  receiveEvent(EventCode.pickClosed, {});
  await screen.findByText(question);
  await user.press(screen.getByText('确定'));
  await waitForHeading('导数.mp4');
  expect(screen.queryByText(question)).toBeNull();
});
