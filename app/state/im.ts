import { ImActions } from '#/actions';
import type { Courseware, GivenStars, PickedPerson, RaisedHand, Rush, RushTaker, RushTask } from '#/domain/records';
import { replace, slice } from './slice';

/** The activities of the live class. A record is empty while there is no such activity. */
export type ImState = {
  rushContent: Partial<Rush>;
  rushAnswers: RushTaker[];
  rushTaskContent: Partial<RushTask>;
  /** id of the rush or rush task that came last, also when its panel has been closed since */
  latestRush?: string;
  pickPerson: Partial<PickedPerson>;
  registerContent: Record<string, unknown>;
  playCourseware: Partial<Courseware>;
  /** what the class plays now, while a dialog asks the user whether to open it */
  offeredCourseware: Partial<Courseware>;
  syncResContent: { is_sync_resource?: boolean };
  teacherScoreContent: Partial<GivenStars>;
  randomNumScoreContent: Partial<GivenStars>;
  rushAnswerScoreContent: Partial<GivenStars>;
  selectedRaiseHand: Partial<RaisedHand>;
  /** `is_start` is true while the student's own hand is up */
  raiseHand: { raise_hand_id?: string; is_start?: boolean };
  /** 2: students may raise their hands */
  raiseHandSetting: { is_open?: number };
};
const initial: ImState = {
  rushContent: {},
  rushAnswers: [],
  rushTaskContent: {},
  pickPerson: {},
  registerContent: {},
  playCourseware: {},
  offeredCourseware: {},
  syncResContent: {},
  teacherScoreContent: {},
  randomNumScoreContent: {},
  rushAnswerScoreContent: {},
  selectedRaiseHand: {},
  raiseHand: {},
  raiseHandSetting: {},
};

export const im = slice(initial, (on) => {
  on(ImActions.setIMRushContent, (state, rush) => ({
    ...replace('rushContent')(state, rush),
    latestRush: rush.rush_id ?? state.latestRush,
  }));
  on(ImActions.setIMRushAnswers, replace('rushAnswers'));
  on(ImActions.setIMRushTaskContent, (state, task) => ({
    ...replace('rushTaskContent')(state, task),
    latestRush: task.rush_activity_id ?? state.latestRush,
  }));
  on(ImActions.setIMPickPerson, replace('pickPerson'));
  on(ImActions.setIMRegisterContent, replace('registerContent'));
  on(ImActions.setIMPlayCourseware, replace('playCourseware'));
  on(ImActions.setIMOfferedCourseware, replace('offeredCourseware'));
  on(ImActions.setIMSyncResContent, replace('syncResContent'));
  on(ImActions.setIMTeacherScoreContent, replace('teacherScoreContent'));
  on(ImActions.setIMRandomNumScoreContent, replace('randomNumScoreContent'));
  on(ImActions.setIMRushAnswerScoreContent, replace('rushAnswerScoreContent'));
  on(ImActions.setIMStudentSelectedHand, replace('selectedRaiseHand'));
  on(ImActions.setIMRaiseHand, replace('raiseHand'));
  on(ImActions.setIMRaiseHandSetting, replace('raiseHandSetting'));
  on(ImActions.initIMState, () => initial);
});
