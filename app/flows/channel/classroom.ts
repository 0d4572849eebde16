import { HomeActions, ImActions } from '#/actions';
import { isRunning } from '#/domain/checkIns';
import { withPlaying } from '#/domain/classroom';
import { withTakers } from '#/domain/classroomRush';
import { isEmpty } from '#/domain/json';
import { Courseware, EventCode, type EventContent, type RaisedHand } from '#/domain/records';
import { STUDENT } from '#/domain/roles';
import { NodeType } from '#/domain/tree';
import { tellClassEnded } from '#/feedback/classroom';
import { toast_info } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { inBackground } from '#/net/request';
import { closeClass, closeFrom, getRouter, isInClass, isShowing, judgeInClassRoom } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { dispatch, readState } from '#/session/session';
import { tellPage } from '#/session/webPage';
import { clearFinishedActivities, clearPick } from '../course/activities';
import { noteEnd, showPlayed } from '../course/classroom';
import { changeCourse } from '../course/openedCourse';
import { type EventBody, eventFlow, isMe, isOpen, isSameId, takeAway } from './events';

const HAND_UP = 2;
const HAND_DOWN = 1;
const BY_NUMBER = 4;
const A_STUDENT = 1;
const RAISED_HAND = 4;
const RUSHES = [3, 7];

type Guard = (event: EventBody) => boolean;
const sameClass: Guard = ({ content }) =>
  isSameId(
    content?.course_id,
    readState(({ home }) => home.liveClass.id),
  );
const byOthers: Guard = ({ operator }) => !isMe(operator);
const isStudent = () => readState(({ home }) => home.course.role) === STUDENT;
const inClass = () => judgeInClassRoom();
const atStudentsClass = () => isShowing('courseStudentClass');
const atRaisedHands = () => isShowing('courseStudentRaiseHand', 'courseRaiseHand');

/** An event of the live class that is open. The other guards say who it is for and where; the first that fails ends it. */
const on =
  (guards: Guard[], act: (content: EventContent, event: EventBody) => void) =>
  (event: EventBody): void => {
    if (event.content && sameClass(event) && guards.every((guard) => guard(event))) act(event.content, event);
  };
const putAll = (...actions: { type: string }[]) => {
  for (const action of actions) dispatch(action);
};

/** Told twice, a rush would start anew, even one that is over and closed. */
const isToldAgain = (id: string | undefined) =>
  isSameId(
    id,
    readState(({ im }) => im.latestRush),
  );
const noRush = () => [ImActions.setIMRushContent({}), ImActions.setIMRushAnswers([])];
const noRushScore = () => ImActions.setIMRushAnswerScoreContent({});
const noRushTask = () => ImActions.setIMRushTaskContent({});
const noScore = () => ImActions.setIMTeacherScoreContent({});

/** Shows the stars for somebody who was picked, unless it is another student's turn by now. */
function showPickScore(content: EventContent) {
  if (content.pick_type === BY_NUMBER) {
    if (!isInClass()) return;
    clearFinishedActivities();
    dispatch(ImActions.setIMRandomNumScoreContent(content));
    return;
  }
  if (!atStudentsClass()) return;
  const { id, choice_type } = readState(({ im }) => im.pickPerson);
  const { be_evaluator_user_id: rated = id } = content;
  if (choice_type !== A_STUDENT || rated === id) dispatch(ImActions.setIMTeacherScoreContent(content));
}

function play(content: EventContent, { group }: EventBody) {
  const courseware = Courseware({ ...content, group_id: group?.id });
  if (!courseware) return;
  const { liveClass } = readState(({ home }) => home);
  const now = withPlaying(liveClass, courseware);
  showPlayed(courseware, now);
  dispatch(HomeActions.setLiveClass(now));
}

