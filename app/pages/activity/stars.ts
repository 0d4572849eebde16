import { toastUnreachable } from '#/feedback/toast';
import { enqueue } from '#/flows/queue';
import { retryAfter } from '#/net/connectivity';
import { showRefusal } from '#/net/endpoint';
import { inBackground } from '#/net/request';
import { type ApiResponse, isExplicitRefusal } from '#/net/response';
import { backoffDelay } from '#/platform/wait';
import { session } from '#/session/session';

/** The latest rating for each activity and person. */
const latest = new Map<string, object>();

/**
 * Rates a person: retries until the server answers, even if the page has closed, or until a newer rating replaces this one.
 * One request at a time, since an older one that arrives late would overwrite the newer.
 */
export async function giveStars<Data>(activity_id: string, person: string, send: () => Promise<ApiResponse<Data>>) {
  const key = `stars ${activity_id} ${person}`;
  const request = {};
  latest.set(key, request);
  const isCurrent = () => latest.get(key) === request && session.isLogin;
  for (let failures = 0; isCurrent(); ) {
    const answer = await enqueue(key, async () => (isCurrent() ? inBackground(send) : undefined));
    if (answer?.success) return answer;
    if (isExplicitRefusal(answer)) {
      showRefusal(answer);
      return answer;
    }
    failures++;
    if (failures === 2) toastUnreachable();
    // The first retry is immediate: often only the response was lost.
    if (failures > 1) await new Promise<void>((resolve) => void retryAfter(backoffDelay(failures - 1), resolve));
  }
}
