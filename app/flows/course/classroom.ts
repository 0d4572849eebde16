import { HomeActions, ImActions } from '#/actions';
import { isRunning } from '#/domain/checkIns';
import {
  coursewareOnEntry,
  hasCoursewareChanged,
  INSIDE,
  isStudentActivity,
  playingCourseware,
  withPlaying,
} from '#/domain/classroom';
import { RUNNING } from '#/domain/courses';
import type { Courseware, LiveClass } from '#/domain/records';
import { judgeRoleHasCourseOperationWeight, judgeRoleIsPreviewWeight } from '#/domain/roles';
import { class_exit_from_course_point } from '#/domain/trackingPoints';
import { TAUGHT } from '#/domain/treeStatus';
import { showClassEnded } from '#/feedback/classroom';
import { toast_fail, toast_success } from '#/feedback/toast';
import { toBuriedPoint } from '#/net/analytics';
import { HomeApi } from '#/net/api';
import { inBackground } from '#/net/request';
import type { ApiResponse } from '#/net/response';
import { wait } from '#/platform/wait';
import { closeClass, isInClass } from '#/session/navigation';
import { dispatch, readState, session } from '#/session/session';
import { userRoleSelector } from '#/state/selectors';
import { loads, takeLatest, takeLeading } from '../flow';
import { trees } from '../tree';
import { clearFinishedActivities } from './activities';
import { changeCourse, currentCourse } from './currentCourse';

/** Observers watch a class without taking part in it. */
const isObserver = () => judgeRoleIsPreviewWeight(readState(userRoleSelector));
/** Toasts for users who may not stay in a class. The endpoint shows none for these codes. */
const notAllowed: Record<number, string> = {
  3003245: '非课堂指定班级成员不允许进入课堂',
  3003247: '非课程成员不允许进入课堂',
};

const currentClass = () => readState(({ home }) => home.liveClass);
/** Changes the open class, unless it has ended or another one is open by now. */
function changeClass(course_id: string | undefined, change: (open: Partial<LiveClass>) => Partial<LiveClass>) {
  const open = currentClass();
  if (open.id && open.id === course_id) dispatch(HomeActions.setLiveClass({ ...open, ...change(open) }));
}
const markCourse = (group_id: string | undefined, course_status: typeof RUNNING | null) =>
  changeCourse(group_id, (course) => ({ ...course, course_status }));

/** A class that has ended while the running class was being loaded: the answer may still contain it. */
let endedClassId: string | undefined;
export function markClassEnded(group_id: string | undefined, course_id: string | undefined) {
  endedClassId = course_id;
  markCourse(group_id, null);
}

/** Adds the id of the class to its courseware, which the server may leave out. */
const withClassIds = (open: LiveClass) => ({
  ...open,
  played_courseware: (open.played_courseware ?? []).map((played) => ({ ...played, course_id: open.id })),
});

/**
 * Shows the courseware that is playing in the class. A user who is working on another task may have unsaved answers, so
 * it is only offered to them, once for each change in the class.
 */
export function showCourseware(courseware: Partial<Courseware>, now: Partial<LiveClass>) {
  const shown = readState(({ im }) => im.playCourseware);
  const isWorking = isStudentActivity(shown) && shown.node_id !== courseware.node_id;
  if (isWorking && !hasCoursewareChanged(currentClass(), now)) return;
  dispatch(ImActions.setIMOfferedCourseware(isWorking ? courseware : {}));
  if (!isWorking) dispatch(ImActions.setIMPlayCourseware(courseware));
}
/** Whether the user began the class. */
const isOwn = ({ creator }: LiveClass) => creator === readState(({ auth }) => auth.user.id);
const coursewareToEnter = (open: LiveClass) =>
  coursewareOnEntry(withClassIds(open), isOwn(open) || judgeRoleHasCourseOperationWeight(readState(userRoleSelector)));
function showCoursewareIn(open: LiveClass, played: Partial<Courseware> = {}) {
  // The teacher has chosen it themselves, perhaps on another device. Here, they or a colleague may be writing.
  if (isOwn(open) && !session.webview?.written?.trim()) dispatch(ImActions.setIMPlayCourseware(played));
  else showCourseware(played, open);
}

