import { formatDate } from './dates';
import { sortedBy } from './order';
import type { CheckIn, CheckInSettings } from './records';

/** `sign_in_type` */
export const BY_CODE = 1;
export const BY_TAP = 2;
/** `is_allow_code` */
export const TYPED_CODE_FORBIDDEN = 1;
export const TYPED_CODE_ALLOWED = 2;
/** `refresh_second` of a code that never changes */
export const NEVER_REFRESHES = 36000;

export const isRunning = ({ status }: CheckIn) => status === 1;

export type CheckInMethod = 'scan' | 'code' | 'tap';

/** Why students can't check in this way; undefined if they can. */
export function checkInProblem(way: CheckInMethod, checkIn?: CheckInSettings) {
  if (!checkIn) return '未开启签到活动';
  const isByTap = checkIn.sign_in_type === BY_TAP;
  if (way === 'tap') return isByTap ? undefined : '当前签到未设置允许一键签到';
  if (isByTap) return '当前签到只允许一键签到';
  return way === 'scan' || checkIn.is_allow_code === TYPED_CODE_ALLOWED ? undefined : '当前签到未设置允许数字码签到';
}

const dayOf = (time?: string) => formatDate(time, 'YYYY/MM/DD');

/** The days with check-ins, latest first. */
export const checkInDays = (checkIns: CheckIn[]) =>
  [...new Set(checkIns.map(({ created_at }) => dayOf(created_at)))].sort().reverse();

export const checkInsOn = (day: string, checkIns: CheckIn[]) =>
  sortedBy(
    checkIns.filter(({ created_at }) => dayOf(created_at) === day),
    'created_at',
    'asc',
  );
