/*
 * Plays a user at a form against a school that answers late, loses a request or already holds a
 * colleague's change. A test opens the app in one course, pushes a screen and sets up the trouble
 * through `school` before the press, blur or return that makes the form look at the school. The
 * checks are on what the user reads, on whether the typed words are still in the field, and on how
 * many saves went out.
 */
import { fireEvent } from '@testing-library/react-native';
import type { Announcement, Course } from '#/domain/records';
import { translateRichText } from '#/domain/richText';
import { UNREACHABLE } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { goBack, push } from '#/session/navigation';
import { openAppInCourse, openScreens, quiet, toast, until } from '../../test/app';
import { school } from '../../test/school';
import { updateAnnouncement } from './courseCalls';

const math = { id: 'math', name: '高等数学', role: 3, custom_info: '高数' } as Course;
const open = () => openAppInCourse('13800000001', math);
/**
 * Reads are left out, so an empty list means that no save went out on this path, however often the
 * school was looked at.
 */
const changes = async (path: string) => (await school.requests(path)).filter(({ method }) => method !== 'GET');
const LOSS = /^填写的内容还没有提交/;

describe('a form on its way to the school', () => {
  async function change() {
    const opened = await open();
    const answer = await HomeApi.queryAnnouncementList({ group_id: 'math', page_index: 1, page_size: 1 });
    const item = (answer?.success ? answer.data.data[0] : undefined) as Announcement;
    push('courseNoticeDetail', { mode: 'edit', item });
    const field = await opened.screen.findByPlaceholderText('请输入公告...');
    await fireEvent.changeText(field, '周三停课');
    // Returns only once the field is locked, that is, with the attempt under way. A `goBack` right
    // after it therefore meets a busy form and not an idle one. It can be called again once the
    // field is editable.
    const publish = async () => {
      await opened.press('发布');
      await opened.press('继续发布');
      await until(() => !field.props.editable);
    };
    return { ...opened, field, item, publish };
  }

  test('is not sent once its user goes back while the school is looked at, and nobody is asked elsewhere', async () => {
    const { screen, user, field, item, publish } = await change();
    await school.delay('announcement/list', 500, 2);
    await publish();
    goBack();
    await screen.findByText(LOSS);
    await user.press(screen.getByText('继续填写'));
    expect(field.props).toMatchObject({ editable: true, value: '周三停课' });

    // The school's text now differs from both the opened one and the user's, which would raise the
    // question whose to keep. As the user leaves for good this time, no question may appear on the
    // screen below.
    await school.change('announcements', item.id, { content: '<p>周四停课</p>' });
    await publish();
    goBack();
    await user.press(await screen.findByText('离开'));
    await until(() => openScreens() === 'root');
    // The checks that follow are for things that must not happen. Made at once, they could pass
    // merely because it was too early.
    await quiet();
    expect(screen.queryByText(/^其他人也修改了/)).toBeNull();
    expect(await changes('group/announcement')).toEqual([]);
  });

  test('keeps its user until the answer comes once it was sent, and the words where none comes', async () => {
    const { screen, field, publish } = await change();
    // The look has an entry of its own, since its path begins with `group/announcement/` as well.
    // It has to be answered here: the save is what loses its answer.
    await school.delay('group/announcement/list', 0);
    await school.fail('group/announcement/', { drop: true, ms: 300 });
    await publish();
    const sent = async () => (await changes('group/announcement')).length;
    // Going back before the save is out would be the case of the test above, where the form can
    // still be left without sending.
    await until(async () => (await sent()) === 1);
    goBack();
    await toast(UNREACHABLE);
    await until(() => field.props.editable);
    expect(field.props.value).toBe('周三停课');

    await school.delay('group/announcement/list', 0);
    await school.delay('group/announcement/', 300);
    await publish();
    // Requests add up over the whole test: the lost save was the first, so this attempt shows as
    // 2.
    await until(async () => (await sent()) === 2);
    goBack();
    await toast('更新公告成功');
    expect(screen.queryByText(LOSS)).toBeNull();
    // No second `goBack` is needed: the one made during the save takes effect once the success is
    // known.
    await until(() => openScreens() === 'root');
  });
});

test("an announcement that is corrected after a lost answer is no colleague's", async () => {
  await open();
  const group_id = math.id;
  const listed = await HomeApi.queryAnnouncementList({ group_id, page_index: 1, page_size: 1 });
  const [{ id = '', content: opened = '' } = {}] = listed?.success ? listed.data.data : [];
  // The spread in `save` copies only the reference, so both saves share one `tried` array. The
  // first adds 周三考试 to it; when the second finds that text at the school, it counts as the user's
  // own and raises no question.
  const form = { group_id, id, opened: translateRichText(opened), tried: [] };
  await school.fail(`announcement/${id}`, { unheard: true });
  const save = (content: string) => updateAnnouncement({ ...form, content });
  await save('周三考试');
  await save('周四考试');
  await toast('更新公告成功');
  const now = await HomeApi.queryAnnouncementList({ group_id, page_index: 1, page_size: 1 });
  expect(now?.success && translateRichText(now.data.data[0]?.content)).toBe('周四考试');
});

