import { HomeActions, ImActions } from '#/actions';
import { mergeRaisedHands } from '#/domain/classroomPeople';
import type { RaisedHand } from '#/domain/records';
import { toast_success } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { isShowing } from '#/session/navigation';
import { dispatch, readState } from '#/session/session';
import { takeLatest, takeLeading } from '../flow';

export function clearPick() {
  dispatch(ImActions.setIMPickPerson({}));
  dispatch(ImActions.setIMRandomNumScoreContent({}));
  // On the screens for raised hands, these stars belong to a hand.
  if (!isShowing('courseStudentRaiseHand', 'courseRaiseHand')) dispatch(ImActions.setIMTeacherScoreContent({}));
}

/** Removes ended activities from the students' screens when the class continues, since teachers may leave them open. */
export function clearFinishedActivities() {
  clearPick();
  const { rushContent, rushTaskContent } = readState(({ im }) => im);
  if (rushContent.is_end) dispatch(ImActions.setIMRushContent({}));
  if (rushTaskContent.is_end) dispatch(ImActions.setIMRushTaskContent({}));
  if (rushContent.is_end || rushTaskContent.is_end) dispatch(ImActions.setIMRushAnswerScoreContent({}));
}

/** The raised hands when their list was last requested: changes since then are newer than the answer. */
let handsAtRequest: RaisedHand[] = [];
const raisedHands = () => readState(({ home }) => home.raiseHandUsers);

/** Rushes, check-ins and raised hands. */
export const activityFlows = () => [
  takeLeading(HomeActions.studentRushAnswer, {
    request: ({ rush_id, group_id, course_id }) =>
      HomeApi.studentRushAnswer({ rush_id, group_id, course_id, rush_type: 1 }),
  }),

  takeLeading(HomeActions.checkIn, {
    request: ({ register_id, code }) => HomeApi.registerSign({ register_id, code, check_type: '1' }),
    onSuccess: () => {
      toast_success('签到成功');
      dispatch(ImActions.setIMRegisterContent({}));
    },
  }),
  takeLeading(HomeActions.checkInByCode, {
    request: ({ code }) => HomeApi.registerSignCode({ code, check_type: 3 }),
    onSuccess: () => dispatch(ImActions.setIMRegisterContent({})),
  }),

  takeLatest(HomeActions.getRaiseHandList, {
    courseScoped: true,
    request: ({ group_id, raise_hand_id }) => {
      handsAtRequest = raisedHands();
      return HomeApi.raiseHandList({ group_id, raise_hand_id });
    },
    onSuccess: (hands) => {
      const data = mergeRaisedHands(hands?.raising_hand_user ?? [], handsAtRequest, raisedHands());
      dispatch(HomeActions.setRaiseHandUsers({ method: 'get', data }));
      dispatch(HomeActions.setSelectedHandUsers({ method: 'get', data: hands?.selected_hand_user ?? [] }));
    },
  }),
];
