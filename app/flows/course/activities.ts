import { ImActions } from '#/actions';
import { isShowing } from '#/session/navigation';
import { dispatch, readState } from '#/session/session';

/** Nobody is picked any more. */
export function clearPick() {
  dispatch(ImActions.setIMPickPerson({}));
  dispatch(ImActions.setIMRandomNumScoreContent({}));
  // Where hands are raised, the stars are those for a hand.
  if (!isShowing('courseStudentRaiseHand', 'courseRaiseHand')) dispatch(ImActions.setIMTeacherScoreContent({}));
}

/**
 * The class goes on to something else: what is over goes from the students' screens. Its teacher may have left it without
 * putting it away.
 */
export function clearFinishedActivities() {
  clearPick();
  const { rushContent, rushTaskContent } = readState(({ im }) => im);
  if (rushContent.is_end) dispatch(ImActions.setIMRushContent({}));
  if (rushTaskContent.is_end) dispatch(ImActions.setIMRushTaskContent({}));
  if (rushContent.is_end || rushTaskContent.is_end) dispatch(ImActions.setIMRushAnswerScoreContent({}));
}