function handChanged(content: EventContent, { operator }: EventBody) {
  const { hand_status, user_id = '' } = content;
  if (isShowing('courseRaiseHand')) {
    const hand = { ...content, nickname: operator?.nickname ?? '' } as RaisedHand & EventContent;
    if (hand_status === HAND_UP) dispatch(HomeActions.setRaiseHandUsers({ method: 'add', data: hand }));
    if (hand_status === HAND_DOWN) dispatch(HomeActions.setRaiseHandUsers({ method: 'delete', id: user_id }));
  } else if (isShowing('courseStudentRaiseHand') && isMe({ id: user_id }))
    dispatch(ImActions.setIMRaiseHand({ ...content, is_start: hand_status === HAND_UP }));
}

function evaluated(content: EventContent) {
  const { pick_type, evaluate_type = 0 } = content;
  const isForHand = evaluate_type === RAISED_HAND;
  if (isForHand && isShowing('courseStudentRaiseHand')) dispatch(ImActions.setIMTeacherScoreContent(content));
  if (isForHand) return;
  // Whoever is picked has 0 stars at once, before they have said a word: that is nothing to read out.
  if (pick_type) showPickScore({ ...content, star: content.star || undefined });
  else if (atStudentsClass() && RUSHES.includes(evaluate_type))
    dispatch(ImActions.setIMRushAnswerScoreContent(content));
}

/** Closes the screens of a check-in that is over. The event may come late, when the teacher has begun the next one. */
async function checkInClosed() {
  // Once the class has ended, a message says so, which has to stay.
  const isThere = () => isShowing('courseSignDetail', 'courseSignRepair') && readState(({ home }) => home.liveClass.id);
  if (!isThere()) return;
  const { item } = getRouter().params as Routes['courseSignDetail'];
  const { group_id, course_id } = item;
  const listed = await inBackground(() => HomeApi.courseRegisterList({ group_id, course_id }));
  const isNext = listed?.success && listed.data.some((checkIn) => checkIn.id === item.id && isRunning(checkIn));
  if (isNext || !isThere()) return;
  takeAway(() => closeFrom(({ name }) => name === 'courseSignDetail' || name === 'courseSignRepair'));
  toast_info('签到已关闭');
}

function ended(event: EventBody) {
  if (sameClass(event)) {
    dispatch(HomeActions.setLiveClass({}));
    // Whoever ended the class has seen that it is over; their other devices leave it too.
    if (isMe(event.operator)) takeAway(closeClass);
    else if (isInClass()) tellClassEnded();
  }
  noteEnd(event.group?.id, event.content?.course_id);
}

function begun({ group, operator }: EventBody) {
  changeCourse(group?.id, (course) => ({ ...course, course_status: 1 }));
  // Who waits in the course can only enter once it is known for whom the class is. Who still reads that one has ended asks
  // on leaving that.
  if (group?.id && isOpen(group.id) && !isInClass() && !isMe(operator))
    dispatch(HomeActions.getOpenCourse({ group_id: group.id, is_in_course: 2 }));
}

