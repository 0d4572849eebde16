/*
 * Drives the teacher's class page through the running app, both for the teacher who leads the
 * class and for somebody who only watches. `enter` brings a test to the point where a question set
 * plays and the course resources are loaded. The tests then press the buttons as a user would and
 * compare headings and toasts with the request bodies that the simulated school recorded. Changes
 * by another device are imitated by altering the class record or dispatching to the store.
 */
import { waitFor } from '@testing-library/react-native';
import { ImActions } from '#/actions';
import type { Course } from '#/domain/records';
import { whileUploading } from '#/feedback/uploads';
import { getRouter, pop, push } from '#/session/navigation';
import { dispatch, readState } from '#/session/session';
import {
  openAppInCourse,
  openScreenNames,
  waitForHeading,
  waitForIdle,
  waitForToast,
  waitUntil,
} from '../../../test/app';
import { school } from '../../../test/school';
import { holdTimeouts } from '../../../test/timers';

const math = { id: 'math', name: '高等数学', role: 3, course_status: 1 } as Course;
/**
 * The pair that identifies the class in request bodies: `group_id` is the course and `course_id`
 * the live class.
 */
const place = { group_id: 'math', course_id: 'class-1' };
/**
 * Taken before a test replaces `Date.now`. The replacement calls this one; calling `Date.now`
 * there would call itself without end.
 */
const { now } = Date;

/** A teacher enters the running class, in which a question set plays. */
async function enter(isPreview = false) {
  // Watching uses another account and role 2 instead of 3, in addition to the `isPreview` flag.
  const { screen, user } = await openAppInCourse(isPreview ? '13800000002' : '13800000001', math);
  push('courseTeacherClass', { item: math, role: isPreview ? 2 : 3, isPreview, title: '高等数学-课堂' });
  await waitForHeading('课堂测验');
  // The heading comes from the live class, while the drawer and the steps need the resources of
  // the course, which are a separate piece of state.
  await waitUntil(({ home }) => home.courseResources.length);
  // The name may begin with an icon.
  const press = async (word: string) => user.press(await screen.findByRole('button', { name: new RegExp(`${word}$`) }));
  const closeDrawer = async () => {
    // A toast may cover it.
    for (const outside of screen.getAllByTestId('outside')) await user.press(outside);
  };
  return { screen, user, press, closeDrawer };
}
const sent = async (path: string) => (await school.requests(path)).map(({ body }) => body);
/**
 * The ids of the courseware in the order in which it was played, including plays that the server
 * refused.
 */
const played = async () => (await sent('course/playCourseware')).map((body) => (body as { node_id: string }).node_id);

test('a teacher plays one courseware after the other, within the folder that they have chosen', async () => {
  const { press, closeDrawer } = await enter();
  expect(await sent('course/joinCourse')).toEqual([{ ...place, is_observers: false }]);
  await press('下一活动');
  await waitForHeading('为什么需要极限？');
  await press('上一活动');
  await waitForHeading('课堂测验');

  await press('菜单');
  await press('第一章 函数与极限');
  // Choosing a folder shows its name as the heading but plays nothing, which is why no folder
  // appears in the final list.
  await waitForHeading('第一章 函数与极限');
  await closeDrawer();
  await press('下一活动');
  // No courseware inside the chosen folder is selected yet, so there is no place to step from.
  await waitForToast('请在所选课件目录下选择一个课件');
  await press('菜单');
  await press('例题');
  await press('板书.png');
  await waitForHeading('板书.png');
  await closeDrawer();
  await press('下一活动');
  // The picture is the last in its folder. The step stops there instead of going on to whatever
  // follows outside the folder.
  await waitForToast('当前是最后一个活动');
  await press('菜单');
  // Twice, because the folder of the picture lies inside the chapter: the first press leads to the
  // chapter, the second to the course.
  await press('返回上一级');
  await press('返回上一级');
  await waitForHeading('高等数学');
  expect(await played()).toEqual(['math-discussion', 'math-quiz', 'math-board']);
});

test('choosing the courseware that is playing shows it without playing it again', async () => {
  const { press, closeDrawer } = await enter();
  await press('菜单');
  await press('导数的几何意义.mp4');
  await waitForHeading('导数的几何意义.mp4');
  await closeDrawer();
  await press('课堂同步');
  await waitForToast('开启同步成功');
  await press('课堂同步');
  await waitForToast('取消同步成功');
  // Gives a surplus play request time to arrive, so that the single entry expected below means
  // something.
  await waitForIdle();
  await waitForHeading('导数的几何意义.mp4');
  expect(await played()).toEqual(['math-film']);
});

test('the next courseware waits for a picture on its way to the note that is playing', async () => {
  const { press, closeDrawer } = await enter();
  await press('菜单');
  await press('第一章 函数与极限');
  await press('极限的定义');
  await waitForHeading('极限的定义');
  await closeDrawer();
  // An upload that never finishes, registered under the key of the current screen so that it
  // counts as pending there. It must not be awaited, as the test would hang.
  void whileUploading('图.png', () => new Promise(() => {}), getRouter().key);
  // The first round stays with the note and the second leaves it. The homework appearing once in
  // the played list shows that the first round sent nothing.
  for (const answer of ['继续填写', '离开']) {
    await press('下一活动');
    await press(answer);
  }
  await waitForHeading('第一次作业');
  expect(await played()).toEqual(['math-note', 'math-homework']);
});

