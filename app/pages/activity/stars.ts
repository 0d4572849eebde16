import { toastUnreachable } from '#/feedback/toast';
import { retryAfter } from '#/net/connectivity';
import { showRefusal } from '#/net/endpoint';
import { inBackground } from '#/net/request';
import { type ApiResponse, isExplicitRefusal } from '#/net/response';
import { backoffDelay } from '#/platform/wait';
import { session } from '#/session/session';

/** The latest rating for each activity and person. */
const latest = new Map<string, object>();

/** Rates a person: retries until the server answers, even if the page has closed, or until there is a newer rating. */
export async function giveStars<Data>(activity_id: string, person: string, send: () => Promise<ApiResponse<Data>>) {
  const key = `${activity_id} ${person}`;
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
