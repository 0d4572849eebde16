import { HomeActions, ImActions } from '#/actions';
import { isRunning } from '#/domain/checkIns';
import { withPlaying } from '#/domain/classroom';
import { PickChoice, RANDOM_ORDER, RatedFor } from '#/domain/classroomPick';
import { mergeTakers } from '#/domain/classroomRush';
import { isEmpty } from '#/domain/json';
import { Courseware, EventCode, type EventContent, type RaisedHand } from '#/domain/records';
import { STUDENT } from '#/domain/roles';
import { NodeType } from '#/domain/tree';
import { NO, YES } from '#/domain/yesNo';
import { showClassEnded } from '#/feedback/classroom';
import { toast_info } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { inBackground } from '#/net/request';
import { closeClass, closeFrom, getRouter, isInClass, isShowing, judgeInClassRoom } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { dispatch, readState } from '#/session/session';
import { postToPage } from '#/session/webPage';
import { clearFinishedActivities, clearPick } from '../course/activities';
import { markClassEnded, showCourseware } from '../course/classroom';
import { changeCourse } from '../course/currentCourse';
import { closeWithDialog, type EventBody, eventFlow, isCurrentCourse, isMe, isSameId } from './events';

type Guard = (event: EventBody) => boolean;
const sameClass: Guard = ({ content }) =>
  isSameId(
    content?.course_id,
    readState(({ home }) => home.liveClass.id),
  );
const byOthers: Guard = ({ operator }) => !isMe(operator);
const isStudent = () => readState(({ home }) => home.course.role) === STUDENT;
const isClassOnTop = () => judgeInClassRoom();
const isOnStudentClass = () => isShowing('courseStudentClass');
const isOnRaisedHands = () => isShowing('courseStudentRaiseHand', 'courseRaiseHand');

/** Calls `act` for events of the open live class, if all guards accept them. */
const inLiveClass =
  (guards: Guard[], act: (content: EventContent, event: EventBody) => void) =>
  (event: EventBody): void => {
    if (event.content && sameClass(event) && guards.every((guard) => guard(event))) act(event.content, event);
  };
const dispatchAll = (...actions: { type: string }[]) => {
  for (const action of actions) dispatch(action);
};

/** Handling the same rush twice would restart it, even after it has ended. */
const isKnownRush = (id: string | undefined) =>
  isSameId(
    id,
    readState(({ im }) => im.latestRush),
  );
const noRush = () => [ImActions.setIMRushContent({}), ImActions.setIMRushAnswers([])];
const noRushScore = () => ImActions.setIMRushAnswerScoreContent({});
const noRushTask = () => ImActions.setIMRushTaskContent({});
const noScore = () => ImActions.setIMTeacherScoreContent({});

/** Shows the stars of a picked student, unless another one has been picked since. */
function showPickScore(content: EventContent) {
  const { pickPerson, teacherScoreContent, randomNumScoreContent } = readState(({ im }) => im);
  const { pick_type, be_evaluator_user_id: rated = pickPerson.id, star } = content;
  const shown = pick_type === RANDOM_ORDER ? randomNumScoreContent : teacherScoreContent;
  // Whoever is picked gets 0 stars before any rating. Later, a teacher may take the stars back.
  const isRated = star || (shown.star !== undefined && shown.be_evaluator_user_id === content.be_evaluator_user_id);
  const rating = { ...content, star: isRated ? star : undefined };
  if (pick_type === RANDOM_ORDER) {
    if (!isInClass()) return;
    clearFinishedActivities();
    dispatch(ImActions.setIMRandomNumScoreContent(rating));
  } else if (isOnStudentClass() && (pickPerson.choice_type !== PickChoice.student || rated === pickPerson.id))
    dispatch(ImActions.setIMTeacherScoreContent(rating));
}

function coursewarePlayed(content: EventContent, { group }: EventBody) {
  const courseware = Courseware({ ...content, group_id: group?.id });
  if (!courseware) return;
  const { liveClass } = readState(({ home }) => home);
  const now = withPlaying(liveClass, courseware);
  showCourseware(courseware, now);
  dispatch(HomeActions.setLiveClass(now));
}

