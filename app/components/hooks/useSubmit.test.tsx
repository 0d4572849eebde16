/*
 * Submits two forms through the app while the fake school drops or delays its answers, and checks
 * that typed text survives a failure and that leaving has to wait. Both tests fail the first
 * attempt, send again from the same field and count the requests that change something.
 */
import { fireEvent } from '@testing-library/react-native';
import type { Announcement, Course } from '#/domain/records';
import { UNREACHABLE } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { goBack, push } from '#/session/navigation';
import { openAppInCourse, openScreenNames, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

const math = { id: 'math', name: '高等数学', role: 3, custom_info: '高数' } as Course;
const open = () => openAppInCourse('13800000001', math);
/**
 * Reading requests may share the path, so they are left out of the count.
 */
const changes = async (path: string) => (await school.requests(path)).filter(({ method }) => method !== 'GET');

test('the user cannot leave a form while it is being sent, and the text stays if there is no response', async () => {
  const { screen, press } = await open();
  const answer = await HomeApi.queryAnnouncementList({ group_id: 'math', page_index: 1, page_size: 1 });
  const item = (answer?.success ? answer.data.data[0] : undefined) as Announcement;
  push('courseNoticeDetail', { mode: 'edit', item });
  const field = await screen.findByPlaceholderText('请输入公告...');
  await fireEvent.changeText(field, '周三停课');
  const sent = async () => (await changes('group/announcement')).length;
  // `count` is the total so far, 1 and then 2. Waiting for both the locked field and the request
  // makes sure that going back happens during the sending.
  const publishAndLeave = async (count: number) => {
    await press('发布');
    await press('继续发布');
    await waitUntil(async () => !field.props.editable && (await sent()) === count);
    goBack();
  };
  // The 300 ms keep the request pending while `goBack` runs; an immediate failure would unlock the
  // field first.
  await school.fail('group/announcement/announcement', { drop: true, ms: 300 });
  await publishAndLeave(1);
  await waitForToast(UNREACHABLE);
  await waitUntil(() => field.props.editable);
  expect(field.props.value).toBe('周三停课');

  await school.delay('group/announcement/announcement', 300);
  await publishAndLeave(2);
  await waitForToast('更新公告成功');
  // Going back during the sending was ignored rather than answered with the question about unsaved
  // text.
  expect(screen.queryByText(/^填写的内容还没有提交/)).toBeNull();
  await waitUntil(() => openScreenNames() === 'root');
});

test('the name of a new class stays in its field until the server has saved it', async () => {
  const { screen, press } = await open();
  push('courseClass');
  await press('新增教学班');
  const field = await screen.findByPlaceholderText('请输入班级名称');
  await fireEvent.changeText(field, '三班');
  await school.fail('group/class', { drop: true });
  await press('完成');
  await waitForToast(UNREACHABLE);
  // A press while the button is busy would be swallowed, so the retry waits for it to be free.
  await screen.findByRole('button', { name: '完成', busy: false });
  expect(field.props.value).toBe('三班');
  await waitForIdle();
  await press('完成');
  await waitForToast('创建班级成功');
  await waitUntil(() => !screen.queryByPlaceholderText('请输入班级名称'));
  // One dropped request and one that succeeded.
  expect(await changes('group/class')).toHaveLength(2);
});
