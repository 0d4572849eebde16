import { toastUnreachable } from '#/feedback/toast';
import { enqueue } from '#/flows/queue';
import { type Answer, isClearlyRefused } from '#/net/answer';
import { retryAfter } from '#/net/connectivity';
import { inBackground, showRefusal } from '#/net/request';
import { backoffDelay } from '#/platform/wait';
import { session } from '#/session/session';

/** by activity and person, the latest stars */
const latest = new Map<string, object>();

/**
 * Gives somebody stars: sends them until the school answers, even if the page has closed, or until newer ones replace them.
 * One request at a time, since an older one that comes late would win.
 */
export async function giveStars<Data>(activity_id: string, person: string, send: () => Promise<Answer<Data>>) {
  const whose = `stars ${activity_id} ${person}`;
  const mine = {};
  latest.set(whose, mine);
  const isWanted = () => latest.get(whose) === mine && session.isLogin;
  for (let failures = 0; isWanted(); ) {
    const answer = await enqueue(whose, async () => (isWanted() ? inBackground(send) : undefined));
    if (answer?.success) return answer;
    if (isClearlyRefused(answer)) {
      showRefusal(answer.code, answer.message);
      return answer;
    }
    failures++;
    if (failures === 2) toastUnreachable();
    // After one failure it is sent again at once: often only the answer was lost.
    if (failures > 1) await new Promise<void>((resolve) => void retryAfter(backoffDelay(failures - 1), resolve));
  }
}
