/*
 * Runs the join screen inside the whole app against the simulated school: searching by number, the
 * reasons that stop a user from joining, and the application form. `openSearch` signs a user in,
 * opens the screen and returns helpers bound to its search field; `find` only searches, while
 * `apply` goes on until the form is open. The tests then delay, fail or change what the school
 * answers, and check the screen, the route and the requests that were sent.
 */
import { QMApi } from '#/net/api';
import { getRouter, push } from '#/session/navigation';
import { openApp, startAs, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { setNetwork } from '../../../test/native';
import { school } from '../../../test/school';

/**
 * The user id has to be in the store before the screen is pushed, so that it opens for a user who
 * is signed in.
 */
async function openSearch(phone: string) {
  await startAs(phone);
  const { screen, user } = await openApp();
  await waitUntil(({ auth }) => auth.user.id);
  push('courseJoin');
  const field = await screen.findByPlaceholderText('请输入课程编号');
  const find = async (key: string) => {
    await user.clear(field);
    await user.paste(field, key);
  };
  /** Finds a course and asks to join it. */
  const apply = async (key: string, name: string) => {
    // Each step waits for its text: the search result, the question whether to join, then the
    // form. The helper therefore returns only when the form can be used.
    await find(key);
    await user.press(await screen.findByText(name));
    await user.press(await screen.findByText('是'));
    await screen.findByText('申请设置');
  };
  return { screen, user, find, apply };
}

test('finds a course by its number; blanks are not searched for', async () => {
  const { screen, find } = await openSearch('13800000041');
  await find('  ');
  await screen.findByText('暂无数据');
  // The two blanks above were normalized to an empty key, so no query may have reached the school.
  expect(await school.requests('group/queryGroup')).toEqual([]);

  await find('999');
  await screen.findByText('未找到');
  // The number is typed in full-width digits with blanks around it. It finds the course only if it
  // is normalized to `100004` first.
  await find(' １００００４ ');
  await screen.findByText('人工智能导论');
});

test('shows the result of the latest search, whichever response arrives first', async () => {
  const { screen, find } = await openSearch('13800000041');
  // With the delay, the search for `100001` can still be open when `100004` replaces it.
  await school.delay('group/queryGroup', 300);
  await find('100001');
  await find('100004');
  await screen.findByText('人工智能导论');
  // Lets outstanding responses arrive before the check, since a late answer for `100001` could
  // otherwise change the list after the test has ended.
  await waitForIdle();
  expect(screen.queryByText('高等数学')).toBeNull();
});

test('a failed search shows an error instead of 未找到, and so does a form that fails to load', async () => {
  const { screen, user, find } = await openSearch('13800000041');
  // This 404 does not count as an explicit refusal, so `findCourses` returns nothing and the
  // screen reports a failed load instead of an empty result.
  await school.fail('group/queryGroup', { status: 404, body: { status: 404, error: 'Not Found' } });
  await find('100001');
  await screen.findByText(/^加载失败/);
  await school.fail('group/queryGroup', { drop: true, times: 2 });
  await find('100004');
  await screen.findByText(/^加载失败/);
  expect(screen.queryByText('未找到')).toBeNull();
  // Losing and regaining the network repeats the failed search by itself: the course for `100004`
  // appears without any new input.
  setNetwork(false);
  setNetwork(true);
  await user.press(await screen.findByText('人工智能导论'));
  await school.fail('group/class/list', { drop: true, times: 2 });
  await user.press(await screen.findByText('是'));
  await waitForToast('网络请求失败，请检查网络！');
});

test.each([
  [{ filed: 1, lock: 2 }, '课程已归档'],
  [{ public_type: '1' }, '该课程未公开，无法加入'],
])('a course with %o can not be joined', async (change, reason) => {
  // Changes the stored course before the app starts, so the search result already carries the
  // reason for the refusal.
  await school.change('courses', 'mooc', change);
  const { screen, user, find } = await openSearch('13800000041');
  await find('100004');
  await user.press(await screen.findByText('人工智能导论'));
  await waitForToast(reason);
});

test('a course of which the user is a member opens', async () => {
  const { screen, user, find } = await openSearch('13800000011');
  await find('100001');
  await user.press(await screen.findByText('高等数学'));
  await waitForToast('你已经是课程成员了~');
  await waitUntil(() => getRouter().name === 'courseDetail');
});

test('an assistant applies for a class, too; pressing twice sends one application, and the screen closes', async () => {
  const { screen, user, apply } = await openSearch('13800000041');
  await apply('100004', '人工智能导论');
  await user.press(screen.getByText('学生'));
  await user.press(await screen.findByText('助教'));
  // The class field is hidden once the assistant role is chosen.
  expect(screen.queryByText('教学班级')).toBeNull();
  await user.press(screen.getByText('取消'));

  await apply('100004', '人工智能导论');
  // The form opened again starts afresh: the role reads 学生 and the class field is back, although
  // 助教 was chosen before cancelling.
  screen.getByText('教学班级');
  await user.press(screen.getByText('学生'));
  await user.press(await screen.findByText('助教'));
  // Keeps the first application open while 确定 is pressed a second time. Without the delay, the
  // second press might come too late to prove anything.
  await school.delay('group/joinGroup', 200);
  await user.press(screen.getByText('确定'));
  await user.press(screen.getByText('确定'));
  await waitForToast('加入申请已发送');
  await waitUntil(() => getRouter().name === 'Home');
  const sent = await school.requests('group/joinGroup');
  // One entry proves that the second press was ignored. The class is sent for an assistant as
  // well, even though its field was hidden.
  expect(sent.map(({ body }) => body)).toEqual([{ group_id: 'mooc', class_id: 'mooc-1', role: 2 }]);
});

test('a user who closes the form before the response arrives can apply for another course', async () => {
  const { screen, user, apply } = await openSearch('13800000041');
  // The delay is long enough for the first form to be closed, and another opened, before its
  // response arrives.
  await school.delay('group/joinGroup', 1000);
  await apply('100004', '人工智能导论');
  await user.press(screen.getByText('确定'));
  await user.press(screen.getByText('取消'));
  await apply('100001', '高等数学');
  await user.press(screen.getByText('确定'));
  await screen.findByText('该课程仅面向本校师生，请先加入学校。');
  await waitForToast('加入申请已发送');
  // The success of the first application is still announced, but it must not close the screen, as
  // it does in the test above, because the user has moved on to another course.
  expect(getRouter().name).toBe('courseJoin');
});

test('a course that is only for members of its school offers to join the school', async () => {
  const { screen, user, apply } = await openSearch('13800000041');
  await apply('100001', '高等数学');
  await user.press(screen.getByText('确定'));
  await screen.findByText('该课程仅面向本校师生，请先加入学校。');
  expect(screen.queryByText('申请设置')).toBeNull();
  await user.press(screen.getByText('确认'));
  // Declining to join the school leads back to the search result, from which the same course can
  // be applied for again.
  screen.getByText('高等数学');
  await apply('100001', '高等数学');
  await user.press(screen.getByText('确定'));
  await user.press(await screen.findByText('申请加入学校'));
  await waitUntil(() => getRouter().name === 'userApplySchool');
});

test('a user who has already applied to the school is told that the application is pending', async () => {
  const { screen, user, apply } = await openSearch('13800000041');
  // The callback yields the whole user as soon as `userId` is set, and `waitUntil` hands that
  // value on.
  const { userId = '' } = await waitUntil(({ auth }) => auth.user.userId && auth.user);
  const application = { document: '转学', picUrl: '', roleCode: 'JS005', loginName: '', domainCode: '' };
  // Applies through the API, past the screens, so the pending state has to come from the school
  // and not from anything the app did before.
  await QMApi.applyUserSchool({ ...application, schoolId: '1', userId });
  await apply('100001', '高等数学');
  await user.press(screen.getByText('确定'));
  await screen.findByText(/^你加入示范大学的申请正在等待审核/);
  expect(screen.queryByText('申请加入学校')).toBeNull();
});