/** Live classes begin and end, and what their teachers do in them. */
export const classroomEvents = () =>
  eventFlow({
    [EventCode.classBegun]: begun,
    [EventCode.classEnded]: ended,
    [EventCode.coursewarePlayed]: on([byOthers, isInClass], (content, event) => {
      clearFinishedActivities();
      if (inClass()) play(content, event);
    }),

    // Who has opened something else from the class sees it on coming back: nobody can ask whom the teacher has picked.
    [EventCode.personPicked]: on([isStudent, isInClass], ({ selectPerson, choice_type, pick_type }, { group }) => {
      if (!selectPerson) return;
      clearFinishedActivities();
      dispatch(ImActions.setIMPickPerson({ ...selectPerson, choice_type, pick_type, group_id: group?.id }));
    }),
    [EventCode.pickClosed]: on([isInClass], clearPick),

    [EventCode.rushBegun]: on([isStudent, atStudentsClass], (content) => {
      if (isToldAgain(content.rush_id)) return;
      clearFinishedActivities();
      putAll(noRushTask(), noRushScore(), ImActions.setIMRushAnswers([]), ImActions.setIMRushContent(content));
    }),
    [EventCode.rushClosed]: on([atStudentsClass], () => putAll(...noRush(), noRushScore())),
    [EventCode.rushTaken]: on([], ({ rush_answers = [] }) => {
      const { creator } = readState(({ home }) => home.liveClass);
      const known = readState(({ im }) => im.rushAnswers);
      if (isStudent() || isMe({ id: creator })) dispatch(ImActions.setIMRushAnswers(withTakers(known, rush_answers)));
    }),
    [EventCode.rushStopped]: on([atStudentsClass], () => {
      const { rushContent } = readState(({ im }) => im);
      if (!isEmpty(rushContent)) dispatch(ImActions.setIMRushContent({ ...rushContent, is_end: true }));
    }),
    [EventCode.rushTaskBegun]: on([isStudent, atStudentsClass], (content) => {
      if (isToldAgain(content.rush_activity_id)) return;
      clearFinishedActivities();
      putAll(...noRush(), noRushScore(), ImActions.setIMRushTaskContent(content));
    }),
    [EventCode.rushTaskClosed]: on([atStudentsClass], () => putAll(noRushTask(), noRushScore())),
    [EventCode.rushTaskStopped]: on([atStudentsClass], () => {
      const { rushTaskContent } = readState(({ im }) => im);
      if (!isEmpty(rushTaskContent)) dispatch(ImActions.setIMRushTaskContent({ ...rushTaskContent, is_end: true }));
    }),
    [EventCode.rushTaskRestarted]: on([isStudent, atStudentsClass], ({ rush_activity_id }) => {
      const { rushTaskContent } = readState(({ im }) => im);
      if (!rush_activity_id || rush_activity_id === rushTaskContent.rush_activity_id) return;
      clearFinishedActivities();
      putAll(...noRush(), noRushScore(), ImActions.setIMRushTaskContent({ is_restart: true, rush_activity_id }));
    }),

    [EventCode.checkInOpened]: on([], clearFinishedActivities),
    [EventCode.checkInClosed]: on([], () => {
      if (atStudentsClass()) dispatch(ImActions.setIMRegisterContent({}));
      void checkInClosed();
    }),
    [EventCode.folderSwitched]: on([byOthers, inClass], (_, { operator }) =>
      toast_info(`${operator?.nickname ?? ''}切换了授课目录`),
    ),
    [EventCode.questionShown]: on([inClass], ({ paper_id, sequence, type }) => {
      const { courseware_type, resource_id } = readState(({ im }) => im.playCourseware);
      if (courseware_type === NodeType.questions && isSameId(resource_id, paper_id))
        tellPage('ques_interact', { sequence, type });
    }),
    [EventCode.syncSwitched]: on([inClass], (content, { group }) => {
      dispatch(ImActions.setIMSyncResContent(content));
      if (group?.id) dispatch(HomeActions.getOpenCourse({ group_id: group.id, is_in_course: 1, needJoin: false }));
    }),

    [EventCode.personRated]: on([isStudent], evaluated),
    [EventCode.ratingChanged]: on([isStudent], (content) => {
      if (content.evaluate_type === RAISED_HAND) evaluated(content);
      else if (content.pick_type) showPickScore(content);
      else if (atStudentsClass()) dispatch(ImActions.setIMRushAnswerScoreContent(content));
    }),

    [EventCode.handsOpened]: on([], (content) => {
      clearFinishedActivities();
      if (atRaisedHands()) dispatch(ImActions.setIMRaiseHand({ ...content, is_start: false }));
    }),
    [EventCode.handsClosed]: on([atRaisedHands], () =>
      putAll(
        ImActions.setIMRaiseHand({ is_start: true }),
        ImActions.setIMRaiseHandSetting({}),
        noScore(),
        ImActions.setIMStudentSelectedHand({}),
      ),
    ),
    [EventCode.handsSettingChanged]: on([byOthers, atRaisedHands], (content) =>
      dispatch(ImActions.setIMRaiseHandSetting(content)),
    ),
    [EventCode.handChanged]: on([], handChanged),
    [EventCode.handPicked]: on([], (content) => {
      // The stars of whoever was picked before would hide it.
      if (isMe({ id: content.user_id }) && isShowing('courseStudentRaiseHand'))
        putAll(noScore(), ImActions.setIMStudentSelectedHand(content));
    }),
  });
