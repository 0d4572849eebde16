/*
 * Drives the student's class page through the running app and checks what it shows and which
 * requests reach the simulated school. `openClass` signs in and pushes the page; the tests then
 * alter the class record or push another page and `pop` back, which makes the page look at the
 * class again. Failures and delays are set up before `openClass`, because the page starts to load
 * as soon as it is pushed. The number of `course/joinCourse` requests tells whether the student
 * really took part.
 */
import type { Course } from '#/domain/records';
import { getRouter, pop, push } from '#/session/navigation';
import { readState } from '#/session/session';
import {
  openAppInCourse,
  openScreenNames,
  waitForHeading,
  waitForIdle,
  waitForToast,
  waitUntil,
} from '../../../test/app';
import { school } from '../../../test/school';

const math = { id: 'math', name: '高等数学', role: 1, course_status: 1 } as Course;
const film = { node_id: 'math-film', courseware_name: '导数的几何意义.mp4', courseware_type: 9 };

/**
 * Returns right after the push, without waiting for the class to load, so that a test can also
 * look at the failed or still pending state. Tests that need the loaded class wait for its heading
 * themselves.
 */
async function openClass() {
  const { screen, user } = await openAppInCourse('13800000011', math);
  push('courseStudentClass', { item: math, role: 1, title: '高等数学-课堂' });
  // The name may begin with an icon.
  const press = async (word: string) => user.press(await screen.findByRole('button', { name: new RegExp(`${word}$`) }));
  // The drawer is open from the start and covers the page, so text behind it counts as hidden and
  // would not be found without this option.
  const sees = (text: string) => screen.findByText(text, { includeHiddenElements: true });
  return { screen, sees, press };
}
/**
 * Counts all joins so far in the test, so joining one class and then the next gives 2.
 */
const joins = async () => (await school.requests('course/joinCourse')).length;

test('a student takes part in a question set, looks at what was played before, and leaves', async () => {
  const { sees, press } = await openClass();
  await waitForHeading('课堂测验');
  await sees('未同步');
  await press('导数的几何意义.mp4');
  await waitForHeading('导数的几何意义.mp4');
  await press('举手');
  await waitUntil(() => getRouter().name === 'courseStudentRaiseHand');
  await press('返回');
  // Raising a hand has closed the drawer, so it must be opened again to reach the exit button.
  await press('菜单');
  await press('退出');
  await press('否');
  await press('退出');
  await press('是');
  await waitForToast('退出课堂成功');
  await waitUntil(() => openScreenNames() === 'root');
  // Coming back from the hand-raising page to the same class does not join it a second time.
  expect(await joins()).toBe(1);
});

test('students are asked to listen until the teacher shares the courseware, and then see it', async () => {
  await school.change('liveClasses', 'class-1', { played_courseware: [{ ...film, courseware_status: 1 }] });
  const { sees } = await openClass();
  await sees('请专注听讲');
  push('courseStudentRaiseHand', { item: { id: 'class-1', group_id: 'math' } });
  await waitUntil(() => getRouter().name === 'courseStudentRaiseHand');
  // Changed while another page is on top, so the new state has to be picked up on the way back.
  await school.change('liveClasses', 'class-1', { is_sync_resource: true });
  pop();
  await waitForHeading('导数的几何意义.mp4');
  await sees('同步中');
});

test('joining a class that failed is retried when the student returns to the page', async () => {
  await school.fail('course/getOpenCourse', { status: 500, times: 2 });
  const { screen } = await openClass();
  await waitUntil(async () => (await school.requests('course/getOpenCourse')).length);
  // In the drawer and behind it.
  expect(await screen.findAllByText('加载失败', { includeHiddenElements: true })).toHaveLength(2);
  expect(await joins()).toBe(0);
  push('courseStudentRaiseHand', { item: { id: 'class-1', group_id: 'math' } });
  await waitUntil(() => getRouter().name === 'courseStudentRaiseHand');
  pop();
  await waitForHeading('课堂测验');
  await waitUntil(async () => (await joins()) === 1);
});

test('a student who returns to the page when the next class is running joins that one', async () => {
  await openClass();
  await waitForHeading('课堂测验');
  push('courseStudentRaiseHand', { item: { id: 'class-1', group_id: 'math' } });
  await waitUntil(() => getRouter().name === 'courseStudentRaiseHand');
  // Giving the record a new id makes it a different class for the page, which therefore joins
  // again.
  await school.change('liveClasses', 'class-1', { id: 'class-2' });
  pop();
  await waitUntil(({ home }) => home.liveClass.id === 'class-2');
  await waitUntil(async () => (await joins()) === 2);
});

test('a student who leaves before the response arrives does not join the class', async () => {
  await school.delay('course/getOpenCourse', 1500);
  await openClass();
  // Waits for the request, not its answer: the page must be left while the answer is still held
  // back.
  await waitUntil(async () => (await school.requests('course/getOpenCourse')).length);
  pop();
  // Lets the late answer arrive; without this, the zero below would hold merely because it was
  // checked too early.
  await waitForIdle();
  expect(await joins()).toBe(0);
});

test('a student who returns to the page after the class has ended is told so, and the page closes', async () => {
  const { sees, press } = await openClass();
  await waitForHeading('课堂测验');
  push('courseStudentRaiseHand', { item: { id: 'class-1', group_id: 'math' } });
  await waitUntil(() => getRouter().name === 'courseStudentRaiseHand');
  await school.change('liveClasses', 'class-1', { end_time: '2026-01-01 10:00:00' });
  pop();
  await sees('课堂已关闭');
  await press('确定');
  await waitUntil(() => openScreenNames() === 'root');
  expect(readState(({ home }) => home.liveClass)).toEqual({});
});
