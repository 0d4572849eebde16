import { ImActions } from '#/actions';
import { isShowing } from '#/session/navigation';
import { put, select } from '#/session/session';

/** Nobody is picked any more. */
export function putPickAway() {
  put(ImActions.setIMPickPerson({}));
  put(ImActions.setIMRandomNumScoreContent({}));
  // Where hands are raised, the stars are those for a hand.
  if (!isShowing('courseStudentRaiseHand', 'courseRaiseHand')) put(ImActions.setIMTeacherScoreContent({}));
}

/**
 * The class goes on to something else: what is over goes from the students' screens. Its teacher may have left it without
 * putting it away.
 */
export function goOn() {
  putPickAway();
  const { rushContent, rushTaskContent } = select(({ im }) => im);
  if (rushContent.is_end) put(ImActions.setIMRushContent({}));
  if (rushTaskContent.is_end) put(ImActions.setIMRushTaskContent({}));
  if (rushContent.is_end || rushTaskContent.is_end) put(ImActions.setIMRushAnswerScoreContent({}));
}
