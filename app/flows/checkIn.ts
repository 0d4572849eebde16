import { HomeActions } from '#/actions';
import type { Refused } from '#/actions/action';
import type { CheckInWay } from '#/domain/checkIns';
import { toast_fail } from '#/feedback/toast';
import { getFriendlyMsg } from '#/net/errors';
import { dispatchAsync } from '#/session/session';

const EXPIRED = 3003111;
export const NO_CHECK_IN = '检测到二维码不是签到码';

/** What a student reads who could not check in. */
export function whyRefused(way: CheckInWay, { code, message }: Refused) {
  if (code === EXPIRED) return way === 'scan' ? '二维码已过期，请重新签到' : '签到码已过期，请重新签到';
  // The text for the code would say less, but what the school says may be meant for developers.
  const said = getFriendlyMsg(undefined, message);
  return /[一-龥]/.test(said) ? said : getFriendlyMsg(code, message);
}

/** The answer was lost the first time, or the student has forgotten it: nothing is left to do. */
export const isCheckedIn = ({ message }: Refused) => message === "You've already register";

/**
 * Checks the user in with the fields of a code that they have scanned, and tells them how it went. Whoever scans may stop
 * when it gives true.
 */
export async function checkInByScan({ qrtype, register_id }: { qrtype?: string; register_id?: string }) {
  if (qrtype !== 'SIGNIN' || !register_id) {
    toast_fail(NO_CHECK_IN);
    return false;
  }
  const answer = await dispatchAsync(HomeActions.checkIn({ register_id }));
  if (answer && !answer.success) toast_fail(whyRefused('scan', answer));
  return answer?.success ?? false;
}
