/*
 * Drives the portrait, recommendation, supervisor feedback and wrong answer pages through the
 * running app. `openAs` enters a course with a given role; a test then pushes a screen and checks
 * its texts, the address of its web page or the requests made. The `school` helper makes chosen
 * requests fail, delays them or answers with a given body, and has to be set up before the request
 * it should affect.
 */
import { HomeActions } from '#/actions';
import type { Course } from '#/domain/records';
import { getRouter, push } from '#/session/navigation';
import { dispatch, readState } from '#/session/session';
import { openAppInCourse, openScreenNames, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

const math = { id: 'math', name: '高等数学', site_id: 'site-math', school_id: '1' } as Course;
const TEACHER = '13800000001';
const STUDENT = '13800000011';

async function openAs(phone: string, role: number, course: Partial<Course> = {}) {
  // The role comes last, so the overrides for the course cannot replace it.
  const item = { ...math, ...course, role };
  const { screen, user, press } = await openAppInCourse(phone, item);
  // The detail page takes its first member from this id, so it has to be in the store before a
  // screen is pushed.
  await waitUntil(({ auth }) => auth.user.id);
  /** The address of the web page on screen. */
  const address = () => {
    // Web views are recognised by their props. The last one in the tree counts, since screens
    // below may hold others; without any, the result is an empty string and `includes` still
    // works.
    const views = screen.container.queryAll(({ props }) => 'source' in props && 'onMessage' in props);
    return JSON.stringify(views.at(-1)?.props.source) ?? '';
  };
  return { screen, user, press, address, item };
}

test('a student sees their own portrait, and can open the recommended resources', async () => {
  const { screen, user, press, address, item } = await openAs(STUDENT, 1);
  push('courseStudy', { item });
  await press('我的画像');
  await waitUntil(() => address().includes('#/memberPortrait?group_id=math&&user_id=1004&&role=1'));
  await screen.findByText(/^陈小明，.*签到/);
  // The drawer button is absent because the page hides it when the route names a `user_id`.
  expect(screen.queryByRole('button', { name: '成员列表' })).toBeNull();
  await press('关闭提醒');
  expect(screen.queryByText(/^陈小明，/)).toBeNull();

  const link = await screen.findByText('推荐给我的学习资源');
  // Set only now, because the link above depends on a successful answer to the same request.
  await school.fail('resource/recommend', { drop: true, times: 2 });
  await user.press(link);
  await screen.findByText('加载失败');
  // A failed request must not look like an empty list.
  expect(screen.queryByText('暂无推荐数据')).toBeNull();
  await user.press(await screen.findByText('重新加载'));
  await screen.findByText('极限的定义');
  await user.press(screen.getAllByText('点击查看')[1] as never);
  await waitUntil(() => openScreenNames().endsWith('courseResRecom,courseNoteWeb'));
  expect(JSON.stringify(getRouter().params)).toContain('mode=preview');
});

test('a teacher can switch between portraits; a late response for the previous member is ignored', async () => {
  const { screen, user, press, address, item } = await openAs(TEACHER, 3);
  push('coursePortrait', { item });
  await press('课堂教学活动轨迹');
  await waitForToast('移动端暂未开放课堂教学活动轨迹功能，请去web端查看。');
  // Holds back the teacher's advice, so that it is still on its way when a student is chosen.
  await school.delay('group/teaching/tip', 300);
  // The members have not loaded yet when the page opens.
  expect(readState(({ home }) => home.courseMembers)).toEqual([]);
  await press('成员画像');
  // Appears once the members have loaded and the user's own id is found among them.
  await waitUntil(() => address().includes('user_id=1001&&role=3'));

  await press('成员列表');
  await press('请选择 全部班级');
  // Choosing the class opens its first member and leaves the drawer open, so the next member can
  // be pressed directly.
  await user.press(await screen.findByRole('radio', { name: '一班' }));
  await waitUntil(() => address().includes('role=1'));
  await press('林小红');
  await waitUntil(() => address().includes('user_id=1005&&role=1'));
  // A tap on a member closes the drawer, so the other names are gone.
  expect(screen.queryByRole('button', { name: '陈小明' })).toBeNull();
  await screen.findByText(/^林小红，/);
  // Without this wait the check below could pass simply because the delayed answer had not
  // arrived.
  await waitForIdle();
  expect(screen.queryByText(/继续加油~|请继续保持/)).toBeNull();
});

test('the advice for a teacher is also read from the top level of the response; a refusal shows none', async () => {
  const { screen, press } = await openAs(TEACHER, 3);
  const counts = { resource_count: 10, task_count: 5, interaction_count: 5, learn_length_duration: 300 };
  // With a `body`, `fail` sends that answer, which can also be a success. The counts stand beside
  // `success` here, not in a nested object.
  await school.fail('group/teaching/tip', { body: { success: true, ...counts } });
  push('coursePortraitDetail', {});
  await screen.findByText(/^本课程.*的【备授课时长】均已达标，请继续保持$/);
  await school.fail('group/teaching/tip', { body: { success: false, code: 50001, message: 'no' } });
  await press('成员列表');
  // Choosing a member remounts the portrait, which asks for the advice again and now meets the
  // refusal.
  await press(/^王老师/);
  await waitUntil(() => !screen.queryByText(/^本课程/));
  await waitForIdle();
  // A refusal must not be read as counts of zero, which would put tags for improvement on screen.
  expect(screen.queryByText(/【资源建设度】/)).toBeNull();
});

test('a user who is no member has no portrait; if the members fail to load, they can be retried', async () => {
  const { screen, user } = await openAs(TEACHER, 3);
  await school.fail('group/queryMembers', { drop: true, times: 2 });
  // An unknown `user_id` does not fall back to the first member. The failure shows first, and the
  // empty view only after the retry has loaded the members.
  push('coursePortraitDetail', { user_id: 'nobody' });
  await screen.findByText('加载失败');
  await user.press(await screen.findByText('重新加载'));
  await screen.findByText('暂无数据');
});

test('a MOOC only has the course board', async () => {
  const { screen, press, address, item } = await openAs(TEACHER, 3, { course_property: '2' });
  push('coursePortrait', { item });
  await screen.findByText('课程看板');
  expect(screen.queryByText('成员画像')).toBeNull();
  await press('课程看板');
  // The closing quote comes from `JSON.stringify`, so nothing but the optional `school_code` may
  // follow the course id.
  await waitUntil(() => /#\/mooc\/groupBoard\?group_id=math(&school_code=demo)?"/.test(address()));
});

test('teachers can read the feedback of all supervisors, newest first, but not change it', async () => {
  const { screen, press, item } = await openAs(TEACHER, 3);
  // Given oldest first and expected the other way round, so the order on screen cannot simply be
  // that of the answer.
  const records = [
    { id: 'a', supervisorUserName: '周督导', addtime: '2026-03-01 08:00:00' },
    { id: 'b', supervisorUserName: '钱主任', addtime: '2026-04-01 08:00:00' },
  ];
  await school.fail('supervisorResult/page', { body: { code: 200, result: { records, total: 2 } } });
  push('courseIdea', { item });
  const rows = await screen.findAllByRole('button', { name: / 督导意见$/ });
  expect(rows.map(({ props }) => props.accessibilityLabel)).toEqual([
    '钱主任 老师 2026-04-01 08:00:00 督导意见',
    '周督导 老师 2026-03-01 08:00:00 督导意见',
  ]);
  const [asked] = await school.requests('supervisorResult/page');
  expect(asked?.body).toEqual({ pageNum: 1, pageSize: 20, siteId: 'site-math', supervisorUserId: '', schoolId: '1' });
  await press(/^钱主任/);
  await waitUntil(() => openScreenNames() === 'root,courseIdea,courseSuperIdeaDetail');
  expect(getRouter().params).toMatchObject({ type: 'preview', item: { id: 'b' } });
});

test('the book of wrong answers opens with the encoded course id and the tokens of the user', async () => {
  const { address } = await openAs(STUDENT, 1);
  // The id contains characters with a meaning in addresses: unencoded, the slash would split the
  // path and the question mark would start the query. `a/b?` has to become `a%2Fb%3F`.
  dispatch(HomeActions.setCourse({ ...math, id: 'a/b?' }));
  push('courseWrongBook');
  await waitUntil(() => /exam\/wrong\/a%2Fb%3F\?access_token=\w+&&refresh_token=\w+/.test(address()));
});
