import { HomeActions } from '#/actions';
import type { RefusedResponse } from '#/actions/action';
import type { CheckInMethod } from '#/domain/checkIns';
import { toast_fail } from '#/feedback/toast';
import { getFriendlyMsg } from '#/net/errors';
import { dispatchAsync } from '#/session/session';

const EXPIRED = 3003111;
export const NOT_A_CHECK_IN_CODE = '检测到二维码不是签到码';

/** The message for a student whose check-in was refused. */
export function checkInRefusalText(way: CheckInMethod, { code, message }: RefusedResponse) {
  if (code === EXPIRED) return way === 'scan' ? '二维码已过期，请重新签到' : '签到码已过期，请重新签到';
  // The server's message says more than our text for the code. If it isn't Chinese, it is meant for developers.
  const serverMessage = message && getFriendlyMsg(undefined, message);
  return /[一-龥]/.test(serverMessage) ? serverMessage : getFriendlyMsg(code, message);
}

/** An earlier check-in has already reached the server, so this refusal counts as a success. */
export const isCheckedIn = ({ message }: RefusedResponse) => message === "You've already register";

/** Checks the user in with the fields of a scanned code, and shows a toast. Returns true if the scanner can stop. */
export async function checkInByScan({ qrtype, register_id }: { qrtype?: string; register_id?: string }) {
  if (qrtype !== 'SIGNIN' || !register_id) {
    toast_fail(NOT_A_CHECK_IN_CODE);
    return false;
  }
  const answer = await dispatchAsync(HomeActions.checkIn({ register_id }));
  if (answer && !answer.success) toast_fail(checkInRefusalText('scan', answer));
  return answer?.success ?? false;
}
