/*
 * Opens the visitor's page in the whole app against the test server `school` and checks what users
 * see, which requests are sent and which screens stay open. Each test signs in with `openAs`,
 * pushes the page and then waits for toasts, texts or state, since the answers arrive
 * asynchronously. Changes and failures of the server are set before the step that they should
 * affect.
 */
import { HomeApi } from '#/net/api';
import { push } from '#/session/navigation';
import { readState, session } from '#/session/session';
import { openApp, openScreenNames, startAs, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

const STUDENT = '13800000011';
/**
 * An entry as the platform's lists give it: `siteId` but no course id, so the page has to look it
 * up.
 */
const art = { siteId: 'site-art', siteName: '西方艺术史', name: '西方艺术史', teachers: '何老师', creator: 'other' };

async function openAs(phone: string) {
  await startAs(phone);
  const { screen, user, press } = await openApp();
  // Tests push a page soon after this, so the user has to be loaded by then.
  await waitUntil(({ auth }) => auth.user.userId);
  return { screen, user, press };
}
const sent = async (path: string) => (await school.requests(path)).at(-1);

test('a visitor can view a course, collect it and join it; its data is cleared when the page closes', async () => {
  await school.change('courses', 'art', { join_type: 2 });
  const { screen, user, press } = await openAs(STUDENT);
  push('courseVisitDetail', { item: { ...art, join_type: 2 } as never, isDiscover: true });
  await press('收藏');
  await waitForToast('收藏成功!');
  // The token has to exist before it can be compared with the header of the recorded visit.
  await waitUntil(() => session.access_group_token);
  await waitUntil(async () => (await school.requests('statistics/group/visit')).length);
  expect((await sent('statistics/group/visit'))?.headers['x-course-access']).toBe(session.access_group_token);

  await user.press(await screen.findByRole('tab', { name: '课程内容' }));
  await waitUntil(({ home }) => home.courseResources.length);
  await user.press(screen.getByRole('tab', { name: '课程概况' }));
  await press('申请加入');
  await press('确定');
  await waitForToast('已加入开放群组');
  await waitUntil(() => openScreenNames() === 'root');
  // Late answers could still write to the store after the page has closed, so the check waits for
  // them.
  await waitForIdle();
  expect(session.access_group_token).toBeNull();
  expect(readState(({ home }) => [home.course, home.courseResources, home.courseOutlines])).toEqual([{}, [], []]);
});

// The first case breaks two rules at once and shows that archiving is reported before the ban on
// joining.
test.each([
  [{ filed: 1, join_type: 3 }, '课程已归档'],
  [{ lock: 2 }, '课程已锁定'],
  [{ join_type: 3 }, '禁止加入'],
  [{ end_time: '2020-01-01 00:00:00' }, '课程已经结课，不允许操作'],
])('a course with %o can not be joined', async (course, reason) => {
  const { press } = await openAs(STUDENT);
  push('courseVisitDetail', { item: { id: 'art', site_id: 'site-art', name: '西方艺术史', ...course } });
  await press('申请加入');
  await waitForToast(reason);
});

test('the overview of a course shows even if its resources fail to load', async () => {
  const { screen, user } = await openAs(STUDENT);
  // Access is still granted, so the overview is complete and only the second tab shows the
  // failure.
  await school.fail('resource/queryCourseResources', { drop: true });
  push('courseVisitDetail', { item: { id: 'art', site_id: 'site-art', name: '西方艺术史' } });
  await screen.findByText('教学目标');
  await user.press(screen.getByRole('tab', { name: '课程内容' }));
  await screen.findByText('加载失败');
});

test('if the request for access fails, it can be retried on the overview', async () => {
  const { screen, press } = await openAs(STUDENT);
  await school.fail('access/authorization', { drop: true });
  push('courseVisitDetail', { item: { id: 'art', site_id: 'site-art', name: '西方艺术史' } });
  await screen.findByText('加载失败');
  // The failure has to be over by now: the same request must succeed this time.
  await press('重新加载');
  await screen.findByText('教学目标');
});

test('a private course shows no content to visitors, but they can apply to join it', async () => {
  const { screen, press } = await openAs(STUDENT);
  push('courseVisitDetail', { item: { id: 'algebra', site_id: 'site-algebra', name: '线性代数' } });
  await waitForToast('访客角色没有权限。');
  await waitForIdle();
  // The refused query counts as a success with no rows, so no retry is offered.
  expect(screen.queryByText('加载失败')).toBeNull();
  await press('申请加入');
  await screen.findByText('申请设置');
});

test('a user from outside the school is asked to join the school first', async () => {
  // Set on the server only: the item passed to the page doesn't mention it, so the reason must
  // come from the answer to the application.
  await school.change('courses', 'art', { public_type: '3' });
  const { screen, press } = await openAs('13800000041');
  push('courseVisitDetail', { item: { id: 'art', site_id: 'site-art', name: '西方艺术史', join_type: 1 } });
  await press('申请加入');
  await press('确定');
  await screen.findByText('该课程仅面向本校师生，请先加入学校。');
});

test('a user who has become a member meanwhile enters the course instead of joining it', async () => {
  await school.change('courses', 'art', { join_type: 2 });
  const { press } = await openAs(STUDENT);
  push('courseVisitDetail', { item: { id: 'art', site_id: 'site-art', name: '西方艺术史', join_type: 1 } });
  await press('申请加入');
  // Joins behind the open dialog, so the application then meets an existing membership.
  await HomeApi.joinGroupNoVerify({ group_id: 'art', class_id: 'art-1', role: 1 });
  await press('确定');
  await waitUntil(() => openScreenNames() === 'root,courseDetail');
});

test('a visitor who is refused leaves the course; a member enters it with their own role', async () => {
  await openAs('13800000001');
  // Access itself succeeds here; the refusal comes with the record of the visit.
  await school.fail('statistics/group/visit', { body: { success: false, code: 3003117, message: 'no' } });
  push('courseVisitDetail', { item: { id: 'art', site_id: 'site-art', name: '西方艺术史' } });
  await waitForToast('该课程仅对校内成员公开, 无法访问');
  await waitUntil(() => openScreenNames() === 'root');

  // The same entry with the site of a course to which this user belongs; `replace` leaves no
  // visitor's page in the stack.
  push('courseVisitDetail', { item: { ...art, siteId: 'site-math' } as never, isDiscover: true });
  await waitUntil(() => openScreenNames() === 'root,courseDetail');
  await waitUntil(({ home }) => home.course.role === 3 && home.courseMembers.length);
});
