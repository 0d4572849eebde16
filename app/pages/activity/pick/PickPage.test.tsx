/*
 * Drives the picking pages through the whole app against a simulated school, then checks both the
 * screen and the requests that the school received. `open` brings a test to the start page of one
 * way of picking, and `sent` reads back the bodies for a path in the order they came. Failures and
 * delays are set on the school just before the step they should hit, because earlier requests
 * would use them up. Two students, 陈小明 and 林小红, make up the class, which is why the expected
 * numbers are small.
 */
import { HomeActions } from '#/actions';
import type { Course, LiveClass } from '#/domain/records';
import { UNREACHABLE } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { wait } from '#/platform/wait';
import { getRouter, goBack, push } from '#/session/navigation';
import { dispatchAsync, readState } from '#/session/session';
import { openAppInCourse, startAs, waitForHeading, waitForIdle, waitForToast, waitUntil } from '../../../../test/app';
import { school } from '../../../../test/school';
import { BACKOFF_MS, fixRandom, holdTimeouts, shortenIntervals } from '../../../../test/timers';
import type { PickRoute } from './ways';

const math = { id: 'math', name: '高等数学', role: 3 } as Course;
/**
 * What the bodies have in common: the id of the live class is sent as `course_id`, and that of the
 * course as `group_id`.
 */
const place = { group_id: 'math', course_id: 'class-1' };
const item = { id: 'class-1', group_id: 'math' } as LiveClass;
/**
 * Counts tries, not successes: a request whose response was lost or which was dropped is in the
 * list as well.
 */
const sent = async (path: string) => (await school.requests(path)).map(({ body }) => body);

/** Speeds up the timers of the games. */
beforeEach(() => shortenIntervals([300, 500]));
// A rating that is still in flight would reach the next test's school.
afterEach(waitForIdle);

/**
 * Loads what the pages read from the store, then goes through the menu as a teacher would. It
 * returns the tools of the app plus `choose`, which switches tabs.
 */
async function open(route: PickRoute, title: string) {
  const { screen, user, press } = await openAppInCourse('13800000001', math);
  await Promise.all([
    dispatchAsync(HomeActions.querySubGroupSchemaList({ group_id: 'math' })),
    dispatchAsync(HomeActions.getClassList({ group_id: 'math' })),
    dispatchAsync(HomeActions.getGroupMembers({ group_id: 'math' })),
  ]);
  // Groups are loaded for each schema; going on earlier would let a test start with only some of
  // them in the store.
  await waitUntil(({ home }) => home.subgroupList.length === home.subgroupSchemaList.length);
  push('coursePickAns', { item, class_ids: ['math-1'] });
  const choose = async (name: string) => user.press(await screen.findByRole('tab', { name }));
  await press(title);
  await waitForHeading(title);
  // Two pages could share a heading, so the route is checked, too.
  expect(getRouter().name).toBe(route);
  return { screen, user, press, choose };
}

// With only online students allowed, 林小红 is the one candidate, which makes the random pick
// predictable.
test('an online student is picked at random and rated; a refused rating leaves the stars unchanged', async () => {
  const { screen, user, press } = await open('courseRandomPick', '随机选人');
  await user.press(await screen.findByRole('checkbox', { name: '仅选在线学生' }));
  await press('开始随机选人');
  await screen.findByText('0星');
  // The tabs are hidden during a run, so the teacher can't switch away from an open card.
  expect(screen.queryByRole('tab', { name: '选小组' })).toBeNull();
  const target = { assign_to_name: '林小红', assign_to_id: '1005' };
  // Compared in full, so an extra or a missing field fails the test.
  expect(await sent('course/pickStudent')).toEqual([
    { ...place, pick_type: 2, choice_type: 1, operator: { nickname: '王老师' }, target },
  ]);

  await user.press(screen.getByRole('radio', { name: '4星' }));
  await screen.findByText('4星');
  await school.fail('updatePickEvaluate', { body: { success: false, code: 50001, message: '' } });
  await user.press(screen.getByRole('radio', { name: '2星' }));
  // The pick itself sends the first rating, with 0 stars; then come the 4 and the refused 2, which
  // makes three.
  await waitUntil(async () => (await sent('updatePickEvaluate')).length === 3);
  await waitForIdle();
  // The page has to fall back to 4, the last rating that the server accepted.
  expect(screen.getByRole('radio', { name: '4星', checked: true })).toBeTruthy();
  await press('返回');
  await screen.findByText('开始随机选人');
  await waitUntil(async () => (await sent('closePickStudent')).length);
});

