/*
 * Tests the pages for study times and resource history inside the running app. `enterCourse` signs
 * in and puts a course into the store, after which each test pushes its page directly instead of
 * walking through the course. Checks then go by visible text, by the current route or by a toast.
 */
import { HomeActions } from '#/actions';
import type { Course } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { getRouter, pop, push } from '#/session/navigation';
import { dispatch, readState } from '#/session/session';
import { openApp, startAs, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

const group_id = 'math';

/**
 * Waits for the home page before it sets the course, so pages are pushed onto an app that has
 * started. The cast is needed because just two fields of the course are given.
 */
async function enterCourse(phone: string, role: number) {
  await startAs(phone);
  const app = await openApp();
  await waitUntil(() => getRouter().name === 'Home');
  dispatch(HomeActions.setCourse({ id: group_id, role } as Course));
  return app;
}

test('a teacher sees how long a resource was studied, and by whom', async () => {
  // Fails the request for the total alone. The times of single students still load, as the 75
  // minutes shown as 1 hour 15 minutes prove.
  await school.fail('learn_length/resource/total', { status: 500 });
  const { screen, user } = await enterCourse('13800000001', 3);
  // A `public` of 2 is what the status bar takes as visible, hence the text expected below.
  const film = { id: 'math-film', parent_id: 'math-root', group_id, name: '录像', type: 9, public: 2 };
  push('courseResourceStudy', { item: film });
  await screen.findByText('学习时长：1小时15分钟');
  // The total failed to load, so it must not show as 0.
  screen.getByText('--');
  screen.getByText('资源学生可见');
  // Searches by student number. The test waits until the other student is gone, since both are
  // listed before the filter takes effect.
  await user.type(screen.getByPlaceholderText('姓名|学号|班级'), 's002');
  await waitUntil(() => !screen.queryByText('陈小明'));
  screen.getByText('林小红');
});

// Both resources are put into the history first. One opens while it is still in the tree; the
// other is pressed after it was removed.
test('a resource from the history opens, unless it was deleted', async () => {
  const { screen, user } = await enterCourse('13800000011', 1);
  for (const resource_id of ['math-film', 'math-homework']) {
    await HomeApi.recordResourceHistory({ group_id, resource_id });
  }
  push('courseResourceHistory', { item: { id: group_id } as Course });
  await user.press(await screen.findByText('第一次作业'));
  await waitUntil(() => getRouter().name === 'courseQAWeb');
  pop();
  await waitUntil(() => getRouter().name === 'courseResourceHistory');
  // Lets running work finish before the tree is changed, as a load that ended later could put the
  // removed film back.
  await waitForIdle();
  const tree = readState(({ home }) => home.courseResources);
  // Takes the film out of the tree in the store but leaves the history alone, so its row can still
  // be pressed and the lookup finds nothing.
  dispatch(HomeActions.setGroupResources({ method: 'get', data: tree.filter(({ id }) => id !== 'math-film') }));
  await user.press(await screen.findByText('导数的几何意义.mp4'));
  await waitForToast('未找到目标资源，可能文件被已删除或任务被撤销');
});

test('a MOOC discussion opens from the history with the address for MOOCs', async () => {
  const { screen, user } = await enterCourse('13800000011', 1);
  await HomeApi.recordResourceHistory({ group_id: 'mooc', resource_id: 'mooc-debate' });
  // The same course goes into the store and into the route, including the `course_property` by
  // which it is told apart from an ordinary course.
  const item = { id: 'mooc', role: 1, course_property: '2' } as Course;
  dispatch(HomeActions.setCourse(item));
  push('courseResourceHistory', { item });
  await user.press(await screen.findByText('机器会思考吗？'));
  await waitUntil(() => getRouter().name === 'discussWeb');
  expect(getRouter().params).toMatchObject({ source_url: expect.stringContaining('/mooc/discuss/mooc/mooc-debate/') });
});
