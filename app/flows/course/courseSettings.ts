/*
 * Connects the settings actions of a course to the API and puts the answers into the `home` state.
 * Reading goes through `loads` and changing through `takeEvery`; changes to end settings and
 * assistants also pass through a queue. Flows marked `courseScoped` belong to the open course, so
 * an answer that arrives after another course was opened is dropped.
 */
import { HomeActions } from '#/actions';
import { applySwitches, assistantsByKind, sortOutline, withArea } from '#/domain/courseSettings';
import { type EndSetting, EventCode } from '#/domain/records';
import { toast_success } from '#/feedback/toast';
import { HomeApi, QMApi } from '#/net/api';
import { enqueue } from '#/net/queue';
import { mapData } from '#/net/response';
import { dispatch, readState } from '#/session/session';
import { queryAssistants } from '../assistantCalls';
import { loads, takeEvery } from '../flow';

/** Events that the feed of a course shows. */
export const FEED_EVENTS = [
  EventCode.memberJoined,
  EventCode.memberLeft,
  EventCode.memberRemoved,
  EventCode.roleChanged,
  EventCode.taskRevoked,
  EventCode.postPinned,
  EventCode.postCommended,
  EventCode.postDeleted,
  EventCode.postLiked,
  EventCode.replyLiked,
  EventCode.replyAnswered,
  EventCode.postAnswered,
  EventCode.courseTimesChanged,
  EventCode.subgroupJoined,
  EventCode.subgroupLeft,
  EventCode.subgroupDeleted,
  EventCode.schemaDeleted,
  EventCode.subgroupResourceAdded,
];

const textFlows = () => [
  loads(HomeActions.getCourseOutline, {
    courseScoped: true,
    refetchIfChanged: ({ home }) => home.courseOutlines,
    request: ({ group_id }) => HomeApi.queryOutlineByGroup({ group_id }),
    onSuccess: (entries) => dispatch(HomeActions.setCourseOutline({ method: 'get', data: sortOutline(entries) })),
  }),
  takeEvery(HomeActions.putCourseOutline, {
    request: ({ group_id, course_outline_id, content }) =>
      HomeApi.courseOutlineUpdate({ group_id, course_outline_id, content }),
    // With an entry in the answer, that one chapter is replaced under its id. Without one there is
    // nothing to put in the state, so the whole outline is loaded again. `hideToast` silences the
    // message but not the update.
    onSuccess: (data, { group_id, course_outline_id: id, hideToast }) => {
      if (!hideToast) toast_success('更新成功');
      dispatch(
        data ? HomeActions.setCourseOutline({ id, method: 'put', data }) : HomeActions.getCourseOutline({ group_id }),
      );
    },
  }),
  takeEvery(HomeActions.publishOutline, {
    request: ({ group_id, course_outline_id }) => HomeApi.publishOutline({ group_id, course_outline_id }),
    onSuccess: () => toast_success('发布成功'),
  }),
  loads(HomeActions.getCourseNotices, {
    courseScoped: true,
    latestOnly: true,
    // `join()` without an argument separates the codes with commas, which makes the filter a
    // single string parameter.
    request: ({ group_id, page_index = 1, page_size = 10 }) =>
      HomeApi.queryCourseTrends({ group_id, page_index, page_size, msg_codes: FEED_EVENTS.join() }),
    onSuccess: ({ list }, { page_index = 1 }) =>
      dispatch(HomeActions.setCourseNotices({ page: page_index, data: list })),
  }),
];

/** The areas that students can still see after the end of the course. */
const areasOf = (answer?: { end_setting?: EndSetting }) => answer?.end_setting?.can_watch_module ?? [];
/**
 * Takes the bare list of areas, so that loading and changing can both end here.
 */
const showAreas = (can_watch_module: number[]) => dispatch(HomeActions.setTeamFiledSetting({ can_watch_module }));

type AreaChange = { group_id: string; area: number; isOpen: boolean };
/** The server only takes the whole list, so it is loaded first to keep colleagues' changes of other areas. */
async function changeArea({ group_id, area, isOpen }: AreaChange) {
  // Loading happens inside the queued job and not before it, so the list includes what the
  // previous change in the queue has written.
  const found = await HomeApi.groupFiledSetting({ group_id });
  // A failed load is returned as the result of the change. Going on would write a list built on
  // nothing and close the areas that were open.
  if (!found?.success) return found;
  const can_watch_module = withArea(areasOf(found.data), area, isOpen);
  // The result is the list as the server reports it, or the list just sent if the answer has no
  // end setting. With `[1, 7]` stored, closing 7 sends a list without 7 but with 1.
  return mapData(
    HomeApi.groupEndSetting({ group_id, can_watch_module }),
    (changed) => changed?.end_setting?.can_watch_module ?? can_watch_module,
  );
}

const endSettingFlows = () => [
  loads(HomeActions.getTeamFiledSetting, {
    courseScoped: true,
    refetchIfChanged: ({ home }) => home.teamFiledSetting,
    request: ({ group_id }) => HomeApi.groupFiledSetting({ group_id }),
    onSuccess: (answer) => showAreas(areasOf(answer)),
  }),
  takeEvery(HomeActions.updateTeamFiledSetting, {
    courseScoped: true,
    // The key contains the course, so changes to one course wait for each other while other
    // courses have their own queue. Load and write must stay in the same job: if opening 5 and
    // closing 7 both started from the same list, the later write would undo the earlier one.
    request: (change) => enqueue(`end of ${change.group_id}`, () => changeArea(change)),
    onSuccess: showAreas,
  }),
];

const assistantFlows = () => [
  loads(HomeActions.getTeamIntelligenceSet, {
    courseScoped: true,
    request: queryAssistants,
    // An answer without menus empties the list, so assistants from an earlier answer do not
    // remain.
    onSuccess: (menus) => dispatch(HomeActions.setTeamIntelligenceSet(menus ?? [])),
  }),
  loads(HomeActions.getTeamAdvanceManager, {
    courseScoped: true,
    refetchIfChanged: ({ home }) => home.teamAdvanceManager,
    request: ({ site_id }) => QMApi.querySiteStuStatusList({ siteId: site_id }),
    onSuccess: (menus) => {
      // Here an empty or missing answer leaves the state as it is, unlike the list of offered
      // assistants above.
      if (menus?.length) dispatch(HomeActions.setTeamAdvanceManager(assistantsByKind(menus)));
    },
  }),
  takeEvery(HomeActions.updateTeamAdvanceManager, {
    // One key serves all courses, so switches are sent one after another even across courses.
    request: ({ menus }) => enqueue('assistants', () => QMApi.blindStuStatus(menus)),
    onSuccess: (_, { menus }) => {
      toast_success('配置成功!');
      // The state is read after the answer has arrived, so the switches are applied to what is
      // showing now and not to what was there when the change was sent.
      const { course, teamAdvanceManager } = readState(({ home }) => home);
      // Another course may be open by now, whose assistants have the same ids.
      const isOpen = menus.some(({ siteId }) => siteId === course.site_id);
      if (isOpen) dispatch(HomeActions.setTeamAdvanceManager(applySwitches(teamAdvanceManager, menus)));
    },
  }),
];

/**
 * Each call builds new flow definitions from the three groups.
 */
export const courseSettingFlows = () => [...textFlows(), ...endSettingFlows(), ...assistantFlows()];