// Each row holds the button to press, the answer that confirms it and the request that must
// follow.
test.each([
  ['退出', '是', 'course/leaveCourse'],
  ['结束课堂', '确定', 'course/closeCourse'],
])('%s asks about a picture on its way to the note that is playing', async (leave, yes, path) => {
  const { press } = await enter();
  await press('菜单');
  await press('第一章 函数与极限');
  await press('极限的定义');
  await waitForHeading('极限的定义');
  void whileUploading('图.png', () => new Promise(() => {}), getRouter().key);
  for (const answer of ['继续填写', '离开']) {
    // Checked at the start of both rounds, so the second check proves that choosing to stay did
    // not send the request.
    expect(await sent(path)).toEqual([]);
    await press(leave);
    await press(yes);
    await press(answer);
  }
  await waitUntil(async () => (await sent(path)).length);
});

test('courseware that was shown for a minute is marked as taught, but not if the server refused to play it', async () => {
  const { press } = await enter();
  // Keeps back the one-minute timeouts set from here on, so that the test can fire them itself
  // instead of waiting. It stands after `enter`, so timeouts set while entering are not among
  // them.
  const minutes = holdTimeouts(60_000);
  await school.fail('course/playCourseware', { body: { success: false, code: 50001, message: '' } });
  await press('下一活动');
  await waitForToast('没有权限。');
  minutes[0]?.();
  // Without waiting, the empty list below would pass even if a request were just about to be sent.
  await waitForIdle();
  expect(await sent('course/updateCourseware')).toEqual([]);
  await press('下一活动');
  await waitForHeading('为什么需要极限？');
  minutes[1]?.();
  await waitUntil(async () => (await sent('course/updateCourseware')).length);
  expect(await sent('course/updateCourseware')).toMatchObject([{ ...place, node_id: 'math-discussion' }]);
});

test('the tools get the live class, and a task is published to the classes that take part', async () => {
  const { screen, user, press } = await enter();
  await press('签到');
  await waitUntil(() => getRouter().name === 'courseSign');
  // The tool receives the live class as its item, while the task settings below receive the
  // courseware node.
  expect(getRouter().params).toMatchObject({ item: { id: 'class-1', group_id: 'math' }, class_ids: ['math-1'] });
  await press('返回');
  await press('立即发布');
  await user.press(await screen.findByText('更改发布设置'));
  await waitUntil(() => getRouter().name === 'courseQuesTaskMoreSetting');
  expect(getRouter().params).toMatchObject({
    item: { id: 'math-quiz' },
    inClass: true,
    class_ids: ['math-1'],
    title: '课堂测验-立即发布',
  });
});

test('the question whether to publish closes once another device plays something else', async () => {
  const { screen, press } = await enter();
  await press('立即发布');
  await screen.findByText(/^即将发布【课堂练习】/);
  // Stands for the message from another device: the store changes although nobody touched this
  // page.
  dispatch(ImActions.setIMPlayCourseware({ node_id: 'math-discussion', courseware_type: 8 }));
  await waitFor(() => expect(screen.queryByText(/^即将发布/)).toBeNull());
});

test('a task published by a phone whose clock is ahead starts at once', async () => {
  // The phone runs five minutes ahead (300,000 ms) from before the page opens until the task is
  // published.
  const clock = jest.spyOn(Date, 'now').mockImplementation(() => now() + 300_000);
  const { press } = await enter();
  await press('立即发布');
  await press('发布');
  await waitForToast('发布成功!');
  clock.mockRestore();
  const [task] = await sent('task/publish/survey');
  // Compared with the real clock. A start time taken from the phone would lie about 300 seconds
  // ahead, far beyond the 2 seconds allowed here.
  expect(Date.parse((task as { start_time: string }).start_time)).toBeLessThan(now() + 2000);
});

test('a teacher who only watches can open courseware without playing it to the class', async () => {
  const { screen, press } = await enter(true);
  expect(screen.queryByText('展开教学序列')).toBeNull();
  await press('菜单');
  await press('教学进度.pdf');
  await waitForHeading('教学进度.pdf');
  expect(screen.queryByText('结束课堂')).toBeNull();
  await press('课堂信息');
  await screen.findByText('课程名称：高等数学');
  // The heading has changed to the opened document, yet no play request was sent.
  expect(await played()).toEqual([]);
});

test('leaving the page keeps the class running; ending it needs a confirmation', async () => {
  const { press } = await enter();
  await press('菜单');
  await press('退出');
  await press('是');
  await waitForToast('退出课堂成功');
  await waitUntil(() => openScreenNames() === 'root');
  // Leaving clears what is playing on this device, although the class goes on and can be entered
  // again below.
  expect(readState(({ im }) => im.playCourseware)).toEqual({});

  push('courseTeacherClass', { item: math, role: 3 });
  await waitForHeading('课堂测验');
  await press('菜单');
  await press('结束课堂');
  await press('取消');
  expect(await sent('course/closeCourse')).toEqual([]);
  await press('结束课堂');
  await press('确定');
  await waitForToast('结束课堂成功');
  await waitUntil(() => openScreenNames() === 'root');
});

test('a teacher who returns to the page sees what was played meanwhile', async () => {
  await enter();
  // The ids alone are enough for this page to open here; the cast is needed because they are not a
  // whole live class.
  push('courseSign', { item: place as never, class_ids: [] });
  await waitUntil(() => getRouter().name === 'courseSign');
  // On another device of the same teacher.
  await school.change('liveClasses', 'class-1', {
    played_courseware: [
      { node_id: 'math-film', courseware_name: '新的视频', courseware_type: 9, courseware_status: 1 },
    ],
  });
  // The name in the class record is new, so the heading can only be right if the class was loaded
  // again on return.
  pop();
  await waitForHeading('新的视频');
});
