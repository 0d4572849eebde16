/*
 * Drives the settings form of a course against the test school and compares what is shown, what
 * the store holds and what was posted. `openSettings` fills the store in the order the form needs
 * and returns the name field with a reader of the stored course. Many tests delay or fail a path
 * first, so that taps overlap with requests in flight, and call `waitForIdle` before they count
 * requests. The lists of posted bodies matter as much as the screen: they show that nothing was
 * sent twice, or without a change.
 */
import { fireEvent } from '@testing-library/react-native';
import { HomeActions } from '#/actions';
import { readDate } from '#/domain/dates';
import type { Course } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { getRouter, goBack, pop, push } from '#/session/navigation';
import { dispatch, dispatchAsync, readState } from '#/session/session';
import { openAppInCourse, openScreenNames, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

/** Opens the settings of the mathematics course, with the store filled as by the home of the course. */
async function openSettings(phone = '13800000001') {
  // The order matters: the two lists have to be loaded before `course()` can find the course, and
  // `setCourse` needs that result before the settings are pushed.
  const { screen, user } = await openAppInCourse(phone, {});
  await dispatchAsync(HomeActions.getTeamStudentList({ time_flag: 1 }));
  await dispatchAsync(HomeActions.getTeamTeacherList({ time_flag: 1 }));
  // Looks in both lists, because the course may be among those the user studies or those the user
  // teaches. It reads the store at each call, so a test sees the value after a change, not a copy
  // from the start.
  const course = () =>
    readState(({ home }) => [...home.courseStuList, ...home.courseTeachList].find(({ id }) => id === 'math')) as Course;
  dispatch(HomeActions.setCourse(course()));
  await dispatchAsync(HomeActions.getGroupMembers({ group_id: 'math' }));
  push('courseSetting');
  const name = await screen.findByPlaceholderText('请输入课程名称');
  return { screen, user, name, course };
}
/**
 * The school's log for a path can hold requests that merely read, so only those with the method
 * POST count as changes.
 */
const posted = async (path: string) =>
  (await school.requests(path)).filter(({ method }) => method === 'POST').map(({ body }) => body);
/**
 * Unwraps `updateInfo`, the part of the body that holds the changed fields.
 */
const changes = async () =>
  (await posted('group/updateGroup')).map((body) => (body as { updateInfo: object }).updateInfo);

test('a name is saved when its field loses the focus or the screen closes, and never empty', async () => {
  const { user, name, course } = await openSettings();
  await user.clear(name);
  await waitForToast('课程名称不能为空');
  expect(name.props.value).toBe('高等数学');

  // The field gets the focus again but no blur: `goBack` closes the screen while the new name is
  // unsaved, which is the second way a name is saved. The single entry expected below also proves
  // that the empty name was not sent.
  await fireEvent(name, 'focus');
  await fireEvent.changeText(name, '高等数学（上）');
  goBack();
  await waitUntil(() => course().name === '高等数学（上）');
  await waitForIdle();
  expect(await changes()).toEqual([{ group_id: 'math', siteName: '高等数学（上）' }]);
});

test('focusing a field or changing one area does not overwrite the changes of another teacher', async () => {
  const { screen, user, name } = await openSettings();
  await screen.findByRole('checkbox', { name: '成员', disabled: false });
  await waitForIdle();
  // These two changes go to the school without passing through the form, as if another teacher had
  // made them. The form may still show older values when the field is focused and the box is
  // pressed.
  await school.change('courses', 'math', { name: '微积分' });
  await HomeApi.groupEndSetting({ group_id: 'math', can_watch_module: [1, 3] });
  await fireEvent(name, 'focus');
  await fireEvent(name, 'blur');
  await user.press(screen.getByRole('checkbox', { name: '分组' }));
  // Area 4 is added to the list 1,3 that was just set on the server. Had the form sent its own
  // older list plus 4, the other teacher's choice would be lost.
  await waitUntil(({ home }) => home.teamFiledSetting.can_watch_module?.join() === '1,3,4');
  // Focus and blur without typing must not send the old name over the new one.
  expect(await changes()).toEqual([]);

  push('courseCardTheme');
  // The same rule for the title on the cover: focusing the field and closing the screen posts
  // nothing. The settings below then show the name set on the server.
  const theme = await screen.findByPlaceholderText(/^请在此处输入/);
  await fireEvent(theme, 'focus');
  pop();
  await waitUntil(() => name.props.value === '微积分');
  await waitForIdle();
  expect(await posted('group/customInfo')).toEqual([]);
});

test.each([
  ['分组', 'group/end/setting', { success: false, code: 50001, message: '' }, '没有权限。'],
  ['个性化资源推荐', 'group/application', { success: false, code: 50001, message: '' }, '没有权限。'],
  ['启发式答题', 'blindStuStatus', { code: 500, msg: '暂时不能配置' }, '暂时不能配置'],
])('on a slow network "%s" switches at once, and ends up as the server has it', async (name, path, body, reason) => {
  // The rows differ in how a refusal looks: two have `success: false` and an empty message, for
  // which a general text is expected, while the third brings its own `msg`, which is expected as
  // it is.
  const { screen, user } = await openSettings();
  const box = () => screen.getByRole('checkbox', { name });
  await screen.findByRole('checkbox', { name, disabled: false, checked: false });
  await waitForIdle();
  // The delay keeps the first request open while the second tap is made. Both taps have to show at
  // once, and both are posted.
  await school.delay(path, 300);
  await user.press(box());
  expect(box()).toBeChecked();
  await user.press(box());
  expect(box()).not.toBeChecked();
  await waitForIdle();
  expect(box()).not.toBeChecked();
  expect(await posted(path)).toHaveLength(2);

  // Now the server refuses: the box is on right after the tap, and goes off again once the reason
  // has been shown.
  await school.fail(path, { ms: 300, body });
  await user.press(box());
  expect(box()).toBeChecked();
  await waitForToast(reason);
  await screen.findByRole('checkbox', { name, checked: false });

  await school.fail(path, { unheard: true });
  await user.press(box());
  await screen.findByRole('checkbox', { name, checked: true });
});

test('of quick choices in one row the last one wins, and choosing the current value sends nothing', async () => {
  const { screen, user, course } = await openSettings();
  await waitForIdle();
  await school.delay('group/updateGroup', 300);
  // Four choices lead to three requests: 2, 3 and 2 again. The fourth repeats the value already
  // shown, though the requests before it may still be open, so it sends nothing.
  for (const name of ['自由加入', '禁止加入', '自由加入', '自由加入']) {
    await user.press(screen.getByRole('button', { name: /^加入方式/ }));
    await user.press(await screen.findByRole('radio', { name: new RegExp(`^${name}`) }));
    // `getByRole` throws at once if the label is missing, so this line checks that the row shows
    // the choice without waiting for the server.
    screen.getByRole('button', { name: `加入方式 ${name}` });
  }
  await waitUntil(async () => (await changes()).length === 3);
  await waitForIdle();
  screen.getByRole('button', { name: '加入方式 自由加入' });
  expect(course().join_type).toBe(2);
  expect(await changes()).toMatchObject([{ joinType: 2 }, { joinType: 3 }, { joinType: 2 }]);
});

test('quick changes to several rows are all kept, however late their responses arrive', async () => {
  const { screen, user, course } = await openSettings();
  // The second row is changed while the answer to the first is outstanding. Each body holds just
  // its own field, so a late answer can't bring back an old value of the other row.
  await school.delay('group/updateGroup', 300);
  await fireEvent(await screen.findByLabelText('锁定状态'), 'valueChange', true);
  await user.press(screen.getByText('验证加入'));
  await user.press(await screen.findByText('自由加入'));
  await waitUntil(() => course().join_type === 2);
  expect(course().lock).toBe(2);
  expect(await changes()).toEqual([
    { group_id: 'math', lock: 2 },
    { group_id: 'math', joinType: 2 },
  ]);
});

test('invalid choices are not sent, and the end date includes its whole day', async () => {
  const { screen, user, course } = await openSettings();
  await user.press(await screen.findByText('校内'));
  await user.press(await screen.findByText('私有'));
  await waitForToast('本课程已存在创建者之外的成员，无法设置为私有课程');

  // Turns the year wheel of a date row and confirms. A year is 40 high and the wheel starts at
  // entry 50, so -1 scrolls to 49 * 40 = 1960, 0 to 2000 and 1 to 2040.
  const pick = async (row: string, years: number) => {
    await user.press(screen.getByText(row));
    const place = { contentOffset: { x: 0, y: (50 + years) * 40 } };
    await fireEvent.scroll(await screen.findByTestId('年'), { nativeEvent: place });
    await user.press(screen.getByText('确定'));
  };
  await pick('开始时间', -1);
  await waitForToast('开始时间不能小于当前时间!');
  // Confirming the date that is already set is no change. Together with the refused choices above,
  // it must leave the list of requests empty.
  await pick('截止时间', 0);
  await waitForIdle();
  expect(await changes()).toEqual([]);

  // Computed before the pick, from the end time in the store: one year later, at the last moment
  // of that day, which is what the request has to carry.
  const end = readDate(course().end_time ?? '')
    .add(1, 'year')
    .endOf('day');
  await pick('截止时间', 1);
  await waitForToast('更新成功');
  expect(await changes()).toEqual([{ group_id: 'math', endTime: end.toISOString() }]);
});

test('a change that the server refuses is undone in the form', async () => {
  const { screen, user } = await openSettings();
  // Changed on the school after the form has loaded, so the form lets the choice through and it is
  // the server that refuses it.
  await school.change('courses', 'math', { origin_type: '1' });
  await user.press(await screen.findByText('校内'));
  await user.press(await screen.findByText('课内'));
  await waitForToast('教务课程不可设置公开范围为课内和私有。');
  await screen.findByText('校内');
});

test('quick taps and a failed load lose none of the areas that stay open after the end', async () => {
  // The first load of the areas fails. The boxes may be used only after a reload has brought the
  // list, since a tap sends the whole list and not just one area.
  await school.fail('group/filed/setting', { drop: true });
  const { screen, user } = await openSettings();
  const mark = (name: string) => screen.getByRole('checkbox', { name });
  await user.press(await screen.findByText('重新加载'));
  await waitUntil(({ home }) => home.teamFiledSetting.can_watch_module);
  await screen.findByRole('checkbox', { name: '成员', disabled: false });

  // The list starts as 1,7. The first tap adds 3 and sends 1,7,3; the second takes 1 away and has
  // to start from that unanswered result, so it sends 7,3. Starting from the stored list instead
  // would lose the 3.
  await school.delay('group/end/setting', 300);
  await user.press(mark('成员'));
  await user.press(mark('课程内容'));
  await waitUntil(({ home }) => home.teamFiledSetting.can_watch_module?.join() === '7,3');
  expect(await posted('group/end/setting')).toEqual([
    { group_id: 'math', can_watch_module: [1, 7, 3] },
    { group_id: 'math', can_watch_module: [7, 3] },
  ]);
});

test('enabling warnings needs a confirmation, disabling them does not', async () => {
  const { screen, user } = await openSettings();
  // Waits until the box is enabled, because it is pressed again after earlier presses whose
  // requests may not be finished.
  const press = async () => user.press(await screen.findByRole('checkbox', { name: '教学预警', disabled: false }));
  await press();
  await user.press(await screen.findByText('取消'));
  await press();
  await user.press(await screen.findByText('启用'));
  await screen.findByRole('checkbox', { name: '教学预警', checked: true });
  await press();
  await screen.findByRole('checkbox', { name: '教学预警', checked: false });
  const sent = (status: number) => ({ group_id: 'math', application_type: 6, status });
  // The cancelled attempt leaves no trace: there is one request with status 2 for enabling and one
  // with status 1 for disabling.
  expect(await posted('group/application')).toEqual([sent(2), sent(1)]);
});

test('a group of assistants is switched together', async () => {
  const { screen, user } = await openSettings();
  await user.press(await screen.findByRole('checkbox', { name: 'Orvia助手', checked: true }));
  await waitForToast('配置成功!');
  await screen.findByRole('checkbox', { name: '开放式问答助手（对话式助手）', checked: false });
  // One request carries both entries in an array, so the members of the group can't end up in
  // different states halfway.
  expect(await posted('blindStuStatus')).toEqual([
    ['GN001', 'GN002'].map((code) => ({ stuStatus: 0, menuId: `site-math-${code}`, siteId: 'site-math' })),
  ]);
});

test('students can only read the settings and the outline', async () => {
  const { screen, user, name } = await openSettings('13800000011');
  screen.getByText('课程概况');
  expect(name.props.editable).toBe(false);
  // `openSettings` has already waited for the form, so a missing row here means hidden, not late.
  for (const hidden of ['开课学校', '加入方式', '锁定状态', '结课设置']) expect(screen.queryByText(hidden)).toBeNull();
  await user.press(await screen.findByText('教学目标'));
  await waitUntil(() => openScreenNames() === 'root,courseSetting,courseOutline');
  expect(getRouter().params).toMatchObject({ mode: 'preview' });
});
