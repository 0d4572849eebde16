/*
 * Checks the home of a course in the running app: entering and resuming live classes, changes of
 * teaching class, reloading after a reconnect, the member limit, and the end settings. openCourse
 * signs in and opens the course; the tests then alter the records of the test school or make its
 * requests fail, and look at the route, the store or the screen. A record changed while the course
 * is open has to be brought to the app's notice, so those tests also clear the stored live class,
 * mark the data stale or send an event.
 */
import { HomeActions, ImActions } from '#/actions';
import { type Course, EventCode } from '#/domain/records';
import { CREATOR } from '#/domain/roles';
import { HomeApi } from '#/net/api';
import { markStale } from '#/net/connectivity';
import { beginClass } from '#/parts/course/liveClass';
import { getRouter, pop, push } from '#/session/navigation';
import { dispatch, readState } from '#/session/session';
import { openApp, startAs, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

/** Opens a course as a message does: the lists of courses have not been loaded. */
async function openCourse(phone: string, group_id: string) {
  await startAs(phone);
  const { screen, user } = await openApp();
  await waitUntil(() => getRouter().name === 'Home');
  // Asks the API directly instead of dispatching an action, so the course reaches the screen
  // through the route alone and the lists in the store stay unloaded.
  const answer = await HomeApi.queryGroup({ group_id });
  // Stops at once with the id in the message, instead of timing out later on a screen without
  // data.
  if (!answer?.success) throw new Error(`No course ${group_id}`);
  push('courseDetail', { item: answer.data });
  // Waits for the text before pressing, so callers need not know whether it has loaded yet.
  const press = async (name: string) => user.press(await screen.findByText(name));
  return { screen, user, press };
}

test('the home of a course that is in no loaded list is updated, too', async () => {
  const { screen, user, press } = await openCourse('13800000001', 'english');
  await user.press(await screen.findByLabelText('公开设置'));
  await press('新增资源默认公开');
  await press('确定');
  await waitForToast('设置成功');
  // With no list holding this course, the change has to arrive in the current course of the store
  // itself.
  expect(readState(({ home }) => home.course.is_resource_auto_public)).toBe(true);

  // After the class has been started and left again, the home must offer to enter it, not to start
  // another.
  await press('开始上课');
  await waitUntil(() => getRouter().name === 'courseTeacherClass');
  pop();
  await screen.findByText('进入课堂');
});

// The signed-in teacher is 1001. A class created by 1002 therefore opens as a preview, and one
// created by 1001 opens for teaching.
test.each([
  ['opened by another teacher can only be watched, also if the user opens one at the same moment', '1002', true],
  ['opened by the teacher on a computer is resumed', '1001', false],
])('a class %s', async (_, creator, isPreview) => {
  const { press, screen } = await openCourse('13800000001', 'math');
  await school.change('liveClasses', 'class-1', { creator });
  await screen.findByText('进入课堂');
  // The stored live class may have been read before its creator was changed, so it is emptied
  // before the press.
  dispatch(HomeActions.setLiveClass({}));
  await press('进入课堂');
  await waitUntil(() => getRouter().name === 'courseTeacherClass');
  expect(getRouter().params).toMatchObject({ isPreview });
  pop();

  // Starts a class although one is already running. If it belongs to another teacher, the user
  // ends up in the preview with a toast; otherwise the class opens with the chosen class_ids. The
  // promise is not awaited, as the test follows the route instead.
  void beginClass({ item: { id: 'math', name: '高等数学' }, class_ids: ['math-1'] });
  await waitUntil(() => getRouter().name === 'courseTeacherClass');
  expect(getRouter().params).toMatchObject(isPreview ? { isPreview } : { class_ids: ['math-1'] });
  if (isPreview) await waitForToast('李助教已经开启了课堂，您可以观看');
  // In both cases the screen has to arrive at the courseware that the running class is showing.
  await waitUntil(({ im }) => im.playCourseware.node_id === 'math-quiz');
});

test('after the end of its course, a live class can only be entered by its teacher, to end it', async () => {
  // An end in 2020 makes the course an ended one, whatever day the test runs on.
  await school.change('courses', 'math', { end_time: '2020-01-01 00:00:00' });
  await school.change('liveClasses', 'class-1', { creator: '1002' });
  const { press } = await openCourse('13800000001', 'math');
  // The class belongs to 1002 here, so the signed-in teacher is refused and stays on the home of
  // the course.
  await press('进入课堂');
  await waitForToast('课程已经结课，不允许操作');
  expect(getRouter().name).toBe('courseDetail');
  // With the same teacher as creator, the class opens for teaching despite the ended course.
  await school.change('liveClasses', 'class-1', { creator: '1001' });
  dispatch(HomeActions.setLiveClass({}));
  await press('进入课堂');
  await waitUntil(() => getRouter().name === 'courseTeacherClass');
  expect(getRouter().params).toMatchObject({ isPreview: false });
});

// In the first case the class runs from the start, and only a reload can bring the news. In the
// second it has an end in 2020 until the student has moved, and a classBegun message announces it.
test.each<[string, string | null, () => void]>([
  ['while the live class runs', null, () => markStale()],
  [
    'before the live class begins',
    '2020-01-01 00:00:00',
    () => dispatch(ImActions.textMessageReceive({ msgCode: EventCode.classBegun, msgBody: { group: { id: 'math' } } })),
  ],
])('a student who is moved into its teaching class %s can enter it', async (_, end_time, happens) => {
  await school.change('members', 'math-1', { class_id: 'math-2' });
  await school.change('liveClasses', 'class-1', { end_time });
  const { screen, press } = await openCourse('13800000011', 'math');
  await press('我知道了');
  // The entry must be missing because the student is in math-2, not because the data is still
  // loading.
  await waitForIdle();
  expect(screen.queryByText('进入课堂')).toBeNull();

  // The records change first and the signal follows, since the reload it sets off has to find the
  // new state.
  await school.change('members', 'math-2', { class_id: 'math-1' });
  await school.change('liveClasses', 'class-1', { end_time: null });
  happens();
  await screen.findByText('进入课堂');
});

test('after a reconnect each list is requested once, also the one on screen', async () => {
  const { screen } = await openCourse('13800000001', 'math');
  await screen.findByText('教学进度.pdf');
  // Puts a second screen on top of the home, so that both are mounted when the data goes stale and
  // could each ask for the same lists.
  push('courseGroup', { item: { id: 'math' } as Course });
  await waitUntil(() => getRouter().name === 'courseGroup');
  await waitForIdle();
  const lists = ['queryCourseResources', 'group/queryMembers', 'group/class/list', 'querySubgroupSchema'];
  const count = () => Promise.all(lists.map(async (path) => (await school.requests(path)).length));
  const before = await count();
  markStale();
  // Waits for every list to be requested again, then for quiet, so that surplus requests are
  // counted too. Starting from 1, 1, 1, 1 the result must be 2, 2, 2, 2; a single 3 fails the
  // test.
  await waitUntil(async () => (await count()).every((times, list) => times > Number(before[list])));
  await waitForIdle();
  expect(await count()).toEqual(before.map((times) => times + 1));
});

test('teachers of a course with too many members are told what they can still do', async () => {
  // Lowers the limit to one member, so the course with four members opened below is over it.
  await school.fail('jx-iresource/config', { body: { success: true, data: { group_member_number: 1 } }, times: 9 });
  const { screen } = await openCourse('13800000001', 'english');
  // Another course is opened first to get the limit into the store, then closed. The large course
  // is pushed once the current course has been cleared.
  await waitUntil(({ home }) => home.courseConfig.group_member_number === 1);
  pop();
  await waitUntil(({ home }) => !home.course.id);
  push('courseDetail', { item: { id: 'math', role: CREATOR, member_count: 4 } });
  await screen.findByText('提示：');
  screen.getByText(/仅支持拆课、成员管理等部分操作/);
});

test('a running course opens although its end settings fail to load', async () => {
  await school.fail('group/filed/setting', { drop: true, times: 2 });
  const { screen, press } = await openCourse('13800000011', 'math');
  await press('我知道了');
  await screen.findByText('教学进度.pdf');
  // The absence of an error only means something after the failing requests are over.
  await waitForIdle();
  expect(screen.queryByText('加载失败')).toBeNull();
});

test('students can open an ended course only once its end settings have loaded', async () => {
  await school.change('courses', 'math', { end_time: '2020-01-01 00:00:00' });
  await school.fail('group/filed/setting', { drop: true, times: 2 });
  const { screen, press } = await openCourse('13800000011', 'math');
  await press('我知道了');
  await screen.findByText('加载失败');
  // Until the end settings are known, the student must not see the contents. The failure covers
  // two requests, so the reload afterwards succeeds.
  expect(screen.queryByText('教学进度.pdf')).toBeNull();
  await press('重新加载');
  await screen.findByText('教学进度.pdf');
});
