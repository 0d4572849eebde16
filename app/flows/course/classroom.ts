import { HomeActions, ImActions } from '#/actions';
import { isRunning } from '#/domain/checkIns';
import { coursewareOnEntry, isWork, playingCourseware, showsOther, withPlaying } from '#/domain/classroom';
import { withHandsSince } from '#/domain/classroomPeople';
import { class_exit_from_course_point } from '#/domain/points';
import type { Courseware, LiveClass, RaisedHand } from '#/domain/records';
import { judgeRoleHasCourseOperationWeight, judgeRoleIsPreviewWeight } from '#/domain/roles';
import { tellClassEnded } from '#/feedback/classroom';
import { toast_fail, toast_success, toastIfNoResponse } from '#/feedback/toast';
import { toBuriedPoint } from '#/net/analytics';
import type { Answer } from '#/net/answer';
import { HomeApi } from '#/net/api';
import { inBackground } from '#/net/request';
import { closeClass, isInClass } from '#/session/navigation';
import { dispatch, readState } from '#/session/session';
import { userRoleSelector } from '#/state/selectors';
import { loads, takeLatest, takeLeading } from '../flow';
import { trees } from '../tree';
import { clearFinishedActivities } from './activities';
import { changeCourse, openedCourse } from './openedCourse';

/** Some people only watch a class; they take no part in it. */
const isObserver = () => judgeRoleIsPreviewWeight(readState(userRoleSelector));
/** Why somebody may not stay in a class. The request says nothing of its own about these. */
const notAllowed: Record<number, string> = {
  3003245: '非课堂指定班级成员不允许进入课堂',
  3003247: '非课程成员不允许进入课堂',
};

const openClass = () => readState(({ home }) => home.liveClass);
/** Changes the open class, unless it has ended or the user is in another one by now. */
function changeClass(course_id: string | undefined, change: (open: Partial<LiveClass>) => Partial<LiveClass>) {
  const open = openClass();
  if (open.id && open.id === course_id) dispatch(HomeActions.setLiveClass({ ...open, ...change(open) }));
}
/** Marks the course whose class begins (1) or ends (null). */
const markCourse = (group_id: string | undefined, course_status: 1 | null) =>
  changeCourse(group_id, (course) => ({ ...course, course_status }));

/** A class that has ended since the school was asked which one runs: the answer may still know it. */
let endedMeanwhile: string | undefined;
export function noteEnd(group_id: string | undefined, course_id: string | undefined) {
  endedMeanwhile = course_id;
  markCourse(group_id, null);
}

/** The class as its screens need it: what it plays need not say itself whose it is, but its pages and requests do. */
const inside = (open: LiveClass) => ({
  ...open,
  played_courseware: (open.played_courseware ?? []).map((played) => ({ ...played, course_id: open.id })),
});

/**
 * Brings what the class plays `now` to the user's screen. Whoever works on something else may be writing, and is asked, once
 * for each change in the class.
 */
export function showPlayed(courseware: Partial<Courseware>, now: Partial<LiveClass>) {
  const seen = readState(({ im }) => im.playCourseware);
  const isElsewhere = isWork(seen) && seen.node_id !== courseware.node_id;
  if (isElsewhere && !showsOther(openClass(), now)) return;
  dispatch(ImActions.setIMOfferedCourseware(isElsewhere ? courseware : {}));
  if (!isElsewhere) dispatch(ImActions.setIMPlayCourseware(courseware));
}
/** Whether the user began the class. */
const isOwn = ({ creator }: LiveClass) => creator === readState(({ auth }) => auth.user.id);
const seenOnEntry = (open: LiveClass) =>
  coursewareOnEntry(inside(open), isOwn(open) || judgeRoleHasCourseOperationWeight(readState(userRoleSelector)));
function showIn(open: LiveClass, played: Partial<Courseware> = {}) {
  // Whoever runs the class has gone on themselves, if on another device.
  if (isOwn(open)) dispatch(ImActions.setIMPlayCourseware(played));
  else showPlayed(played, open);
}

const OVER = { success: false, code: 0, message: '' } as const;

/** Asks how the class of a course stands. What was told meanwhile is newer than the answer. */
async function askForClass(fields: { group_id: string; is_in_course: number }): Promise<Answer<LiveClass | undefined>> {
  const before = openClass();
  endedMeanwhile = undefined;
  const answer = await HomeApi.getOpenCourse(fields);
  const now = openClass();
  const isOld = before !== now && [before, now].some(({ group_id }) => group_id === fields.group_id);
  // Of a class that has ended everybody knows.
  if (isOld) return now.id ? askForClass(fields) : OVER;
  return answer?.success && answer.data?.id === endedMeanwhile ? { ...answer, data: undefined } : answer;
}