// The last column is how often the card is closed. A refused pick showed nothing, so 0; if only
// the response was lost, the class may see a card that the teacher doesn't, so it must be closed
// once.
test.each([
  ['a refused pick', { body: { success: false, code: 50001, message: '' } }, '没有权限。', 0],
  ['a pick that only the class has seen', { unheard: true }, UNREACHABLE, 1],
])('after %s the page can be used again, and no phone shows a card', async (_, trouble, toast, closed) => {
  const { screen, press } = await open('courseRandomPick', '随机选人');
  await school.fail('course/pickStudent', trouble);
  await press('开始随机选人');
  await waitForToast(toast);
  await screen.findByRole('tab', { name: '选小组' });
  await waitForIdle();
  // Not even the first rating with 0 stars may go out for a pick that failed.
  expect(await sent('updatePickEvaluate')).toEqual([]);
  expect(await sent('closePickStudent')).toHaveLength(closed);
});

// Calls the API directly, without a page, because the order of the requests is what counts.
test('the next pick waits until the card before it has closed, but not for its stars', async () => {
  await startAs('13800000001');
  const target = { assign_to_name: '林小红', assign_to_id: '1005' };
  const arrived: string[] = [];
  const note = (name: string) => () => arrived.push(name);
  // The delays tell the cases apart: the pick has to wait for the close at 200 ms, but would
  // arrive last if it also waited for the stars at 1000 ms.
  await school.delay('updatePickEvaluate', 1000);
  await school.delay('closePickStudent', 200);
  await Promise.all([
    HomeApi.updatePickEvaluate({ activity_id: 'pick-1', star: 5, target }).then(note('stars')),
    HomeApi.closePickStudent(place).then(note('closed')),
    HomeApi.pickCourseStudent({ ...place, pick_type: 1, choice_type: 1, operator: { nickname: '' }, target }).then(
      note('next'),
    ),
  ]);
  expect(arrived).toEqual(['closed', 'next', 'stars']);
});

// The school took the 5 stars but its answer got lost, so the same rating arrives twice. That does
// no harm, as it sets a value and doesn't add to one.
test('a rating whose response was lost is sent again, without an error toast', async () => {
  const { screen, user, press } = await open('courseRandomPick', '随机选人');
  await press('开始随机选人');
  await screen.findByText('0星');
  await school.fail('updatePickEvaluate', { unheard: true });
  await user.press(screen.getByRole('radio', { name: '5星' }));
  await screen.findByText('5星');
  expect(await sent('updatePickEvaluate')).toMatchObject([{ star: 0 }, { star: 5 }, { star: 5 }]);
  expect(screen.queryByText('网络请求失败，请检查网络！')).toBeNull();
});

// The first round lets the retry run, the second makes a new pick before it. Both use the same
// page, so the second also shows that a finished retry leaves nothing behind.
test('a card that could not be closed is closed later, unless somebody else has been picked', async () => {
  const { screen, press } = await open('courseRandomPick', '随机选人');
  fixRandom();
  // Holds back the timer of the first retry, so that the test decides when it fires; a fixed
  // random value keeps its delay predictable.
  const tries = holdTimeouts(BACKOFF_MS[0]);
  for (const isPickedAgain of [false, true]) {
    await press('开始随机选人');
    await screen.findByText('0星');
    // One call makes two tries before it gives up, so both have to be dropped for `closeCard` to
    // start waiting.
    await school.fail('closePickStudent', { drop: true, times: 2 });
    // Read before the card is closed, so that each round counts only its own requests.
    const { length } = await sent('closePickStudent');
    await press('返回');
    await waitUntil(() => tries.length);
    if (isPickedAgain) {
      await press('开始随机选人');
      await screen.findByText('0星');
    }
    tries.pop()?.();
    await waitForIdle();
    // Two dropped tries and the later one make 3. After a new pick, the held timer still fires,
    // but `closeCard` finds that its request is no longer the latest and sends nothing: 2.
    expect(await sent('closePickStudent')).toHaveLength(length + (isPickedAgain ? 2 : 3));
  }
});

