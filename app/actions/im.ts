import type {
  CourseEvent,
  Courseware,
  GivenStars,
  PickedPerson,
  RaisedHand,
  Rush,
  RushTaker,
  RushTask,
} from '#/domain/records';
import { action } from './action';

/** The event channel, and the state of a live class that its events change. */
export const ImActions = {
  startListener: action('IM_START_LISTENER'),
  stopListener: action('IM_STOP_LISTENER'),
  textMessageReceive: action<CourseEvent>('IM_TEXT_MESSAGE_RECEIVE'),
  setIMRushContent: action<Partial<Rush>>('SET_IM_RUSH_CONTENT'),
  setIMRushAnswers: action<RushTaker[]>('SET_IM_RUSH_ANSWERS'),
  setIMRushTaskContent: action<Partial<RushTask>>('SET_IM_RUSH_TASK_CONTENT'),
  setIMPickPerson: action<Partial<PickedPerson>>('SET_IM_PICK_PERSON'),
  setIMRegisterContent: action<Record<string, unknown>>('SET_IM_REGISTER_CONTENT'),
  setIMPlayCourseware: action<Partial<Courseware>>('SET_IM_PLAY_COURSEWARE'),
  setIMOfferedCourseware: action<Partial<Courseware>>('SET_IM_OFFERED_COURSEWARE'),
  setIMSyncResContent: action<{ is_sync_resource?: boolean }>('SET_IM_SYNC_RES_CONTENT'),
  setIMTeacherScoreContent: action<Partial<GivenStars>>('SET_IM_TEACHER_SCORE_CONTENT'),
  setIMRandomNumScoreContent: action<Partial<GivenStars>>('SET_IM_RANDOM_NUMBER_SCORE_CONTENT'),
  setIMRushAnswerScoreContent: action<Partial<GivenStars>>('SET_IM_RUSH_ANSWER_SCORE_CONTENT'),
  setIMRaiseHand: action<{ raise_hand_id?: string; is_start?: boolean }>('SET_IM_RAISE_HAND'),
  setIMRaiseHandSetting: action<{ is_open?: number }>('SET_IM_RAISE_HAND_SETTING'),
  setIMStudentSelectedHand: action<Partial<RaisedHand>>('SET_IM_STUDENT_SELECTED_HAND'),
  initIMState: action('IM_INIT_STATE'),
};