/** Not every school ends a check-in with its class, and one that never ended is in no record. */
async function endClass(place: { group_id: string; course_id: string }) {
  const listed = await inBackground(() => HomeApi.courseRegisterList(place));
  const running = listed?.success ? listed.data.filter(isRunning) : [];
  const ended = await Promise.all(running.map(({ id }) => HomeApi.registerClose({ ...place, register_id: id })));
  if (!listed || !ended.every(Boolean)) return;
  return HomeApi.closeCourse(place);
}

/** A live class from its start to its end. */
const lifeOfClass = () => [
  takeLatest(HomeActions.openCourse, {
    ask: ({ group_id, group_name, parent_id, is_sync, class_ids }) =>
      HomeApi.openCourse({ group_id, group_name, parent_id, is_sync_resource: is_sync, class_ids }),
    done: (opened, { group_id }) => {
      // The teacher may have gone on to another course, which has a class of its own.
      if (openedCourse(group_id))
        dispatch(opened ? HomeActions.setLiveClass(opened) : HomeActions.getOpenCourse({ group_id, is_in_course: 1 }));
      markCourse(group_id, 1);
    },
  }),

  takeLatest(HomeActions.closeCourse, {
    ask: ({ group_id, course_id }) => toastIfNoResponse(endClass({ group_id, course_id })),
    done: (_, { group_id, course_id }) => {
      toast_success('结束课堂成功');
      noteEnd(group_id, course_id);
      dispatch(HomeActions.setLiveClass({}));
      toBuriedPoint(class_exit_from_course_point(), { group: readState(({ home }) => home.course) });
      closeClass();
    },
  }),

  loads(HomeActions.getOpenCourse, {
    ofCourse: true,
    single: true,
    ask: ({ group_id, is_in_course }) => askForClass({ group_id, is_in_course }),
    done: (open, { group_id, is_in_course, needJoin }) => {
      // Nobody tells again that a class has begun or ended.
      const isMarked = openedCourse(group_id)?.course_status === 1;
      if (isMarked !== Boolean(open?.id)) markCourse(group_id, open?.id ? 1 : null);
      const entered = is_in_course === 1;
      // The answer may come when its class screen has closed.
      const isThere = entered && isInClass();
      if (!open?.id) {
        dispatch(HomeActions.setLiveClass({}));
        if (isThere) tellClassEnded();
        return;
      }
      if (entered && open.played_courseware) showIn(open, seenOnEntry(open));
      if (isThere && needJoin) dispatch(HomeActions.joinCourse({ group_id: open.group_id, course_id: open.id }));
      dispatch(HomeActions.setLiveClass(entered ? inside(open) : open));
    },
  }),

  // For somebody who was away: nobody tells them again what has happened since.
  loads(HomeActions.returnToClass, {
    single: true,
    leaving: () => {
      const { id } = openClass();
      return () => !id || openClass().id !== id;
    },
    ask: ({ group_id }) => askForClass({ group_id, is_in_course: 1 }),
    done: (open, { group_id }) => {
      const known = openClass();
      if (!open || open.id !== known.id) {
        dispatch(ImActions.initIMState());
        dispatch(HomeActions.getOpenCourse({ group_id, is_in_course: 1, needJoin: true }));
        return;
      }
      // While the class shows the same, everybody keeps what they look at.
      if (showsOther(known, open)) {
        const playing = playingCourseware(inside(open));
        const goesOn = playing?.node_id !== playingCourseware(known)?.node_id;
        // Those who stayed have seen what the teacher went on to, also where the class doesn't follow.
        showIn(open, goesOn ? playing : seenOnEntry(open));
        if (goesOn) clearFinishedActivities();
      }
      dispatch(ImActions.setIMSyncResContent({}));
      dispatch(HomeActions.setLiveClass(inside(open)));
    },
  }),

  // Sent again every minute by whoever is in a class.
  takeLeading(HomeActions.joinCourse, {
    ask: ({ group_id, course_id }) => HomeApi.joinCourse({ group_id, course_id, is_observers: isObserver() }),
    refused: ({ code }, { group_id }) => {
      const reason = notAllowed[code];
      // The class may have ended without a word.
      if (!reason && isInClass()) dispatch(HomeActions.returnToClass({ group_id }));
      if (!reason || isObserver()) return;
      toast_fail(reason);
      closeClass();
    },
  }),
  takeLeading(HomeActions.leaveCourse, {
    ask: (course_id) => HomeApi.leaveCourse({ course_id }),
    done: () => toast_success('退出课堂成功'),
  }),
];