function handChanged(content: EventContent, { operator }: EventBody) {
  const { hand_status, user_id = '' } = content;
  if (isShowing('courseRaiseHand')) {
    const hand = { ...content, nickname: operator?.nickname ?? '' } as RaisedHand & EventContent;
    if (hand_status === YES) dispatch(HomeActions.setRaiseHandUsers({ method: 'add', data: hand }));
    if (hand_status === NO) dispatch(HomeActions.setRaiseHandUsers({ method: 'delete', id: user_id }));
  } else if (isShowing('courseStudentRaiseHand') && isMe({ id: user_id }))
    dispatch(ImActions.setIMRaiseHand({ ...content, is_start: hand_status === YES }));
}

function personRated(content: EventContent) {
  const { pick_type, evaluate_type } = content;
  const isForHand = evaluate_type === RatedFor.raisedHand;
  if (isForHand && isShowing('courseStudentRaiseHand')) dispatch(ImActions.setIMTeacherScoreContent(content));
  if (isForHand) return;
  if (pick_type) showPickScore(content);
  else if (isOnStudentClass() && (evaluate_type === RatedFor.rushAnswer || evaluate_type === RatedFor.rushTask))
    dispatch(ImActions.setIMRushAnswerScoreContent(content));
}

/** Closes the screens of a check-in that has ended. The event may come late, when the next one is already running. */
async function checkInClosed() {
  // Without a live class, a dialog says that the class has ended, and has to stay open.
  const isShown = () => isShowing('courseSignDetail', 'courseSignRepair') && readState(({ home }) => home.liveClass.id);
  if (!isShown()) return;
  const { item } = getRouter().params as Routes['courseSignDetail'];
  const { group_id, course_id } = item;
  const listed = await inBackground(() => HomeApi.courseRegisterList({ group_id, course_id }));
  const isStillRunning = listed?.success && listed.data.some((checkIn) => checkIn.id === item.id && isRunning(checkIn));
  if (isStillRunning || !isShown()) return;
  closeWithDialog(() => closeFrom(({ name }) => name === 'courseSignDetail' || name === 'courseSignRepair'));
  toast_info('签到已关闭');
}

function classEnded(event: EventBody) {
  if (sameClass(event)) {
    dispatch(HomeActions.setLiveClass({}));
    // The user has ended the class themselves, perhaps on another device, and needs no dialog.
    if (isMe(event.operator)) closeWithDialog(closeClass);
    else if (isInClass()) showClassEnded();
  }
  markClassEnded(event.group?.id, event.content?.course_id);
}

function classBegun({ group, operator }: EventBody) {
  changeCourse(group?.id, (course) => ({ ...course, course_status: 1 }));
  // The answer says who may enter the class. Users who are still on the screen of the previous one load it when they
  // leave.
  if (group?.id && isCurrentCourse(group.id) && !isInClass() && !isMe(operator))
    dispatch(HomeActions.getOpenCourse({ group_id: group.id, is_in_course: 2 }));
}

