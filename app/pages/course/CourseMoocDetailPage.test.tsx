/*
 * Checks what sets a MOOC's home apart from that of an ordinary course: its own task and folder
 * screens, the missing class functions, its own member limit and the restrictions after its end.
 * `openMooc` opens the home with a chosen role and limit, and the tests then walk through it by
 * the visible texts and compare routes and requests.
 */
import { HomeActions } from '#/actions';
import type { Course } from '#/domain/records';
import { getRouter, pop, push } from '#/session/navigation';
import { dispatch } from '#/session/session';
import { openApp, startAs, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

const TEACHER = '13800000001';
const STUDENT = '13800000011';
const MEMBERS = 45;

/**
 * 45 members equal the default limit of `openMooc`, so the course is just within it.
 */
const mooc = { id: 'mooc', site_id: 'site-mooc', name: '人工智能导论', course_property: '2', member_count: MEMBERS };

async function openMooc(phone: string, change: Partial<Course>, limit = MEMBERS) {
  await startAs(phone);
  const { screen, user, press } = await openApp();
  // Waits for the school's own configuration, which would otherwise arrive later and overwrite the
  // limits set next.
  await waitUntil(({ home }) => home.courseConfig.mooc_group_member_number);
  // The limit for ordinary courses is set to 1, so a check against the wrong one would refuse the
  // 45 members at once.
  dispatch(HomeActions.setCourseConfig({ mooc_group_member_number: limit, group_member_number: 1 }));
  push('courseMoocDetail', { item: { ...mooc, ...change } });
  return { screen, user, press };
}

test('a teacher of a MOOC can set tasks in its folders and see the progress, but open no live classes', async () => {
  const { screen, user, press } = await openMooc(TEACHER, { role: 3 });
  await screen.findByText('阅读材料.pdf');
  expect(screen.queryByText(/开始上课|分组/)).toBeNull();
  await press('第一次作业 更多');
  await user.press(await screen.findByText('修改发布'));
  await waitUntil(() => getRouter().name === 'courseMoocQuesTaskSetting');
  pop();
  await waitForIdle();
  await press('第一讲 什么是人工智能');
  await waitUntil(() => getRouter().name === 'courseMoocFolder');
  await press(/^自主观看/);
  await waitUntil(() => getRouter().name === 'courseMoocTaskArchive');
  pop();
  await waitForIdle();
  await press('人工智能简史.mp4 更多');
  await user.press(await screen.findByText('修改发布'));
  await waitUntil(() => getRouter().name === 'courseMoocCommonTaskSetting');
  // Nothing on the whole way through the MOOC may have asked for its member list.
  expect(await school.requests('group/queryMembers')).toEqual([]);
});

test('a MOOC with more members than the platform serves loads no resources, and says so', async () => {
  // The limit becomes 44 against 45 members, one too many.
  const { screen, press } = await openMooc(TEACHER, { role: 3 }, MEMBERS - 1);
  await screen.findByText('提示：');
  // The advice to remind the teacher is left out when the reader is the teacher.
  expect(screen.queryByText(/请提醒教师/)).toBeNull();
  await press('确定');
  await waitForIdle();
  expect(await school.requests('queryCourseResources')).toEqual([]);
  expect(screen.queryByText('新增')).toBeNull();
  // The limit is checked again for each entry, so the tools answer with the same notice.
  await press('课程工具');
  await screen.findByText('提示：');
  await press('确定');
});

test('students of an ended MOOC can open only what its end settings allow', async () => {
  const { screen, press } = await openMooc(STUDENT, { role: 1, end_time: '2020-01-01 00:00:00' });
  await screen.findByText('阅读材料.pdf');
  // An empty list allows no module after the end. Content and tasks are then closed, while the
  // course tools below still open.
  dispatch(HomeActions.setTeamFiledSetting({ can_watch_module: [] }));
  await screen.findByText('课程已结课，禁止访问课程内容');
  await press('作业任务');
  await waitForToast('课程"人工智能导论"已结课，禁止访问任务');
  await press('课程工具');
  await waitUntil(() => getRouter().name === 'courseTool');
});