test.each<[string, object]>([
  ['loses the question', { drop: true }],
  ['is broken', { status: 500 }],
])('what a colleague has changed is not undone by a name while the school %s', async (_, trouble) => {
  const { screen, user, press } = await open();
  push('courseClass');
  const rename = async (name: string) => {
    await user.press((await screen.findAllByRole('button', { name: '编辑班级' }))[0] as never);
    await fireEvent.changeText(await screen.findByPlaceholderText('请输入班级名称'), name);
  };
  await screen.findByText('一班');
  await quiet();
  await rename('甲班');
  // Comes after the dialog has opened with 一班. The three versions are then 一班 as opened, 甲班 as
  // typed and 实验班 at the school, so both sides have changed the name.
  await school.change('classes', 'math-1', { class_name: '实验班' });
  await school.fail('group/class/list', trouble);
  await press('确定');
  await toast(UNREACHABLE);
  expect(screen.getByPlaceholderText('请输入班级名称').props.value).toBe('甲班');
  await press('确定');
  await screen.findByText('名称\n对方：实验班\n我的：甲班');
  // Covers both presses: the first stopped at the failed look, the second waits at the question.
  expect(await changes('group/class')).toEqual([]);
});

// The number counts the requests to create the class. One that never arrived has to be repeated,
// which makes 2; one that was carried out is found by a later look, so it stays at 1.
test.each<[string, object, number]>([
  ['has not heard of it', { drop: true }, 2],
  ['has made it', { unheard: true }, 1],
])('the name of a new class stays until it is known to be there, where the school %s', async (_, trouble, times) => {
  const { screen, press } = await open();
  push('courseClass');
  await press('新增教学班');
  const field = await screen.findByPlaceholderText('请输入班级名称');
  await fireEvent.changeText(field, '三班');
  await school.fail('group/class', trouble);
  // With the list out of reach, too, nobody can tell after the first press whether the class
  // exists, so the form must neither close nor drop the name.
  await school.fail('group/class/list', { drop: true, times: 2 });
  await press('完成');
  await toast(UNREACHABLE);
  await screen.findByRole('button', { name: '完成', busy: false });
  expect(field.props.value).toBe('三班');
  await quiet();
  await press('完成');
  await toast('创建班级成功');
  await until(() => !screen.queryByPlaceholderText('请输入班级名称'));
  expect(await changes('group/class')).toHaveLength(times);
});

test('a text that is saved without a button is tried again before its screen closes, and not dropped unasked', async () => {
  const { screen, user } = await open();
  push('courseCardTheme');
  const field = await screen.findByPlaceholderText(/课程封面/);
  await quiet();
  await fireEvent(field, 'focus');
  await fireEvent.changeText(field, '周一 3、4 节');
  // One failure is for the look after the blur, the other for the new attempt on going back. Only
  // when that fails as well is the user asked about the loss.
  await school.fail('group/queryGroup', { drop: true, times: 2 });
  await fireEvent(field, 'blur');
  await toast(UNREACHABLE);
  expect(await changes('group/customInfo')).toEqual([]);
  goBack();
  await screen.findByText(LOSS);
  // The dialog takes the focus.
  await fireEvent(field, 'blur');
  // Both failures are used up by now, so a save begun by this blur would get through. The empty
  // list shows that none begins while the question stands.
  await quiet();
  expect(await changes('group/customInfo')).toEqual([]);
  await user.press(screen.getByText('继续填写'));
  expect(field.props.value).toBe('周一 3、4 节');
  goBack();
  await toast('封面标题设置成功！');
  await until(() => openScreens() === 'root');
  expect(await changes('group/customInfo')).toHaveLength(1);
});

test('a choice is sent only where there is one, and not over that of a colleague unasked', async () => {
  const { screen, user } = await open();
  push('courseSetting');
  await screen.findByPlaceholderText('请输入课程名称');
  await quiet();
  const choose = async (name: string) => {
    await user.press(screen.getByRole('button', { name: /^加入方式/ }));
    await user.press(await screen.findByRole('radio', { name: new RegExp(`^${name}`) }));
  };
  await school.change('courses', 'math', { join_type: 2 });
  // This is what the screen shows already, so there is nothing to send, and the colleague's 自由加入
  // stays although the screen doesn't show it yet.
  await choose('验证加入');
  await quiet();
  expect(await changes('group/updateGroup')).toEqual([]);
  await choose('禁止加入');
  await screen.findByText('加入方式\n对方：自由加入\n我的：禁止加入');
  await user.press(screen.getByText('用对方的'));
  await screen.findByRole('button', { name: '加入方式 自由加入' });
  // Taking the colleague's choice leaves the form equal to what the school has, so there is
  // nothing to save.
  expect(await changes('group/updateGroup')).toEqual([]);
});