// The first step back falls into the 500 ms of the pick and must be ignored; the second comes with
// the card open and closes it.
test('going back has no effect while a pick is in flight: the class would keep the card', async () => {
  const { screen, press } = await open('courseRandomPick', '随机选人');
  await school.delay('course/pickStudent', 500);
  await press('开始随机选人');
  // Either student may be drawn, so the test waits for whichever name shows.
  await waitUntil(() => screen.queryByText('陈小明') ?? screen.queryByText('林小红'));
  // Makes sure that the pick is really on its way before going back.
  await waitUntil(async () => (await sent('course/pickStudent')).length);
  goBack();
  await screen.findByText('0星');
  goBack();
  await screen.findByText('开始随机选人');
  await waitUntil(async () => (await sent('closePickStudent')).length);
});

// Two drops cover the request and its automatic second try. The tabs are still there afterwards,
// so no run has begun.
test('if the students fail to load, the page shows an error, not an empty class', async () => {
  const { screen, press } = await open('courseAppointPick', '指定选人');
  await school.fail('queryCourseOnlineUsers', { drop: true, times: 2 });
  await press('开始指定选人');
  await waitForToast('网络请求失败，请检查网络！');
  await screen.findByRole('tab', { name: '选小组' });
  // This text is what the list shows for an empty pool, and would pass a network error off as a
  // class without students.
  expect(screen.queryByText('暂无成员')).toBeNull();
});

// The stars have to outlive the list, which is removed when the teacher goes back to the start
// page.
test('the list still shows the stars when it is opened again', async () => {
  const { screen, user, press } = await open('courseAppointPick', '指定选人');
  await press('开始指定选人');
  await press('陈小明');
  await screen.findByText('0星');
  await user.press(await screen.findByRole('radio', { name: '3星' }));
  await screen.findByText('3星');
  // The phone's back key goes one step back, too.
  goBack();
  // The second step back must wait until the card is gone, or it would be spent on the card, too.
  await waitUntil(() => !screen.queryByText('表现评星'));
  await waitUntil(async () => (await sent('closePickStudent')).length);
  goBack();
  await press('开始指定选人');
  await screen.findByText('3星');
  // `getByText` fails on more than one match, so exactly one of the two students is without a
  // rating.
  expect(screen.getByText('未评星')).toBeTruthy();
});

// The first schema has groups, but all of them are empty, so it is refused with a toast and the
// teacher can choose another.
test('a group is picked from its schema, and its members show', async () => {
  const { screen, user, press, choose } = await open('courseAppointPick', '指定选人');
  await choose('选小组');
  await user.press(await screen.findByRole('radio', { name: /自由组队/ }));
  await press('开始指定选组');
  await waitForToast('当前分组方案没有成员');
  await user.press(await screen.findByRole('radio', { name: /学习小组/ }));
  await press('开始指定选组');
  await press('第01组');
  // The card names the schema as well as the group, because a name such as 第01组 says little on its
  // own.
  await screen.findByText('学习小组-第01组');
  await screen.findByText('小组成员：陈小明');
});

// Doesn't use `open`, which waits until the groups of all schemas are in the store and would never
// get past that here.
test('groups that failed to load are not shown as 0', async () => {
  const { screen, user } = await openAppInCourse('13800000001', math);
  // Enough failures for each attempt in this test: on loading, on choosing the schema and on
  // starting.
  await school.fail('querySubgroupGroup', { drop: true, times: 100 });
  push('courseRandomPick', { item, class_ids: ['math-1'] });
  await user.press(await screen.findByRole('tab', { name: '选小组' }));
  await user.press(await screen.findByRole('radio', { name: /学习小组/ }));
  expect(screen.queryByText('0')).toBeNull();
  // Starting asks the server once more, as the store has no groups to offer, and reports the
  // failure instead of an empty schema.
  await user.press(screen.getByRole('button', { name: '开始随机选组' }));
  await waitForToast('网络请求失败，请检查网络！');
});

// Two students mean two turns: the first opens an activity, the second is passed on within it.
test('passing the flower on stays within one activity, which ends once everybody was picked', async () => {
  const { screen, press } = await open('courseDrumFlower', '击鼓传花');
  await press('开始击鼓传花');
  await press('暂停');
  await screen.findByText('0星');
  await press('返回');
  await press('继续');
  await press('暂停');
  await screen.findByText('0星');
  const [first] = await sent('course/pickStudent');
  const [second] = await sent('course/pickPassing');
  // The second request names an activity where the first names a kind of pick, since it continues
  // what the first began.
  expect([first, second]).toMatchObject([{ pick_type: 3 }, { activity_id: expect.any(String) }]);
  expect((first as { target: object }).target).not.toEqual((second as { target: object }).target);
  // Closing the second card leaves nobody waiting, so the page returns to its start without
  // another press.
  await press('返回');
  await waitForToast('本轮击鼓传花已结束');
  await screen.findByText('开始击鼓传花');
});

