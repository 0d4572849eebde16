import { toastUnreachable } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { retryAfter } from '#/net/connectivity';
import { showRefusal } from '#/net/endpoint';
import { inBackground } from '#/net/request';
import { isExplicitRefusal } from '#/net/response';
import { backoffDelay } from '#/platform/wait';
import { session } from '#/session/session';

/** The latest request to close a card, unless there is a new card by now. */
let latest: object | undefined;

/**
 * Closes the card of who was picked, which all students see, once `lastRating` is over: that may open it. Retries until
 * the server answers, even if the page has closed.
 */
export async function closeCard(place: { group_id: string; course_id: string }, lastRating?: Promise<unknown>) {
  const request = {};
  latest = request;
  await lastRating;
  for (let failures = 1; latest === request && session.isLogin; failures++) {
    const answer = await inBackground(() => HomeApi.closePickStudent(place));
    if (answer?.success) return;
    if (isExplicitRefusal(answer)) return showRefusal(answer);
    if (failures === 1) toastUnreachable();
    await new Promise<void>((resolve) => void retryAfter(backoffDelay(failures), resolve));
  }
}
/** For a new card: it must not be closed by a retry that was meant for the one before. */
export const stopClosingCard = () => {
  latest = undefined;
};
