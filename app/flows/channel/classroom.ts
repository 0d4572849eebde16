import { HomeActions, ImActions } from '#/actions';
import { isRunning } from '#/domain/checkIns';
import { INSIDE, OUTSIDE, playingCourseware, withPlaying } from '#/domain/classroom';
import { PickChoice, RANDOM_ORDER, RatedFor } from '#/domain/classroomPick';
import { mergeTakers } from '#/domain/classroomRush';
import { RUNNING } from '#/domain/courses';
import { isEmpty } from '#/domain/json';
import { Courseware, EventCode, type EventContent, type PickedPerson, type RaisedHand } from '#/domain/records';
import { STUDENT } from '#/domain/roles';
import { NodeType } from '#/domain/tree';
import { NO, YES } from '#/domain/yesNo';
import { showClassEnded } from '#/feedback/classroom';
import { toast_info } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { inBackground } from '#/net/request';
import { closeClass, closeFrom, getRootState, isInClass, isShowing, judgeInClassRoom } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { dispatch, readState } from '#/session/session';
import { postToPage } from '#/session/webPage';
import { clearFinishedActivities, clearPick } from '../course/activities';
import { isPlaying, markClassEnded, showCourseware } from '../course/classroom';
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

const isFor = (
  { id, nickname, choice_type }: Partial<PickedPerson>,
  { be_evaluator_user_id: student = id, assign_to_name: group = nickname }: EventContent,
) => Boolean(id) && (choice_type === PickChoice.student ? student === id : group === nickname);

/** Shows the stars on the card of who was picked. They may arrive when the card has closed or the next one shows. */
function showPickScore(content: EventContent) {
  const { pickPerson, teacherScoreContent, randomNumScoreContent } = readState(({ im }) => im);
  const { pick_type, star } = content;
  const isCalledUp = pick_type === RANDOM_ORDER;
  const shown = isCalledUp ? randomNumScoreContent : teacherScoreContent;
  // Whoever is picked gets 0 stars before any rating. Later, a teacher may take the stars back.
  const isRated = star || (shown.star !== undefined && shown.be_evaluator_user_id === content.be_evaluator_user_id);
  const rating = { ...content, star: isRated ? star : undefined };
  if (isCalledUp) {
    // Only ratings tell who is called up, so each of them opens the card.
    if (!isInClass()) return;
    clearFinishedActivities();
    dispatch(ImActions.setIMRandomNumScoreContent(rating));
  } else if (isOnStudentClass() && isFor(pickPerson, content)) dispatch(ImActions.setIMTeacherScoreContent(rating));
}

/** Shows the stars of somebody who took part in a rush. Those that come while the next one is running don't show. */
function showRushScore(content: EventContent) {
  const { rushContent, rushTaskContent } = readState(({ im }) => im);
  const isRunning = [rushContent, rushTaskContent].some((rush) => !isEmpty(rush) && !rush.is_end);
  if (isOnStudentClass() && !isRunning) dispatch(ImActions.setIMRushAnswerScoreContent(content));
}

/**
 * The teacher has played something on another device. The device itself gets the event, too, perhaps late: so the server
 * is asked what is playing now.
 */
function playedByUser({ node_id }: EventContent) {
  const { liveClass } = readState(({ home }) => home);
  const { group_id = '' } = liveClass;
  if (!isPlaying() && playingCourseware(liveClass)?.node_id !== node_id)
    inBackground(() => dispatch(HomeActions.returnToClass({ group_id })));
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
  else if (evaluate_type === RatedFor.rushAnswer || evaluate_type === RatedFor.rushTask) showRushScore(content);
}

/** Whether a screen is about a running check-in, and not one of those before. */
const isOfRunningCheckIn = ({ name, params }: { name: string; params?: object }) =>
  name === 'courseSignRepair' ||
  (name === 'courseSignDetail' && isRunning((params as Routes['courseSignDetail']).item));

/** Closes the screens of a check-in that has ended. The event may come late, when the next one is already running. */
async function checkInClosed() {
  const screen = getRootState().routes?.find(isOfRunningCheckIn);
  // Without a live class, a dialog says that the class has ended, and has to stay open.
  const isInOpenClass = () => readState(({ home }) => Boolean(home.liveClass.id));
  if (!screen || !isInOpenClass()) return;
  const { id, group_id, course_id } = (screen.params as Routes['courseSignDetail']).item;
  const listed = await HomeApi.courseRegisterList({ group_id, course_id });
  const isStillRunning = listed?.success && listed.data.some((checkIn) => checkIn.id === id && isRunning(checkIn));
  if (isStillRunning || !isInOpenClass()) return;
  // The teacher may have left the screen meanwhile, and opened another one.
  if (closeWithDialog(() => closeFrom(({ key }) => key === screen.key))) toast_info('签到已关闭');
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
  changeCourse(group?.id, (course) => ({ ...course, course_status: RUNNING }));
  // The answer says who may enter the class. Users who are still on the screen of the previous one load it when they
  // leave.
  if (group?.id && isCurrentCourse(group.id) && !isInClass() && !isMe(operator))
    dispatch(HomeActions.getOpenCourse({ group_id: group.id, is_in_course: OUTSIDE }));
}

/** Events of live classes. */
export const classroomEvents = () =>
  eventFlow({
    [EventCode.classBegun]: classBegun,
    [EventCode.classEnded]: classEnded,
    [EventCode.coursewarePlayed]: inLiveClass([isInClass], (content, event) => {
      if (isMe(event.operator)) return playedByUser(content);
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
      if (group?.id) dispatch(HomeActions.getOpenCourse({ group_id: group.id, is_in_course: INSIDE, needJoin: false }));
    }),

    [EventCode.personRated]: inLiveClass([isStudent], personRated),
    [EventCode.ratingChanged]: inLiveClass([isStudent], (content) => {
      if (content.evaluate_type === RatedFor.raisedHand) personRated(content);
      else if (content.pick_type) showPickScore(content);
      else showRushScore(content);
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
