/*
 * Covers the announcements and the activity feed of a course from the menu down to the single
 * announcement, for teachers and students. `open` enters the course with a given role and stops at
 * the menu. The tests act through the visible texts, use `HomeApi` directly to play a second
 * teacher, and use `school` to delay, fail or inspect requests.
 */
import { fireEvent } from '@testing-library/react-native';
import type { Course } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { getRouter, push } from '#/session/navigation';
import { openAppInCourse, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

/**
 * Phone number and role, spread into `open`. `as const` keeps them a fixed pair, without which
 * TypeScript would reject the spread.
 */
const TEACHER = ['13800000001', 3] as const;
const STUDENT = ['13800000011', 1] as const;
const math = { id: 'math', name: '高等数学', member_count: 4 } as Course;

/** Opens the menu with announcements and feed. */
async function open(phone: string, role: number, course: Partial<Course> = {}) {
  // `course` comes last, so a test can override any field, the role included.
  const item = { ...math, role, ...course };
  const { screen, user, press } = await openAppInCourse(phone, item);
  push('courseNoticeAnno', { item });
  await screen.findByText('课程公告');
  return { screen, user, press };
}
/**
 * Reads the first ten announcements from the school itself, past the screens. A failed request
 * gives an empty list.
 */
const announcements = async () => {
  const answer = await HomeApi.queryAnnouncementList({ group_id: 'math', page_index: 1, page_size: 10 });
  return answer?.success ? answer.data.data : [];
};
/**
 * The bodies of the requests sent to a path, in order, for checking both their number and their
 * content.
 */
const sent = async (path: string) => (await school.requests(path)).map(({ body }) => body);

test('a teacher publishes an announcement once, changes it and deletes it', async () => {
  const { screen, user, press } = await open(...TEACHER);
  await press('课程公告');
  await screen.findByText('课程公告（2）');
  await press('添加公告');
  await press('发布');
  await waitForToast('课程公告内容不能为空');
  // One character over the limit: the field keeps 500 and says so, and the request below carries
  // exactly those 500.
  await user.paste(screen.getByPlaceholderText('请输入公告...'), '停'.repeat(501));
  await waitForToast('课程公告不能超过500个字符');
  // Holds the first request open, so that the second press on 发布 falls into it. A single body
  // below shows that it was ignored.
  await school.delay('announcement/v2', 200);
  await press('发布');
  await press('发布');
  await screen.findByText('课程公告（3）');
  expect(await sent('announcement/v2')).toEqual([{ group_id: 'math', content: '停'.repeat(500) }]);

  await press('停'.repeat(500));
  const field = await screen.findByPlaceholderText('请输入公告...');
  await user.clear(field);
  await user.paste(field, '周三停课');
  await press('发布');
  await screen.findByText('公告发布后，学生会再次收到该公告');
  await press('继续发布');
  await press('周三停课');
  await press('删除公告');
  await press('确定');
  // Back to the two announcements the course started with: the one added above was changed and
  // then deleted.
  await screen.findByText('课程公告（2）');
  expect(screen.queryByText('周三停课')).toBeNull();
});

test('editing an announcement does not overwrite a change by another teacher, nor restore a deleted one', async () => {
  const { screen, user, press } = await open(...TEACHER);
  // Added before the list is opened, so the list already shows it.
  await HomeApi.addAnnouncement({ group_id: 'math', content: '在东8教' });
  await press('课程公告');
  const change = async (from: string, to: string) => {
    await press(from);
    const field = await screen.findByPlaceholderText('请输入公告...');
    await user.clear(field);
    await user.paste(field, to);
  };
  const publish = async () => {
    await press('发布');
    await press('继续发布');
  };
  await change('在东8教', '周三在东8教');
  // The newest announcement comes first, so index 0 is the one added above.
  const { id } = (await announcements())[0] ?? { id: '' };
  // Plays the other teacher: the stored text changes while the form still counts 在东8教 as the text
  // it was opened with.
  await HomeApi.putAnnouncement({ group_id: 'math', id, content: '在西1教' });
  await publish();
  await screen.findByText('公告内容\n对方：在西1教\n我的：周三在东8教');
  await press('用对方的');
  // Choosing the other version closes the form and leaves the school's text as it is.
  await waitUntil(() => getRouter().name === 'courseNotice');
  expect((await announcements())[0]).toMatchObject({ content: '在西1教' });

  await change('在西1教', '改期');
  // This time the announcement disappears while its form is open. Publishing must not create it
  // again, and the form keeps what was typed.
  await HomeApi.deleteAnnouncement({ group_id: 'math', id });
  await publish();
  await waitForToast('该公告已被删除，无法修改');
  expect(screen.getByPlaceholderText('请输入公告...').props.value).toBe('改期');
  // The test itself made two calls for this id, one change and one deletion. No third request
  // means that neither attempt to publish wrote anything.
  expect(await sent(`announcement/${id}`)).toHaveLength(2);
});

test('returning to a long list reloads all of its pages, with new entries', async () => {
  const { screen, press } = await open(...TEACHER);
  // Ten more on top of the existing two make 12, which no longer fit on one page of ten.
  for (let day = 1; day <= 10; day++) await HomeApi.addAnnouncement({ group_id: 'math', content: `第${day}次通知` });
  await press('课程公告');
  await screen.findByText('课程公告（12）');
  await fireEvent(screen.getByText('第10次通知'), 'endReached');
  const listQueries = async () => (await school.requests('announcement/list')).map(({ query }) => query);
  // Leaving is only meaningful once the second page has been requested, since the reload has to
  // cover both.
  await waitUntil(async () => (await listQueries()).some(({ page_index }) => page_index === '2'));
  await waitForIdle();
  await press('添加公告');
  // Added behind the form's back, so the new entry can appear only if returning reloads the list.
  await HomeApi.addAnnouncement({ group_id: 'math', content: '补课' });
  await press('返回');
  await screen.findByText('课程公告（13）');
  // Two loaded pages of ten are fetched again as a single page of 20, so the reader keeps the
  // length of the list.
  expect((await listQueries()).at(-1)).toMatchObject({ page_index: '1', page_size: '20' });
});

test('a refused announcement stays in the form', async () => {
  const { screen, user, press } = await open(...TEACHER);
  push('courseNoticeDetail', { mode: 'add' });
  const field = await screen.findByPlaceholderText('请输入公告...');
  await user.paste(field, '停课');
  // The failure applies to the first attempt. The second press succeeds without any new input,
  // which proves that the text was kept.
  await school.fail('announcement/v2', { status: 500 });
  await press('发布');
  await waitUntil(async () => (await sent('announcement/v2')).length);
  await waitForIdle();
  await press('发布');
  await waitForToast('发布公告成功');
});

test('no announcement can be published in an ended course', async () => {
  const { screen, user, press } = await open(...TEACHER, { end_time: '2020-01-01 00:00:00' });
  // Opens the form directly, because the list of an ended course refuses to. The form has to check
  // for the end itself.
  push('courseNoticeDetail', { mode: 'add' });
  await user.paste(await screen.findByPlaceholderText('请输入公告...'), '停课');
  await press('发布');
  await waitForToast('课程已经结课，不允许操作');
  expect(await sent('announcement/v2')).toEqual([]);
});

test('in an ended course, a teacher can only read and delete announcements', async () => {
  const { screen, press } = await open(...TEACHER, { end_time: '2020-01-01 00:00:00' });
  await press('课程公告');
  await screen.findByText('课程公告（2）');
  await press('添加公告');
  await waitForToast('课程已经结课，不允许操作');
  expect(getRouter().name).toBe('courseNotice');
  await press('第一次作业已经发布，请在两周内完成。');
  await waitUntil(() => getRouter().name === 'courseNoticeDetail');
  // For an ended course the announcement opens as plain text, even for a teacher, but it can still
  // be deleted.
  expect(screen.queryByPlaceholderText('请输入公告...')).toBeNull();
  await press('删除公告');
  await press('确定');
  await screen.findByText('课程公告（1）');
});

test('a student can only read; a list that fails to load can be retried', async () => {
  // Content may also be stored as JSON with blocks. Each block becomes a line, so the two texts
  // appear joined by a line break.
  const content = JSON.stringify({ blocks: [{ text: '周三停课' }, { text: '周四补课' }] });
  await school.change('announcements', 'announcement-2', { content });
  const { screen, user, press } = await open(...STUDENT);
  // The response arrives but says `success: false`, which has to show as a failed load with a
  // retry, not as an empty list.
  await school.fail('announcement/list', { body: { success: false, code: 50001, message: '' } });
  await press('课程公告');
  await user.press(await screen.findByText('重新加载'));
  await screen.findByText('周三停课\n周四补课');
  expect(screen.queryByRole('button', { name: '添加公告' })).toBeNull();
  await press('周三停课\n周四补课');
  await waitUntil(() => getRouter().name === 'courseNoticeDetail');
  // Neither field nor buttons may appear for a student: reading is all the role permits.
  expect(screen.queryByPlaceholderText('请输入公告...')).toBeNull();
  expect(screen.queryByText('发布')).toBeNull();
  expect(screen.queryByRole('button', { name: '删除公告' })).toBeNull();
});

test.each([[null], [[]]])('a course without announcements says so, also if its school answers %j', async (data) => {
  const { screen, press } = await open(...STUDENT);
  // Here `data` is null or a bare array instead of an object with the rows inside. Both must read
  // as zero announcements, not as an error.
  await school.fail('announcement/list', { body: { success: true, data } });
  await press('课程公告');
  await screen.findByText('暂无数据');
  await screen.findByText('课程公告（0）');
});

test('the feed shows what happened, grouped by day', async () => {
  const { screen, press } = await open(...STUDENT);
  await press('课程动态');
  // The feed names both people and the new role in one sentence.
  await screen.findByText('王老师 将 李助教 设置为助教');
  screen.getByText('您已加入课程《高等数学》- 班级《一班》');
});

test('a MOOC has no feed; with too many members nothing opens', async () => {
  const { screen, press } = await open(...TEACHER, { course_property: '2', member_count: 9000 });
  expect(screen.queryByText('课程动态')).toBeNull();
  // The limit comes with the configuration, so pressing before it has arrived would not test the
  // refusal.
  await waitUntil(({ home }) => home.courseConfig.mooc_group_member_number);
  await press('课程公告');
  // 9000 members exceed the limit of 2000 named in the message, and the menu stays where it is.
  await screen.findByText(/每个课程成员总数不超过2000。$/);
  expect(getRouter().name).toBe('courseNoticeAnno');
});
