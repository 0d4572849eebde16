import { HomeActions } from '#/actions';
import { type Course, EventCode } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { ask, put, select } from '#/session/session';
import { quiet, startAs, toast, until } from '../../../test/app';
import { school } from '../../../test/school';
import { hold } from '../../../test/timers';

const group_id = 'math';
const open = (id: string) => put(HomeActions.setCourse({ id } as Course));

async function outline() {
  put(HomeActions.getCourseOutline({ group_id }));
  return until(({ home }) => home.courseOutlines.length && home.courseOutlines);
}

test('edits a chapter of the outline and publishes it', async () => {
  await startAs('13800000001');
  const id = (await outline())[1]?.id ?? '';
  put(HomeActions.putCourseOutline({ group_id, course_outline_id: id, content: '学会证明' }));
  await toast('更新成功');
  expect(select(({ home }) => home.courseOutlines[1])).toMatchObject({ title: '教学目标', content: '学会证明' });

  put(HomeActions.publishOutline({ group_id, course_outline_id: id }));
  await toast('发布成功');
  const announcements = await HomeApi.queryAnnouncementList({ group_id, page_index: 1, page_size: 1 });
  expect(announcements).toMatchObject({ data: { count: 3, data: [{ content: '学会证明' }] } });
});

test('keeps a chapter that a student tries to write', async () => {
  await startAs('13800000011');
  const [, chapter] = await outline();
  put(HomeActions.putCourseOutline({ group_id, course_outline_id: chapter?.id ?? '', content: '没有作业' }));
  await toast('没有权限。');
  expect(select(({ home }) => home.courseOutlines[1])).toBe(chapter);
});

test('shows nothing of a course that was left', async () => {
  await startAs('13800000001');
  open('math');
  await school.delay('courseOutline/queryByGroup', 100);
  put(HomeActions.getCourseOutline({ group_id: 'math' }));
  open('mooc');
  put(HomeActions.getTeamFiledSetting({ group_id: 'mooc' }));
  // As after a change that took its time.
  put(HomeActions.getClassList({ group_id: 'math' }));
  await quiet();
  expect(select(({ home }) => [...home.courseOutlines, ...home.courseClassList])).toEqual([]);
  expect(select(({ home }) => home.teamFiledSetting.can_watch_module)).toEqual([1, 7]);
});

test('loads the feed page by page, by day', async () => {
  await startAs('13800000011');
  const codes = () =>
    select(({ home }) => home.courseNotices).flatMap(({ data }) => data.map(({ body }) => body.msgCode));
  put(HomeActions.getCourseNotices({ group_id, page_size: 2 }));
  await until(() => codes().length === 2);
  put(HomeActions.getCourseNotices({ group_id, page_index: 2, page_size: 2 }));
  await until(() => codes().length === 3);
  expect(codes()).toEqual([EventCode.roleChanged, EventCode.memberJoined, EventCode.memberJoined]);
});

test('opens parts of an ended course to students', async () => {
  await startAs('13800000001');
  put(HomeActions.updateTeamFiledSetting({ group_id, area: 5, isOpen: true }));
  put(HomeActions.updateTeamFiledSetting({ group_id, area: 7, isOpen: false }));
  await until(({ home }) => home.teamFiledSetting.can_watch_module?.join() === '1,5');
});

test.each([
  ['has closed by opening another one at the same time opens again', [1, 7, 4], '1,7,4,3'],
  ['has closed on purpose stays closed', [1, 7], '1,7'],
])('a part that a colleague %s', async (_, can_watch_module, areas) => {
  const moments = hold(1000);
  await startAs('13800000001');
  await ask(HomeActions.updateTeamFiledSetting({ group_id, area: 3, isOpen: true }));
  await HomeApi.groupEndSetting({ group_id, can_watch_module });
  await until(() => moments.length);
  for (const end of moments) end();
  await quiet();
  await ask(HomeActions.getTeamFiledSetting({ group_id }));
  expect(select(({ home }) => home.teamFiledSetting.can_watch_module?.join())).toBe(areas);
});

test('gives students an assistant, in the one course', async () => {
  await startAs('13800000001');
  const site_id = 'site-math';
  put(HomeActions.setCourse({ id: group_id, site_id }));
  const offered = (role: number) => {
    put(HomeActions.getTeamIntelligenceSet({ group_id, site_id, role }));
    return until(({ home }) => home.teamIntelligenceSetting.length);
  };
  expect(await offered(1)).toBe(2);

  put(HomeActions.getTeamAdvanceManager({ group_id, site_id }));
  const menu = await until(({ home }) => home.teamAdvanceManager.intelligent_helper?.[0]);
  expect(menu).toMatchObject({ menuName: '教学设计自动生成', stuStatus: 0 });
  const allow = async () => {
    const menus = [{ menuId: menu.menuId, siteId: site_id, stuStatus: 1 }];
    expect(await ask(HomeActions.updateTeamAdvanceManager({ menus }))).toMatchObject({ success: true });
    return select(({ home }) => home.teamAdvanceManager.intelligent_helper?.[0]?.stuStatus);
  };
  await school.fail('blindStuStatus', { body: { code: 500, msg: '暂时不能配置' } });
  put(HomeActions.updateTeamAdvanceManager({ menus: [{ menuId: menu.menuId, siteId: site_id, stuStatus: 1 }] }));
  await toast('暂时不能配置');
  expect(await allow()).toBe(1);
  put(HomeActions.getTeamIntelligenceSet({ group_id, site_id, role: 1 }));
  await until(({ home }) => home.teamIntelligenceSetting.length === 3);

  put(HomeActions.setCourse({ id: 'data', site_id: 'site-data' }));
  put(HomeActions.setTeamAdvanceManager({ intelligent_helper: [{ ...menu, stuStatus: 0 }] }));
  expect(await allow()).toBe(0);
});
