import { showDate } from './dates';
import { sortedBy } from './order';
import type { CheckIn, CheckInSettings } from './records';

/** `sign_in_type` */
export const BY_CODE = 1;
export const BY_TAP = 2;
/** `is_allow_code` */
export const BARRED = 1;
export const ALLOWED = 2;
/** `refresh_second` of a code that never changes */
export const FOR_GOOD = 36000;

export const isRunning = ({ status }: CheckIn) => status === 1;

export type CheckInWay = 'scan' | 'code' | 'tap';

/** Why students can't check in this way; undefined if they can. */
export function whyBarred(way: CheckInWay, checkIn?: CheckInSettings) {
  if (!checkIn) return '未开启签到活动';
  const isByTap = checkIn.sign_in_type === BY_TAP;
  if (way === 'tap') return isByTap ? undefined : '当前签到未设置允许一键签到';
  if (isByTap) return '当前签到只允许一键签到';
  return way === 'scan' || checkIn.is_allow_code === ALLOWED ? undefined : '当前签到未设置允许数字码签到';
}

const dayOf = (time?: string) => showDate(time, 'YYYY/MM/DD');

/** The days with check-ins, latest first. */
export const daysOf = (checkIns: CheckIn[]) =>
  [...new Set(checkIns.map(({ created_at }) => dayOf(created_at)))].sort().reverse();

export const checkInsOn = (day: string, checkIns: CheckIn[]) =>
  sortedBy(
    checkIns.filter(({ created_at }) => dayOf(created_at) === day),
    'created_at',
    'asc',
  );