/** Coursewares that the school was asked to play and has not answered: until then nobody knows what plays. */
let underWay = 0;

/** What a class shows. */
const coursewareFlows = () => [
  takeLatest(HomeActions.switchSync, {
    ask: ({ group_id, course_id, is_sync }) =>
      HomeApi.switchCourseSync({ group_id, course_id, is_sync_resource: is_sync }),
    done: (changed, { course_id, is_sync }) => {
      toast_success(is_sync ? '开启同步成功' : '取消同步成功');
      changeClass(course_id, () => ({ is_sync_resource: is_sync, ...changed }));
    },
  }),
  takeLatest(HomeActions.switchFolder, {
    ask: ({ group_id, course_id, parent_id }) => HomeApi.switchCourseFolder({ group_id, course_id, parent_id }),
    done: (changed, { course_id }) => changeClass(course_id, () => changed ?? {}),
  }),

  takeLatest(HomeActions.playCourseware, {
    ask: ({ msg_only, group_id, course_id, courseware_name, courseware_type, resource_id, node_id, mimetype }) => {
      const playing = playingCourseware(openClass());
      if (playing?.node_id === node_id && !underWay && !msg_only) {
        // The class sees it; whoever runs it may have lost it from their own screen.
        dispatch(ImActions.setIMPlayCourseware(playing));
        return;
      }
      underWay++;
      const courseware = { courseware_name, courseware_type, resource_id, node_id, mimetype };
      return HomeApi.playCourseware({ group_id, course_id, ...courseware }).finally(() => {
        underWay--;
      });
    },
    done: (played, { msg_only: _, ...asked }) => {
      const { course_id } = asked;
      const courseware = played ?? asked;
      // The next class must not begin with what the last one was about to play.
      if (openClass().id !== course_id) return;
      dispatch(ImActions.setIMPlayCourseware(courseware));
      changeClass(course_id, (open) => withPlaying(open, courseware));
    },
  }),

  takeLeading(HomeActions.updateCourseware, {
    ask: ({ group_id, node_id, course_id, content }) =>
      HomeApi.updateCourseware({ group_id, node_id, course_id, content: JSON.stringify(content) }),
    done: (changed, { course_id, node_id }) => {
      changeClass(course_id, ({ coursewares }) => ({
        coursewares: coursewares?.map((held) => (changed && held.id === changed.id ? changed : held)),
      }));
      trees.group.change({ id: node_id, finish_teaching: 1 });
    },
  }),
];

/** The hands that were up when the school was last asked for them. */
let handsBefore: RaisedHand[] = [];
const raisedHands = () => readState(({ home }) => home.raiseHandUsers);

/** What students do in a class: rush for an answer, check in, raise their hands. */
const activityFlows = () => [
  takeLeading(HomeActions.studentRushAnswer, {
    ask: ({ rush_id, group_id, course_id }) =>
      HomeApi.studentRushAnswer({ rush_id, group_id, course_id, rush_type: 1 }),
  }),

  takeLeading(HomeActions.checkIn, {
    ask: ({ register_id, code }) => HomeApi.registerSign({ register_id, code, check_type: '1' }),
    done: () => {
      toast_success('签到成功');
      dispatch(ImActions.setIMRegisterContent({}));
    },
  }),
  takeLeading(HomeActions.checkInByCode, {
    ask: ({ code }) => HomeApi.registerSignCode({ code, check_type: 3 }),
    done: () => dispatch(ImActions.setIMRegisterContent({})),
  }),

  takeLatest(HomeActions.getRaiseHandList, {
    ofCourse: true,
    ask: ({ group_id, raise_hand_id }) => {
      handsBefore = raisedHands();
      return HomeApi.raiseHandList({ group_id, raise_hand_id });
    },
    done: (hands) => {
      const data = withHandsSince(hands?.raising_hand_user ?? [], handsBefore, raisedHands());
      dispatch(HomeActions.setRaiseHandUsers({ method: 'get', data }));
      dispatch(HomeActions.setSelectedHandUsers({ method: 'get', data: hands?.selected_hand_user ?? [] }));
    },
  }),
];

export const classroomFlows = () => [...lifeOfClass(), ...coursewareFlows(), ...activityFlows()];