const OVER = { success: false, code: 0, message: '' } as const;

/** Loads the running class of a course. If an event changes the class meanwhile, the answer is stale. */
async function queryClass(fields: {
  group_id: string;
  is_in_course: number;
}): Promise<ApiResponse<LiveClass | undefined>> {
  const before = currentClass();
  endedClassId = undefined;
  const answer = await HomeApi.getOpenCourse(fields);
  const now = currentClass();
  const isStale = before !== now && [before, now].some(({ group_id }) => group_id === fields.group_id);
  // If the class has ended, the user has already been told.
  if (isStale) return now.id ? queryClass(fields) : OVER;
  return answer?.success && answer.data?.id === endedClassId ? { ...answer, data: undefined } : answer;
}

type InClass = { group_id: string; course_id: string };
const MAX_CHECK_IN_WAIT_MS = 3000;
async function endCheckIns(place: InClass) {
  const listed = await HomeApi.courseRegisterList(place);
  const running = listed?.success ? listed.data.filter(isRunning) : [];
  await inBackground(() => Promise.all(running.map(({ id }) => HomeApi.registerClose({ ...place, register_id: id }))));
}
/**
 * Ends running check-ins first: some schools don't do that by themselves, and one that never ended is missing in the
 * records.
 */
async function endClass(place: InClass) {
  await Promise.race([inBackground(() => endCheckIns(place)), wait(MAX_CHECK_IN_WAIT_MS)]);
  return HomeApi.closeCourse(place);
}

const lifecycleFlows = () => [
  takeLatest(HomeActions.openCourse, {
    request: ({ group_id, group_name, parent_id, is_sync, class_ids }) =>
      HomeApi.openCourse({ group_id, group_name, parent_id, is_sync_resource: is_sync, class_ids }),
    onSuccess: (opened, { group_id }) => {
      // The teacher may have opened another course meanwhile, which has its own class.
      if (currentCourse(group_id))
        dispatch(
          opened ? HomeActions.setLiveClass(opened) : HomeActions.getOpenCourse({ group_id, is_in_course: INSIDE }),
        );
      markCourse(group_id, RUNNING);
    },
  }),

  takeLatest(HomeActions.closeCourse, {
    request: ({ group_id, course_id }) => endClass({ group_id, course_id }),
    onSuccess: (_, { group_id, course_id }) => {
      toast_success('结束课堂成功');
      markClassEnded(group_id, course_id);
      dispatch(HomeActions.setLiveClass({}));
      toBuriedPoint(class_exit_from_course_point(), { group: readState(({ home }) => home.course) });
      closeClass();
    },
  }),

  loads(HomeActions.getOpenCourse, {
    courseScoped: true,
    latestOnly: true,
    request: ({ group_id, is_in_course }) => queryClass({ group_id, is_in_course }),
    onSuccess: (open, { group_id, is_in_course, needJoin }) => {
      // The event for the beginning or end of the class may have been missed.
      const isMarked = currentCourse(group_id)?.course_status === RUNNING;
      if (isMarked !== Boolean(open?.id)) markCourse(group_id, open?.id ? RUNNING : null);
      const entered = is_in_course === INSIDE;
      // The screen of the class may have closed meanwhile.
      const isScreenOpen = entered && isInClass();
      if (!open?.id) {
        dispatch(HomeActions.setLiveClass({}));
        if (isScreenOpen) showClassEnded();
        return;
      }
      if (entered && open.played_courseware) showCoursewareIn(open, coursewareToEnter(open));
      if (isScreenOpen && needJoin) dispatch(HomeActions.joinCourse({ group_id: open.group_id, course_id: open.id }));
      dispatch(HomeActions.setLiveClass(entered ? withClassIds(open) : open));
    },
  }),

  // For users who were away, and may have missed events.
  loads(HomeActions.returnToClass, {
    latestOnly: true,
    createStaleCheck: () => {
      const { id } = currentClass();
      return () => !id || currentClass().id !== id;
    },
    request: ({ group_id }) => queryClass({ group_id, is_in_course: INSIDE }),
    onSuccess: (open, { group_id }) => {
      const known = currentClass();
      if (!open || open.id !== known.id) {
        dispatch(ImActions.initIMState());
        dispatch(HomeActions.getOpenCourse({ group_id, is_in_course: INSIDE, needJoin: true }));
        return;
      }
      // If the class still plays the same, the user's screen stays as it is.
      if (hasCoursewareChanged(known, open)) {
        const playing = playingCourseware(withClassIds(open));
        const hasMovedOn = playing?.node_id !== playingCourseware(known)?.node_id;
        // New courseware is shown to everybody, even if the class doesn't follow the teacher's screen.
        showCoursewareIn(open, hasMovedOn ? playing : coursewareToEnter(open));
        if (hasMovedOn) clearFinishedActivities();
      }
      dispatch(ImActions.setIMSyncResContent({}));
      dispatch(HomeActions.setLiveClass(withClassIds(open)));
    },
  }),

  // Sent every minute by everybody in a class, as a sign of presence.
  takeLeading(HomeActions.joinCourse, {
    request: ({ group_id, course_id }) => HomeApi.joinCourse({ group_id, course_id, is_observers: isObserver() }),
    onRefused: ({ code }, { group_id }) => {
      const reason = notAllowed[code];
      // The class may have ended, and the event for that was missed.
      if (!reason && isInClass()) dispatch(HomeActions.returnToClass({ group_id }));
      if (!reason || isObserver()) return;
      toast_fail(reason);
      closeClass();
    },
  }),
  takeLeading(HomeActions.leaveCourse, {
    request: (course_id) => HomeApi.leaveCourse({ course_id }),
    onSuccess: () => toast_success('退出课堂成功'),
  }),
];