// The 2000 ms outlast the next turn, so the 5 stars of the first student are still in flight when
// the second is picked.
test('stars that are in flight when the flower is passed on are not lost', async () => {
  const { screen, user, press } = await open('courseDrumFlower', '击鼓传花');
  await press('开始击鼓传花');
  await press('暂停');
  await screen.findByText('0星');
  await school.delay('updatePickEvaluate', 2000);
  await user.press(screen.getByRole('radio', { name: '5星' }));
  await press('返回');
  await press('继续');
  await press('暂停');
  await screen.findByText('0星');
  await waitForIdle();
  expect(readState(({ home }) => home.remindSetting.icon)).not.toBe('close');
  // The order matters: the 5 arrives between the two first ratings of 0, so it was neither dropped
  // nor overtaken.
  expect(await sent('updatePickEvaluate')).toMatchObject([{ star: 0 }, { star: 5 }, { star: 0 }]);
});

// Calling 陈小明 again must not send another rating of 0, which would wipe out the 3 stars.
test('students are called up in a random order, and keep their stars when called up again', async () => {
  const { screen, user, press } = await open('courseRandomNumber', '随机排位');
  await press('开始随机排位');
  await press('陈小明');
  await user.press(await screen.findByRole('radio', { name: '3星' }));
  await screen.findByText('3星');
  await press('返回');
  await waitUntil(() => !screen.queryByText('表现评星'));
  await press('陈小明');
  await screen.findByText('表现评星');
  await waitForIdle();
  expect(await sent('updatePickEvaluate')).toMatchObject([{ star: 0 }, { star: 3 }]);
  // With two students the number is 1 or 2. The empty object matches any body and only fixes the
  // count at two calls.
  expect(await sent('pickRandomNumber')).toMatchObject([
    { choice_type: 1, random_numbers: [{ no: expect.stringMatching(/^[12]$/), id: '1004', class_id: 'math-1' }] },
    {},
  ]);
});

// Here the rating is the slow request, and closing has to wait for it.
test('the card of a random order closes only after its last rating, which would open it again', async () => {
  const { screen, user, press } = await open('courseRandomNumber', '随机排位');
  await press('开始随机排位');
  await press('陈小明');
  await screen.findByText('0星');
  await school.delay('updatePickEvaluate', 1000);
  await user.press(screen.getByRole('radio', { name: '4星' }));
  await press('返回');
  await waitUntil(async () => (await sent('updatePickEvaluate')).length === 2);
  // Well within the 1000 ms of the rating: a close that didn't wait would have been sent by now.
  await wait(300);
  expect(await sent('closePickStudent')).toEqual([]);
  await waitUntil(async () => (await sent('closePickStudent')).length);
});

// Only the fifth of eight rows is filled in. The blank ones are shuffled, too, so its number can
// be anything from 1 to 8.
test('items that the teacher types are shuffled, too', async () => {
  const { screen, user, press, choose } = await open('courseRandomNumber', '随机排位');
  await choose('排其他');
  await press('No.5 请输入排序内容');
  await user.type(await screen.findByPlaceholderText('请输入排序内容'), '第一题');
  await press('确定');
  await press('开始随机排位');
  // The label still shows the position from before the shuffle, so the item can be found wherever
  // it landed.
  await press('No.5');
  await waitUntil(async () => (await sent('pickRandomNumber')).length);
  expect(await sent('pickRandomNumber')).toMatchObject([
    { choice_type: 3, random_numbers: [{ no: expect.stringMatching(/^[1-8]$/), name: '第一题' }] },
  ]);
  await press('返回');
  // Back in the editor the text has moved to its shuffled place, under a new label.
  await screen.findByRole('button', { name: /^No\.\d 第一题$/ });
  await waitUntil(async () => (await sent('closePickStudent')).length);
  // Items that were used need no warning about unsaved text.
  goBack();
  await waitUntil(() => getRouter().name === 'coursePickAns');
});
