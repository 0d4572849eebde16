import { ImActions } from '#/actions';
import { momentOf } from '#/domain/classroomRush';
import { isShowing } from '#/session/navigation';
import { put, select, session } from '#/session/session';

/** Two clocks never agree to the second. */
const DOUBT = 2000;
/** Whether something began in the class of which the user has not heard. */
export const isNews = (start?: string) => start !== undefined && momentOf(start) > session.class_went_on + DOUBT;

/** Whether the user has heard that the class went on after something began. */
export const hasGoneOn = (start?: string) => session.class_went_on > momentOf(start) + DOUBT;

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
  session.class_went_on = Date.now();
  putPickAway();
  const { rushContent, rushTaskContent } = select(({ im }) => im);
  if (rushContent.is_end) put(ImActions.setIMRushContent({}));
  if (rushTaskContent.is_end) put(ImActions.setIMRushTaskContent({}));
  if (rushContent.is_end || rushTaskContent.is_end) put(ImActions.setIMRushAnswerScoreContent({}));
}