/** Requests to play a courseware that are in flight: until they are answered, it is not known what is playing. */
let pendingPlays = 0;
export const isPlaying = () => pendingPlays > 0;

const coursewareFlows = () => [
  takeLatest(HomeActions.switchSync, {
    request: ({ group_id, course_id, is_sync }) =>
      HomeApi.switchCourseSync({ group_id, course_id, is_sync_resource: is_sync }),
    onSuccess: (changed, { course_id, is_sync }) => {
      toast_success(is_sync ? '开启同步成功' : '取消同步成功');
      changeClass(course_id, () => ({ is_sync_resource: is_sync, ...changed }));
    },
  }),
  takeLatest(HomeActions.switchFolder, {
    request: ({ group_id, course_id, parent_id }) => HomeApi.switchCourseFolder({ group_id, course_id, parent_id }),
    onSuccess: (changed, { course_id }) => changeClass(course_id, () => changed ?? {}),
  }),

  takeLatest(HomeActions.playCourseware, {
    request: ({ msg_only, group_id, course_id, courseware_name, courseware_type, resource_id, node_id, mimetype }) => {
      const playing = playingCourseware(currentClass());
      if (playing?.node_id === node_id && !pendingPlays && !msg_only) {
        // It is already playing, but the teacher may have closed it on their own screen.
        dispatch(ImActions.setIMPlayCourseware(playing));
        return;
      }
      pendingPlays++;
      const courseware = { courseware_name, courseware_type, resource_id, node_id, mimetype };
      return HomeApi.playCourseware({ group_id, course_id, ...courseware }).finally(() => {
        pendingPlays--;
      });
    },
    onSuccess: (played, { msg_only: _, ...asked }) => {
      const { course_id } = asked;
      const courseware = played ?? asked;
      // The answer must not change another class that is open by now.
      if (currentClass().id !== course_id) return;
      dispatch(ImActions.setIMPlayCourseware(courseware));
      changeClass(course_id, (open) => withPlaying(open, courseware));
    },
  }),

  takeLeading(HomeActions.updateCourseware, {
    request: ({ group_id, node_id, course_id, content }) =>
      HomeApi.updateCourseware({ group_id, node_id, course_id, content: JSON.stringify(content) }),
    onSuccess: (changed, { course_id, node_id }) => {
      changeClass(course_id, ({ coursewares }) => ({
        coursewares: coursewares?.map((held) => (changed && held.id === changed.id ? changed : held)),
      }));
      trees.group.change({ id: node_id, finish_teaching: TAUGHT });
    },
  }),
];

export const classroomFlows = () => [...lifecycleFlows(), ...coursewareFlows()];
