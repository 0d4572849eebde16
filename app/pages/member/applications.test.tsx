/*
 * Tests the page for adding members: answering applications to join, and finding and inviting
 * people. Each test first prepares the fake school's data or failures where it needs to, then
 * calls open, which starts the app in a course and pushes the page. It then presses buttons by
 * name and checks toasts, texts and the requests the school received.
 */
import type { Course } from '#/domain/records';
import { push } from '#/session/navigation';
import { openAppInCourse, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

const math = { id: 'math', name: '高等数学', role: 3 };
/**
 * The row of the student's application. Waiting for it makes sure that the list has loaded before
 * a test goes on.
 */
const STUDENT = '【赵同学】申请加入班级(一班)';

/**
 * Extra params are spread last in the push below, so a test can replace the item or is_all.
 */
async function open(course: Partial<Course> = math, params = {}, phone = '13800000001') {
  const { screen, user } = await openAppInCourse(phone, course);
  // Waits until a button of that name exists. An index beyond the matches presses nothing and
  // raises no error, so the checks after it have to notice.
  const press = async (name: string, index = 0) => {
    const button = (await screen.findAllByRole('button', { name }))[index];
    if (button) await user.press(button);
  };
  push('courseMemberAdd', { item: { group_id: 'math' }, is_all: true, ...params });
  const search = async (text: string) =>
    user.paste(await screen.findByPlaceholderText('请输入教工号/学号/手机号/邮箱'), text);
  return { screen, user, press, search };
}
const countRequests = async (path: string) => (await school.requests(path)).length;

test('applications can be answered one by one, and the list reloads', async () => {
  const { screen, press } = await open();
  await screen.findByText(STUDENT);
  // The student's application is the second in the list, hence index 1. Once it is answered, the
  // remaining refuse button belongs to the other one.
  await press('同意', 1);
  await waitForToast('已同意该申请');
  await screen.findByText('已同意');
  await press('拒绝');
  await waitForToast('已拒绝该申请');
  await screen.findByText('已拒绝');
  // The first request was the initial load, so more than one means the list was fetched again.
  await waitUntil(async () => (await countRequests('group/apply')) > 1);
  await press('全部同意');
  await waitForToast('无待处理的申请');
});

test('an assistant can answer all applications except those of teachers', async () => {
  const { screen, press } = await open({ ...math, role: 2 }, {}, '13800000002');
  await screen.findByText('待教师处理');
  // Two applications are listed, but the teacher's has no button for an assistant, which leaves
  // one.
  expect(screen.getAllByRole('button', { name: '同意' })).toHaveLength(1);
  await press('全部同意');
  await waitForToast('已同意其他申请，孙老师的申请需由教师处理');
  await screen.findByText('已同意');
  screen.getByText('待教师处理');
});

// Index 1 picks the student's own refuse button, while the button that refuses all exists once.
// The first column is the request whose response gets lost.
test.each([
  ['group/verify', '拒绝', 1],
  ['verify_invite/batch', '全部拒绝', 0],
])('an application refused at %s shows as refused though the response was lost', async (path, button, index) => {
  const { screen, press } = await open();
  await screen.findByText(STUDENT);
  // Set up only after the list has loaded, just before the press that sends the request.
  await school.fail(path, { unheard: true });
  await press(button, index);
  await screen.findAllByText('已拒绝');
});

test('an application for a deleted class can only be refused, and only on its own', async () => {
  // Giving the class another id leaves the application pointing at one that is not in the list.
  await school.change('classes', 'math-1', { class_id: 'other' });
  const { screen, press } = await open();
  await screen.findByText(STUDENT);
  // The class list must have arrived before the presses, because a class counts as deleted only
  // when the loaded list lacks it.
  await waitForIdle();
  for (const name of ['同意', '全部拒绝']) {
    await press(name, name === '同意' ? 1 : 0);
    await screen.findByText('"赵同学"申请的《一班》已被删除，请邀请加入或通知学生重新加入。');
    await press('确定');
  }
  await press('拒绝', 1);
  await waitForToast('已拒绝该申请');
});

test('no class counts as deleted if the classes failed to load', async () => {
  await school.change('classes', 'math-1', { class_id: 'other' });
  // The class really is gone here, as in the test above, but both requests for the list are
  // dropped, so the page can't know it.
  await school.fail('group/class/list', { drop: true, times: 2 });
  const { screen, press } = await open();
  await screen.findByText(STUDENT);
  await press('全部拒绝');
  await waitForToast('拒绝当前列表申请成功，如果数据未及时同步，请稍后手动刷新');
  await waitUntil(async () => (await countRequests('group/apply')) > 1);
  expect(screen.queryByText(/已被删除/)).toBeNull();
});

test('applications that fail to load can be retried, and can not be answered before', async () => {
  // Without times, as opposed to the test above, so the retry below gets a normal answer.
  await school.fail('group/apply', { body: { success: false, code: 1, message: '稍后再试' } });
  const { screen, user } = await open();
  const retry = await screen.findByText('重新加载');
  expect(screen.queryByText('全部同意')).toBeNull();
  await user.press(retry);
  await screen.findByText('全部同意');
});

test('a class shows only its own applications, and loads further pages to find them', async () => {
  const { screen } = await open(math, { is_all: false, item: { group_id: 'math', class_id: 'math-2' } });
  await screen.findByText('暂无数据');
  expect(screen.queryByText(STUDENT)).toBeNull();
  // The first page holds nothing for this class, so a second request is made before the list
  // settles on being empty.
  expect(await countRequests('group/apply')).toBe(2);
});

test('an application shows though there are many newer ones for other classes', async () => {
  const operator = { id: '1008', nickname: '赵同学', role: 1 };
  // Prepares five answers of 20 applications each. The first four are all for math-1, so 80 rows
  // have to be passed before one for math-2 turns up on page 5.
  for (let page = 1; page <= 5; page++) {
    const content = { class_id: page < 5 ? 'math-1' : 'math-2', class_name: '二班' };
    const list = Array.from({ length: 20 }, (_, row) => {
      // The page is part of the id, as in 5-0, so rows of different pages don't count as
      // duplicates.
      const id = `${page}-${row}`;
      return { id, body: { msgId: id, msgBody: { operator, content } } };
    });
    await school.fail('group/apply', { body: { success: true, data: { list } } });
  }
  const { screen } = await open(math, { is_all: false, item: { group_id: 'math', class_id: 'math-2' } });
  await screen.findAllByText('【赵同学】申请加入班级(二班)');
});

test('finds people by their number, and invites them once', async () => {
  const { screen, user, press, search } = await open();
  await search('m001');
  await screen.findByText('学校：示范大学\n教工号/学号：m001');
  // The button's name includes the current choice, so this also checks that a student is the
  // default.
  await press('课内身份 学生');
  await user.press(await screen.findByRole('radio', { name: '教师' }));
  await press('邀请');
  await waitForToast('邀请已发送');
  await press('邀请');
  // The second press is answered with a notice about the pending invitation.
  await waitForToast('钱主任还没有答复上一次邀请，请耐心等待。');
  expect((await school.requests('group/invite'))[0]?.body).toMatchObject({ member_id: '1003' });
});

test('nobody can be invited to a private course, also if a message opened the page from another course', async () => {
  const group = { ...math, public_type: '1' } as Course;
  // The app is in a course that isn't marked private; only the group passed with the message is.
  // The refusal therefore shows that the page goes by that group.
  const { press, search } = await open({ ...math, id: 'data' }, { fromMessage: true, group });
  await search('m001');
  await press('邀请');
  await waitForToast('当前课程公开范围为私有，不允许添加成员。');
  // Gives a late request time to show up, since the count of 0 would otherwise prove little.
  await waitForIdle();
  expect(await countRequests('group/invite')).toBe(0);
});
