/*
 * Runs the settings flows of a course against the test school: its outline, its feed, the areas
 * open after its end and its assistants. Actions go in through `dispatch`, and the outcome is read
 * from the `home` state, from toasts or by asking the API directly. Tests about switching courses
 * use `setCourse` to decide which course counts as open when an answer arrives.
 */
import { HomeActions } from '#/actions';
import { type Course, EventCode } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { dispatch, dispatchAsync, readState } from '#/session/session';
import { startAs, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

const group_id = 'math';
/**
 * An id is enough to mark a course as open here, hence the cast.
 */
const open = (id: string) => dispatch(HomeActions.setCourse({ id } as Course));

/**
 * Loads the outline and waits until it has entries. It returns the array held in the state, which
 * lets a test check later that a chapter is still the same object.
 */
async function outline() {
  dispatch(HomeActions.getCourseOutline({ group_id }));
  return waitUntil(({ home }) => home.courseOutlines.length && home.courseOutlines);
}

test('edits a chapter of the outline and publishes it', async () => {
  await startAs('13800000001');
  const id = (await outline())[1]?.id ?? '';
  dispatch(HomeActions.putCourseOutline({ group_id, course_outline_id: id, content: '学会证明' }));
  await waitForToast('更新成功');
  // The title was not part of the change, so finding it next to the new content shows that the
  // entry in the state is still complete.
  expect(readState(({ home }) => home.courseOutlines[1])).toMatchObject({ title: '教学目标', content: '学会证明' });

  dispatch(HomeActions.publishOutline({ group_id, course_outline_id: id }));
  await waitForToast('发布成功');
  const announcements = await HomeApi.queryAnnouncementList({ group_id, page_index: 1, page_size: 1 });
  // The count covers the whole list while the page holds one entry, so this also checks that the
  // new announcement comes first.
  expect(announcements).toMatchObject({ data: { count: 3, data: [{ content: '学会证明' }] } });
});

test('a student cannot change a chapter', async () => {
  await startAs('13800000011');
  const [, chapter] = await outline();
  dispatch(HomeActions.putCourseOutline({ group_id, course_outline_id: chapter?.id ?? '', content: '没有作业' }));
  await waitForToast('没有权限。');
  // Identity shows that the refused text never replaced the entry in the state.
  expect(readState(({ home }) => home.courseOutlines[1])).toBe(chapter);
});

test('drops answers for a course that was closed', async () => {
  await startAs('13800000001');
  open('math');
  // The delay makes the outline of math arrive after mooc has been opened.
  await school.delay('courseOutline/queryByGroup', 100);
  dispatch(HomeActions.getCourseOutline({ group_id: 'math' }));
  open('mooc');
  // This request belongs to the open course, so its answer must be stored. It shows that the
  // answers for math are dropped because of their course, and not because storing has stopped
  // altogether.
  dispatch(HomeActions.getTeamFiledSetting({ group_id: 'mooc' }));
  // As after a change with a slow answer.
  dispatch(HomeActions.getClassList({ group_id: 'math' }));
  await waitForIdle();
  expect(readState(({ home }) => [...home.courseOutlines, ...home.courseClassList])).toEqual([]);
  expect(readState(({ home }) => home.teamFiledSetting.can_watch_module)).toEqual([1, 7]);
});

test('loads the feed page by page, by day', async () => {
  await startAs('13800000011');
  // Notices are grouped by day in the state; flattening them makes the count independent of how
  // many days they fall on.
  const codes = () =>
    readState(({ home }) => home.courseNotices).flatMap(({ data }) => data.map(({ body }) => body.msgCode));
  dispatch(HomeActions.getCourseNotices({ group_id, page_size: 2 }));
  await waitUntil(() => codes().length === 2);
  dispatch(HomeActions.getCourseNotices({ group_id, page_index: 2, page_size: 2 }));
  // Page one brings two events and page two the remaining one, so 3 is reached when the second
  // page is added to the first.
  await waitUntil(() => codes().length === 3);
  expect(codes()).toEqual([EventCode.roleChanged, EventCode.memberJoined, EventCode.memberJoined]);
});

test('opens parts of an ended course to students', async () => {
  await startAs('13800000001');
  // Both changes are sent without waiting in between. Each one writes the whole list of areas, so
  // the result holds 5 and lacks 7 only if the second change builds on the first.
  dispatch(HomeActions.updateTeamFiledSetting({ group_id, area: 5, isOpen: true }));
  dispatch(HomeActions.updateTeamFiledSetting({ group_id, area: 7, isOpen: false }));
  await waitUntil(({ home }) => home.teamFiledSetting.can_watch_module?.join() === '1,5');
});

test('switches an assistant on for students, in one course only', async () => {
  await startAs('13800000001');
  const site_id = 'site-math';
  dispatch(HomeActions.setCourse({ id: group_id, site_id }));
  // Returns how many assistants the role is offered. A count of 0 keeps the wait going.
  const offered = (role: number) => {
    dispatch(HomeActions.getTeamIntelligenceSet({ group_id, site_id, role }));
    return waitUntil(({ home }) => home.teamIntelligenceSetting.length);
  };
  expect(await offered(1)).toBe(2);

  dispatch(HomeActions.getTeamAdvanceManager({ group_id, site_id }));
  const menu = await waitUntil(({ home }) => home.teamAdvanceManager.intelligent_helper?.[0]);
  expect(menu).toMatchObject({ menuName: '教学设计自动生成', stuStatus: 0 });
  // Reads the state directly after the promise resolves, so the success callback must have run by
  // then.
  const allow = async () => {
    const menus = [{ menuId: menu.menuId, siteId: site_id, stuStatus: 1 }];
    expect(await dispatchAsync(HomeActions.updateTeamAdvanceManager({ menus }))).toMatchObject({ success: true });
    return readState(({ home }) => home.teamAdvanceManager.intelligent_helper?.[0]?.stuStatus);
  };
  await school.fail('blindStuStatus', { body: { code: 500, msg: '暂时不能配置' } });
  dispatch(HomeActions.updateTeamAdvanceManager({ menus: [{ menuId: menu.menuId, siteId: site_id, stuStatus: 1 }] }));
  await waitForToast('暂时不能配置');
  expect(await allow()).toBe(1);
  dispatch(HomeActions.getTeamIntelligenceSet({ group_id, site_id, role: 1 }));
  // The earlier list of two is still in the state and would end a wait for any entry at once, so
  // this one waits for the new length.
  await waitUntil(({ home }) => home.teamIntelligenceSetting.length === 3);

  // Another course is now open and holds the same menu id, switched off. `allow` still sends the
  // change for site-math, so the school accepts it while the 0 showing for site-data must stay.
  dispatch(HomeActions.setCourse({ id: 'data', site_id: 'site-data' }));
  dispatch(HomeActions.setTeamAdvanceManager({ intelligent_helper: [{ ...menu, stuStatus: 0 }] }));
  expect(await allow()).toBe(0);
});