/** Events of live classes. */
export const classroomEvents = () =>
  eventFlow({
    [EventCode.classBegun]: classBegun,
    [EventCode.classEnded]: classEnded,
    [EventCode.coursewarePlayed]: inLiveClass([byOthers, isInClass], (content, event) => {
      clearFinishedActivities();
      if (isClassOnTop()) coursewarePlayed(content, event);
    }),

    // Also stored while the student is on another screen of the class, since no request returns who is picked.
    [EventCode.personPicked]: inLiveClass(
      [isStudent, isInClass],
      ({ selectPerson, choice_type, pick_type }, { group }) => {
        if (!selectPerson) return;
        clearFinishedActivities();
        dispatch(ImActions.setIMPickPerson({ ...selectPerson, choice_type, pick_type, group_id: group?.id }));
      },
    ),
    [EventCode.pickClosed]: inLiveClass([isInClass], clearPick),

    [EventCode.rushBegun]: inLiveClass([isStudent, isOnStudentClass], (content) => {
      if (isKnownRush(content.rush_id)) return;
      clearFinishedActivities();
      dispatchAll(noRushTask(), noRushScore(), ImActions.setIMRushAnswers([]), ImActions.setIMRushContent(content));
    }),
    [EventCode.rushClosed]: inLiveClass([isOnStudentClass], () => dispatchAll(...noRush(), noRushScore())),
    [EventCode.rushTaken]: inLiveClass([], ({ rush_answers = [] }) => {
      const { creator } = readState(({ home }) => home.liveClass);
      const known = readState(({ im }) => im.rushAnswers);
      if (isStudent() || isMe({ id: creator })) dispatch(ImActions.setIMRushAnswers(mergeTakers(known, rush_answers)));
    }),
    [EventCode.rushStopped]: inLiveClass([isOnStudentClass], () => {
      const { rushContent } = readState(({ im }) => im);
      if (!isEmpty(rushContent)) dispatch(ImActions.setIMRushContent({ ...rushContent, is_end: true }));
    }),
    [EventCode.rushTaskBegun]: inLiveClass([isStudent, isOnStudentClass], (content) => {
      if (isKnownRush(content.rush_activity_id)) return;
      clearFinishedActivities();
      dispatchAll(...noRush(), noRushScore(), ImActions.setIMRushTaskContent(content));
    }),
    [EventCode.rushTaskClosed]: inLiveClass([isOnStudentClass], () => dispatchAll(noRushTask(), noRushScore())),
    [EventCode.rushTaskStopped]: inLiveClass([isOnStudentClass], () => {
      const { rushTaskContent } = readState(({ im }) => im);
      if (!isEmpty(rushTaskContent)) dispatch(ImActions.setIMRushTaskContent({ ...rushTaskContent, is_end: true }));
    }),
    [EventCode.rushTaskRestarted]: inLiveClass([isStudent, isOnStudentClass], ({ rush_activity_id }) => {
      const { rushTaskContent } = readState(({ im }) => im);
      if (!rush_activity_id || rush_activity_id === rushTaskContent.rush_activity_id) return;
      clearFinishedActivities();
      dispatchAll(...noRush(), noRushScore(), ImActions.setIMRushTaskContent({ is_restart: true, rush_activity_id }));
    }),

    [EventCode.checkInOpened]: inLiveClass([], clearFinishedActivities),
    [EventCode.checkInClosed]: inLiveClass([], () => {
      if (isOnStudentClass()) dispatch(ImActions.setIMRegisterContent({}));
      void checkInClosed();
    }),
    [EventCode.folderSwitched]: inLiveClass([byOthers, isClassOnTop], (_, { operator }) =>
      toast_info(`${operator?.nickname ?? ''}切换了授课目录`),
    ),
    [EventCode.questionShown]: inLiveClass([isClassOnTop], ({ paper_id, sequence, type }) => {
      const { courseware_type, resource_id } = readState(({ im }) => im.playCourseware);
      if (courseware_type === NodeType.questions && isSameId(resource_id, paper_id))
        postToPage('ques_interact', { sequence, type });
    }),
    [EventCode.syncSwitched]: inLiveClass([isClassOnTop], (content, { group }) => {
      dispatch(ImActions.setIMSyncResContent(content));
      if (group?.id) dispatch(HomeActions.getOpenCourse({ group_id: group.id, is_in_course: 1, needJoin: false }));
    }),

    [EventCode.personRated]: inLiveClass([isStudent], personRated),
    [EventCode.ratingChanged]: inLiveClass([isStudent], (content) => {
      if (content.evaluate_type === RatedFor.raisedHand) personRated(content);
      else if (content.pick_type) showPickScore(content);
      else if (isOnStudentClass()) dispatch(ImActions.setIMRushAnswerScoreContent(content));
    }),

    [EventCode.handsOpened]: inLiveClass([], (content) => {
      clearFinishedActivities();
      if (isOnRaisedHands()) dispatch(ImActions.setIMRaiseHand({ ...content, is_start: false }));
    }),
    [EventCode.handsClosed]: inLiveClass([isOnRaisedHands], () =>
      dispatchAll(
        ImActions.setIMRaiseHand({ is_start: true }),
        ImActions.setIMRaiseHandSetting({}),
        noScore(),
        ImActions.setIMStudentSelectedHand({}),
      ),
    ),
    [EventCode.handsSettingChanged]: inLiveClass([byOthers, isOnRaisedHands], (content) =>
      dispatch(ImActions.setIMRaiseHandSetting(content)),
    ),
    [EventCode.handChanged]: inLiveClass([], handChanged),
    [EventCode.handPicked]: inLiveClass([], (content) => {
      // The stars of the previous student would cover it.
      if (isMe({ id: content.user_id }) && isShowing('courseStudentRaiseHand'))
        dispatchAll(noScore(), ImActions.setIMStudentSelectedHand(content));
    }),
  });
