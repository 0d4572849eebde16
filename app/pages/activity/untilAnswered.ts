import { toastUnreachable } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { retryAfter } from '#/net/connectivity';
import { showRefusal } from '#/net/endpoint';
import { inBackground } from '#/net/request';
import { type ApiResponse, isExplicitRefusal } from '#/net/response';
import { backoffDelay } from '#/platform/wait';
import { session } from '#/session/session';

/** The latest request for each key. */
const latest = new Map<string, object>();

/** Retries a request until the server answers, even if the page has closed, or until there is a newer one for the key. */
async function sendUntilAnswered<Data>(key: string, send: () => Promise<ApiResponse<Data>>) {
  const request = {};
  latest.set(key, request);
  const isCurrent = () => latest.get(key) === request && session.isLogin;
  for (let failures = 1; isCurrent(); failures++) {
    const answer = await inBackground(send);
    if (answer?.success) return answer;
    if (isExplicitRefusal(answer)) {
      showRefusal(answer);
      return answer;
    }
    if (failures === 1) toastUnreachable();
    await new Promise<void>((resolve) => void retryAfter(backoffDelay(failures), resolve));
  }
}

/** Rates a person. */
export const giveStars = <Data>(activity_id: string, person: string, send: () => Promise<ApiResponse<Data>>) =>
  sendUntilAnswered(`${activity_id} ${person}`, send);

const CARD = 'card';
/** Closes the card of who was picked, which all students see. */
export const closeCard = (place: { group_id: string; course_id: string }) =>
  sendUntilAnswered(CARD, () => HomeApi.closePickStudent(place));
/** For a new card: it must not be closed by a retry that was meant for the one before. */
export const stopClosingCard = () => latest.delete(CARD);
