/*
 * Runs the course tools as a user would: each test signs in through `openAs`, pushes a page and
 * then presses, types and reads the screen. `school` plays the server, which the tests tell to
 * fail or to change records, and whose received requests they inspect. Because saving and loading
 * are asynchronous, the tests wait for a toast, a text or a state before the next step.
 */
import { act, fireEvent } from '@testing-library/react-native';
import { HomeActions } from '#/actions';
import type { Course } from '#/domain/records';
import { push } from '#/session/navigation';
import { dispatch } from '#/session/session';
import { openAppInCourse, openScreenNames, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

const math = { id: 'math', name: '高等数学', site_id: 'site-math' } as Course;

/**
 * Waits for the user id because the pages read it from the state, for instance to find the
 * teacher's own reflections.
 */
async function openAs(phone: string, role: number) {
  const { screen, user, press } = await openAppInCourse(phone, { ...math, role });
  await waitUntil(({ auth }) => auth.user.id);
  return { screen, user, press };
}

test('a reflection stays open until it is saved, once; the list only shows the teacher’s own ones', async () => {
  const { screen, user, press } = await openAs('13800000001', 3);
  push('courseReflect', { item: math });
  await screen.findByText('期中测验之后');
  expect(screen.queryByText('答疑记录')).toBeNull();
  await press('添加教学反思');
  await waitUntil(() => openScreenNames() === 'root,courseReflect,courseReflectEdit');
  // Recognizes the web view by its props, so that messages from the page inside can be imitated by
  // calling `onMessage` directly.
  const view = () => screen.container.queryAll(({ props }) => 'source' in props && 'onMessage' in props)[0];
  await waitUntil(() => view());
  const data = { title: '期末', content: '{"blocks":[]}' };
  const submit = () => {
    const message = JSON.stringify({ handlerName: 'onReflectEditSubmit', data });
    view()?.props.onMessage({ nativeEvent: { data: message } });
  };
  // After a refused save the editor must still be open, so that the same text can be submitted
  // again.
  await school.fail('resource/myRethink', { body: { success: false, code: 50001, message: 'no' } });
  await act(async () => submit());
  await waitForToast('教学反思期末因“网络无连接”提交失败，请重新提交');
  expect(openScreenNames()).toBe('root,courseReflect,courseReflectEdit');
  // Two submits in a row, before the first can be answered, stand for a double tap. The single row
  // expected below proves that only one reflection was created.
  await act(async () => {
    submit();
    submit();
  });
  await waitForToast('教学反思期末提交成功');
  await waitUntil(() => openScreenNames() === 'root,courseReflect');
  expect(await screen.findAllByText('期末')).toHaveLength(1);

  await press('搜索');
  await user.paste(await screen.findByPlaceholderText('请输入要搜索的关键字'), '期末');
  // Once the other reflection is gone from the list, the search has taken effect.
  await waitUntil(() => !screen.queryByText('期中测验之后'));
  await fireEvent(screen.getByRole('button', { name: '期末' }), 'longPress');
  await screen.findByText('是否确定删除教学反思“期末”');
  await press('确定');
  await waitForToast('删除成功');
  await waitUntil(() => !screen.queryByText('期末'));
});

test('a reflection keeps what was added on another device since it was opened', async () => {
  const { screen } = await openAs('13800000001', 3);
  push('courseReflectEdit', { group_id: 'math', reflect_id: 'reflection-exam' });
  const view = () => screen.container.queryAll(({ props }) => 'source' in props && 'onMessage' in props)[0];
  await waitUntil(() => view());
  const send = (handlerName: string, data: object) =>
    act(async () => view()?.props.onMessage({ nativeEvent: { data: JSON.stringify({ handlerName, data }) } }));
  // The versions differ only in their ending, so the expected result shows which additions
  // survived the merge.
  const content = (text: string) =>
    JSON.stringify({
      blocks: [{ type: 'paragraph', text: `第三题错得最多：求导时漏了内层函数。${text}` }],
      entityMap: {},
    });
  // The page has to receive the reflection before it is changed below, as the merge needs the text
  // from which the editing began.
  await send('onAsk', { name: 'reflection', fields: { reflect_id: 'reflection-exam' } });
  await waitForIdle();
  await school.change('reflections', 'reflection-exam', { content: content('多练。') });
  await send('onReflectEditSubmit', { title: '期中', content: content('讲评。') });
  await waitForToast('教学反思期中提交成功');
  // Loading and saving share this path, so the method picks out the save.
  const [sent] = (await school.requests('resource/myRethink')).filter(({ method }) => method === 'PUT');
  expect(sent?.body).toMatchObject({ title: '期中', content: content('多练。讲评。') });
});

test('a student sees their check-ins', async () => {
  const { screen, user, press } = await openAs('13800000011', 1);
  push('courseStudy', { item: math });
  await press('课堂表现');
  await waitForToast('移动端暂未开放课堂表现功能，请去web端查看。');
  await press('签到记录');
  // The numbers add up: 3 attended, 1 absent and 1 late make 5. The filter for late ones must
  // therefore leave a single row.
  await screen.findByText('你参与的班级共发起 5 次签到，你签到 3 次，旷课 1 次，迟到 1 次');
  await press('选择签到状态 全部');
  await user.press(await screen.findByRole('radio', { name: '迟到' }));
  await waitUntil(() => screen.queryAllByText('一班').length === 1);
});

test('a teacher sees how often students checked in; a number that fails to load shows as --', async () => {
  const { screen, user, press } = await openAs('13800000001', 3);
  dispatch(HomeActions.getClassList({ group_id: 'math' }));
  await school.fail('register/event', { drop: true, times: 2 });
  push('courseStudy', { item: math });
  await press('签到');
  await screen.findByText('加载失败');
  // Exactly one `--` means that the counts have loaded and only the number of events is missing.
  await waitUntil(() => screen.queryAllByText('--').length === 1);
  await press('重新加载');
  await screen.findByText('5');
  await press('请选择 全部班级');
  await user.press(await screen.findByRole('radio', { name: '二班' }));
  await screen.findByText('暂无数据');
});

test('the timer follows the clock, even if its interval is delayed', async () => {
  const { screen, press } = await openAs('13800000001', 3);
  push('courseTimingTool', { group_id: 'math', course_id: 'class-1' });
  await press('启动');
  await press('停止');
  await press('继续');
  const shown = () =>
    screen
      .getAllByText(/^\d\d$/)
      .map(({ props }) => props.children)
      .join(':');
  // Puts the clock 300 seconds ahead and holds it there while the intervals run on. The next tick
  // then jumps to 00:05:00, and later ticks repeat that value; counting ticks would give 1 second.
  // The few milliseconds since resuming vanish in rounding.
  const now = Date.now();
  const clock = jest.spyOn(Date, 'now').mockImplementation(() => now + 300_000);
  await waitUntil(() => shown() === '00:05:00');
  clock.mockRestore();
  await press('复位');
  expect(shown()).toBe('00:00:00');
  await waitForIdle();
  // One report is expected in spite of the many renders while the timer ran.
  const reports = await school.requests('course/tool_use');
  expect(reports.map(({ body }) => body)).toEqual([{ group_id: 'math', course_id: 'class-1', tool_type: 4 }]);
});
