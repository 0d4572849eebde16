/*
 * Drives the course page through the whole app against a simulated school, whose answers the tests
 * change, delay or make fail. Each test signs in by phone number, opens the course list and then
 * checks what is on screen, in the store or among the recorded requests. The order of steps
 * matters in many of them: a failure or delay has to be set up before the action that sends the
 * request, and the helpers that wait let the answers arrive before anything is counted.
 */
import { fireEvent } from '@testing-library/react-native';
import { HomeActions } from '#/actions';
import { HomeApi } from '#/net/api';
import { setCourseCollect } from '#/parts/course/setCourseCollect';
import { getRouter, pop } from '#/session/navigation';
import { dispatchAsync, readState } from '#/session/session';
import { openApp, startAs, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { setNetwork } from '../../../test/native';
import { school } from '../../../test/school';

/**
 * Waits for `shown` before handing over, so the first list has loaded when a test goes on. A user
 * without 高等数学 has to pass another text that the page will show.
 */
async function openCourses(phone: string, shown = '高等数学') {
  await startAs(phone);
  const { screen, user } = await openApp();
  await user.press(await screen.findByText('我的课程'));
  await screen.findByText(shown);
  // A string names a tab exactly, while a pattern also finds tabs whose label ends in a count,
  // such as 正在进行(2).
  const choose = async (name: string | RegExp) => user.press(await screen.findByRole('tab', { name }));
  return { screen, user, choose };
}

test('students first see the courses that they study, and can add courses only by joining', async () => {
  const { screen, user } = await openCourses('13800000011');
  await screen.findByText('正在进行(2)');
  expect(screen.queryByText('我教的课')).toBeNull();
  await user.press(screen.getByRole('button', { name: '添加课程' }));
  await screen.findByPlaceholderText('请输入课程编号');
});

test('if the counts fail to load, all tabs stay, without numbers', async () => {
  // Set for several requests, since the page asks for the counts again while it is open.
  await school.fail('mySiteCountNum', { status: 500, times: 9 });
  await school.fail('group/teacher/groups', { body: { success: true, data: [] } });
  await startAs('13800000001');
  const { screen, user } = await openApp();
  await user.press(await screen.findByText('我的课程'));
  await screen.findByText('暂无数据');
  screen.getByRole('tab', { name: '我教的课' });
  screen.getByRole('tab', { name: '正在进行' });
  // The page calls the user's courses empty only when the counts are known and add up to zero.
  // Here they are unknown, so the list's own 暂无数据 stands instead.
  expect(screen.queryByText('暂无课程')).toBeNull();
});

test('a list that fails to load can be retried, and reloads when the network is back', async () => {
  await startAs('13800000011');
  const { screen, user } = await openApp();
  // Enough requests are dropped that the pressed retry fails too, which leaves the return of the
  // network to bring the list.
  await school.fail('group/student/groups', { drop: true, times: 4 });
  await user.press(await screen.findByText('我的课程'));
  await user.press(await screen.findByText('重新加载'));
  await screen.findByText('加载失败');
  // The network has to go away first, so that its return is a change that the app can notice.
  setNetwork(false);
  setNetwork(true);
  await screen.findByText('高等数学');
});

test('a count that always differs from the list reloads it only when it changes', async () => {
  await openCourses('13800000011');
  const listed = async () => (await school.requests('group/student/groups')).length;
  // Replaces one answer of the count service, then asks for the counts as the page's poll would.
  // Waiting for idle lets a reload that follows finish before the requests are counted.
  const recount = async (s1: number) => {
    await school.fail('mySiteCountNum', { body: { code: 0, result: { s1, s2: 0, s3: 0, t1: 0, t2: 0, t3: 0 } } });
    await dispatchAsync(HomeActions.getTeamCountNum());
    await waitForIdle();
  };
  // The requests of the opening page must be over before the baseline is taken.
  await waitForIdle();
  const before = await listed();
  // The list has two courses. The first 9 differs and reloads it once, the second 9 is already
  // remembered and does nothing, and the later 8 is a new difference that reloads it again:
  // `before + 1`, then `before + 2`.
  await recount(9);
  await recount(9);
  expect(await listed()).toBe(before + 1);
  await recount(8);
  expect(await listed()).toBe(before + 2);
});

test('the list can be filtered by school and stage; choosing another state resets the filters', async () => {
  const { screen, choose } = await openCourses('13800000001');
  await choose('示范大学');
  expect(screen.queryByText('大学英语')).toBeNull();
  await choose('研究生');
  expect(screen.queryByText('高等数学')).toBeNull();

  // Choosing a state gives the list a new key, which discards the chosen school and stage. The
  // stage bar needs a chosen school, so 研究生 must be gone at the end.
  await choose(/^已结课/);
  await screen.findByText('大学物理');
  await choose(/^正在进行/);
  await screen.findByText('大学英语');
  expect(screen.queryByText('研究生')).toBeNull();
});

test('a page of visited courses that failed to load can be retried', async () => {
  const { screen, user, choose } = await openCourses('13800000001');
  await choose('访问的课');
  const first = await screen.findByText('概率论与数理统计');
  await school.fail('group/myVisited', { body: { success: false, code: 50001, message: '' } });
  await fireEvent(first, 'endReached');
  await waitForToast('没有权限。');
  await user.press(await screen.findByText('重新加载'));
  await waitUntil(({ home }) => home.courseVisitList.length === 14);
  // Page 1 loaded, page 2 failed, and the retry asked for page 2 again instead of starting over.
  expect((await school.requests('group/myVisited')).map(({ query }) => query.page_num)).toEqual(['1', '2', '2']);
});

test('returning from a visited course reloads the list in its full length', async () => {
  const { screen, user, choose } = await openCourses('13800000001');
  await choose('访问的课');
  const first = await screen.findByText('概率论与数理统计');
  await fireEvent(first, 'endReached');
  await waitUntil(({ home }) => home.courseVisitList.length === 14);
  await user.press(first);
  await waitUntil(() => getRouter().name === 'courseVisitDetail');
  pop();
  await waitUntil(async () => (await school.requests('group/myVisited')).length === 3);
  // Two pages of ten were loaded, so the reload asks for a single page of 20. A page of ten would
  // cut the 14 rows short and lose the user's place.
  expect((await school.requests('group/myVisited')).at(-1)?.query).toEqual({ page_num: '1', page_size: '20' });
  // The third request has only been sent so far; its answer must be in before the rows are
  // counted.
  await waitForIdle();
  expect(readState(({ home }) => home.courseVisitList)).toHaveLength(14);
});

test('a visited course of which the user is a member opens as their own', async () => {
  const { screen, user, choose } = await openCourses('13800000011');
  // Puts the course among the visited ones through the service, before the tab loads them.
  await HomeApi.groupVisit({ group_id: 'math', role_type: 'normal' });
  await choose('访问的课');
  await user.press(await screen.findByText('高等数学'));
  // Other visited courses open `courseVisitDetail`; this route and role 1 show that membership was
  // recognised.
  await waitUntil(() => getRouter().name === 'courseDetail');
  expect(readState(({ home }) => home.course.role)).toBe(1);
});

test('a course that is joined while the visited ones are on screen opens for a member', async () => {
  await school.change('courses', 'art', { join_type: 2 });
  const { screen, user, choose } = await openCourses('13800000011');
  await HomeApi.groupVisit({ group_id: 'art', role_type: 'normal' });
  await choose('访问的课');
  const row = await screen.findByText('西方艺术史');
  // The row was rendered before the user joined, so what it knows of the course is out of date.
  // Pressing it must still lead to the member's page.
  await HomeApi.joinGroupNoVerify({ group_id: 'art', class_id: 'art-1', role: 1 });
  await user.press(row);
  await waitUntil(() => getRouter().name === 'courseDetail');
  expect(readState(({ home }) => home.course.role)).toBe(1);
});

test('scrolling to the end of a list while it reloads does not bring back a removed course', async () => {
  const { screen, user, choose } = await openCourses('13800000001');
  await choose('收藏的课');
  await user.press(await screen.findByText('概率论与数理统计'));
  await user.press(await screen.findByRole('button', { name: '取消收藏' }));
  await waitForToast('取消收藏成功!');
  // Keeps the reload on its way long enough for the end of the old list to be reached. A next page
  // joined to the old rows would bring the removed course back.
  await school.delay('group/myCollect', 200);
  pop();
  await waitUntil(async () => (await school.requests('group/myCollect')).length === 2);
  await fireEvent(screen.getByText('Python程序设计'), 'endReached');
  await waitUntil(({ home }) => home.courseCollectList.length === 2);
});

test.each([
  ['its own members', '2', '该课程仅对课内成员公开，无法访问'],
  ['people of the school', '3', '该课程仅对校内成员公开, 无法访问'],
])('a collected course that is now only for %s says so, and can be removed', async (_, public_type, reason) => {
  // This user's page is recognised by the 加入课程 text, as the default course is not awaited here.
  const { screen, user, choose } = await openCourses('13800000041', '加入课程');
  // Collected while it can still be visited; the restriction comes afterwards, so the list holds a
  // course that no longer opens.
  await setCourseCollect('site-art', true);
  await school.change('courses', 'art', { public_type });
  await choose('收藏的课');
  await user.press(await screen.findByText('西方艺术史'));
  await screen.findByText(reason);
  await user.press(screen.getByText('取消收藏'));
  await waitUntil(() => !screen.queryByText('西方艺术史'));
});

// A press brings up the menu only for a private course, since other collected courses open. The
// user's own course therefore needs a long press.
test.each([
  ['has become private', { public_type: '1' }, 'press'],
  ["is the user's own now", {}, 'longPress'],
] as const)('a collected course that %s can be removed in the list', async (_, change, touch) => {
  const { screen, user, choose } = await openCourses('13800000001');
  // Collecting goes by `site_id`, not by the course's `id`, so it is looked up among the taught
  // courses that have loaded.
  const { site_id = '' } = readState(({ home }) => home.courseTeachList.find(({ id }) => id === 'math')) ?? {};
  await setCourseCollect(site_id, true);
  await school.change('courses', 'math', change);
  await choose('收藏的课');
  await user[touch](await screen.findByText('高等数学'));
  await user.press(await screen.findByText('取消收藏'));
  await waitForToast('取消收藏成功!');
  await waitUntil(() => !screen.queryByText('高等数学'));
});

test('private courses do not open; the creator of a course can delete it', async () => {
  const { screen, user } = await openCourses('13800000001');
  await user.press(screen.getByText('线性代数'));
  await waitForToast('该课程未公开，无法访问');
  await user.longPress(screen.getByText('公共选修'));
  await user.press(await screen.findByText('删除课程'));
  await user.press(await screen.findByText('确认'));
  // Waits for the new count in the tab; by then the deleted course must have left the list as
  // well.
  await screen.findByText('正在进行(4)');
  expect(screen.queryByText('公共选修')).toBeNull();
});
