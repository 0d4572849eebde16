import { needAnswer } from '#/feedback/toast';
import type { Answer } from '#/net/answer';
import { AuthApi } from '#/net/api';
import { endSession, quietly } from '#/net/request';
import { aWhile, wait } from '#/platform/wait';
import { session } from '#/session/session';

/** Until the school answers, the sign-in may have ended. */
async function findOut(tell: () => void) {
  for (let failures = 1; session.tellOwnEnd === tell; failures++) {
    const answer = await quietly(() => AuthApi.logInfo());
    if (!answer) await wait(aWhile(failures));
    else if (session.tellOwnEnd === tell) session.tellOwnEnd = null;
  }
}

/**
 * Sends a new password for the user who is signed in. The school ends the sign-in when it takes one: so `changed` leads to
 * the next sign-in also where no answer came, as soon as this one is refused.
 */
export async function sendNewPassword(send: () => Promise<Answer>, changed: () => void): Promise<Answer> {
  // One that has ended before would look the same.
  if (!(await needAnswer(AuthApi.logInfo()))) return;
  const tell = () => changed();
  session.tellOwnEnd = tell;
  const answer = await send();
  if (answer?.success) endSession();
  else if (answer) session.tellOwnEnd = null;
  else void findOut(tell);
  return session.isLogin ? answer : { success: true, data: undefined };
}
