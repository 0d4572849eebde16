import { ImActions } from '#/actions';
import { isShowing } from '#/session/navigation';
import { dispatch, readState } from '#/session/session';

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
