import { HomeActions } from '#/actions';
import { assistantsByKind, inOrder, withArea, withSwitched } from '#/domain/courseSettings';
import { isEqual } from '#/domain/json';
import { type EndSetting, EventCode } from '#/domain/records';
import { toast_success, toastIfNoResponse } from '#/feedback/toast';
import { withData } from '#/net/answer';
import { HomeApi, QMApi } from '#/net/api';
import { inBackground } from '#/net/request';
import { wait } from '#/platform/wait';
import { dispatch, readState } from '#/session/session';
import { queryAssistants } from '../assistantCalls';
import { loads, takeEvery, toastRefusal } from '../flow';
import { enqueue } from '../queue';

/** What the feed of a course tells of: its people, tasks, discussions and sub-groups. */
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

const texts = () => [
  loads(HomeActions.getCourseOutline, {
    ofCourse: true,
    held: ({ home }) => home.courseOutlines,
    ask: ({ group_id }) => HomeApi.queryOutlineByGroup({ group_id }),
    done: (entries) => dispatch(HomeActions.setCourseOutline({ method: 'get', data: inOrder(entries) })),
  }),
  takeEvery(HomeActions.putCourseOutline, {
    ask: ({ group_id, course_outline_id, content }) =>
      HomeApi.courseOutlineUpdate({ group_id, course_outline_id, content }),
    done: (data, { group_id, course_outline_id: id, hideToast }) => {
      if (!hideToast) toast_success('更新成功');
      dispatch(
        data ? HomeActions.setCourseOutline({ id, method: 'put', data }) : HomeActions.getCourseOutline({ group_id }),
      );
    },
  }),
  takeEvery(HomeActions.publishOutline, {
    ask: ({ group_id, course_outline_id }) => HomeApi.publishOutline({ group_id, course_outline_id }),
    done: () => toast_success('发布成功'),
  }),
  loads(HomeActions.getCourseNotices, {
    ofCourse: true,
    single: true,
    ask: ({ group_id, page_index = 1, page_size = 10 }) =>
      HomeApi.queryCourseTrends({ group_id, page_index, page_size, msg_codes: FEED_EVENTS.join() }),
    done: ({ list }, { page_index = 1 }) => dispatch(HomeActions.setCourseNotices({ page: page_index, data: list })),
  }),
];

/** Once the school has answered the list is there, if only an empty one. */
const areasOf = (answer?: { end_setting?: EndSetting }) => answer?.end_setting?.can_watch_module ?? [];
const showAreas = (can_watch_module: number[]) => dispatch(HomeActions.setTeamFiledSetting({ can_watch_module }));

type AreaChange = { group_id: string; area: number; isOpen: boolean };
const without = (areas: number[], area: number) => areas.filter((one) => one !== area).sort();
const areaTurn = <T>({ group_id }: AreaChange, work: () => Promise<T>) => enqueue(`end of ${group_id}`, work);
/** The last change of each area. */
const latest = new Map<string, AreaChange>();
const placeOf = ({ group_id, area }: AreaChange) => `${group_id} ${area}`;

/** The list goes to the school as a whole: one area changes in what colleagues have made of it by now. */
async function changeArea(change: AreaChange, isRepeated = false) {
  const { group_id, area, isOpen } = change;
  latest.set(placeOf(change), change);
  const found = await toastIfNoResponse(HomeApi.groupFiledSetting({ group_id }));
  if (!found?.success) return found;
  const can_watch_module = withArea(areasOf(found.data), area, isOpen);
  return withData(HomeApi.groupEndSetting({ group_id, can_watch_module }), (changed) => {
    if (!isRepeated) void keepArea(change, can_watch_module);
    return changed?.end_setting?.can_watch_module ? areasOf(changed) : can_watch_module;
  });
}

/** Within this, colleagues who were just changing another area have written the list as it was before. */
const MOMENT = 1000;
/** Changes an area once more where they have undone it so. */
async function keepArea(change: AreaChange, sent: number[]) {
  const { group_id, area, isOpen } = change;
  await wait(MOMENT);
  await areaTurn(change, async () => {
    if (latest.get(placeOf(change)) !== change) return;
    const now = await inBackground(() => HomeApi.groupFiledSetting({ group_id }));
    if (!now?.success || areasOf(now.data).includes(area) === isOpen) return;
    // Where nothing else has changed, a colleague means this very area.
    if (isEqual(without(areasOf(now.data), area), without(sent, area))) return;
    await changeArea(change, true);
    dispatch(HomeActions.getTeamFiledSetting({ group_id }));
  });
}

/** What students may still see once the course is over. */
const end = () => [
  loads(HomeActions.getTeamFiledSetting, {
    ofCourse: true,
    held: ({ home }) => home.teamFiledSetting,
    ask: ({ group_id }) => HomeApi.groupFiledSetting({ group_id }),
    done: (answer) => showAreas(areasOf(answer)),
  }),
  takeEvery(HomeActions.updateTeamFiledSetting, {
    ofCourse: true,
    ask: (change) => areaTurn(change, () => changeArea(change)),
    done: showAreas,
  }),
];

const assistants = () => [
  loads(HomeActions.getTeamIntelligenceSet, {
    ofCourse: true,
    ask: queryAssistants,
    done: (menus) => dispatch(HomeActions.setTeamIntelligenceSet(menus ?? [])),
  }),
  loads(HomeActions.getTeamAdvanceManager, {
    ofCourse: true,
    held: ({ home }) => home.teamAdvanceManager,
    ask: ({ site_id }) => QMApi.querySiteStuStatusList({ siteId: site_id }),
    done: (menus) => {
      if (menus?.length) dispatch(HomeActions.setTeamAdvanceManager(assistantsByKind(menus)));
    },
  }),
  takeEvery(HomeActions.updateTeamAdvanceManager, {
    ask: ({ menus }) => enqueue('assistants', () => QMApi.blindStuStatus(menus)),
    done: (_, { menus }) => {
      toast_success('配置成功!');
      const { course, teamAdvanceManager } = readState(({ home }) => home);
      // Another course may be open by now, with assistants of the same ids.
      const isOpen = menus.some(({ siteId }) => siteId === course.site_id);
      if (isOpen) dispatch(HomeActions.setTeamAdvanceManager(withSwitched(teamAdvanceManager, menus)));
    },
    refused: toastRefusal,
  }),
];

export const courseSettingFlows = () => [...texts(), ...end(), ...assistants()];
