import { getCheckInStatus } from './classroom';
import { number, type Read, record, text, time, withDefault } from './read';

/** How often a student has checked in. */
export const CheckInCount = record({ user_id: text, register_count: withDefault(number, 0) }, { nickname: text });
export type CheckInCount = Read<typeof CheckInCount>;

const OTHER = 8;
/** A check-in that the user was part of. */
export const CheckInRecord = record(
  { register_id: text, status: withDefault(number, OTHER) },
  {
    class_name: text,
    // Some servers write the milliseconds as a text.
    start_time: (value) => time(number(value) ?? value),
  },
);
export type CheckInRecord = Read<typeof CheckInRecord>;

export const sortByCheckIns = (counts: CheckInCount[]) =>
  [...counts].sort((a, b) => b.register_count - a.register_count);

export function checkInStats(counts: CheckInCount[]) {
  const all = counts.map(({ register_count }) => register_count);
  if (!all.length) return { avg: 0, max: 0, min: 0 };
  return { avg: all.reduce((sum, one) => sum + one, 0) / all.length, max: Math.max(...all), min: Math.min(...all) };
}

/** With at most one decimal place, never rounded up. */
export const toOneDecimal = (value: number) => Math.floor(Number((value * 10).toPrecision(12))) / 10;

/** How often each attendance status occurs, in the order of the codes. */
export function countByStatus(records: CheckInRecord[]) {
  const codes = [...new Set(records.map(({ status }) => status))].sort((a, b) => a - b);
  return codes.map((status) => ({
    status,
    text: getCheckInStatus(status).text,
    count: records.filter((one) => one.status === status).length,
  }));
}

export function checkInSummary(records: CheckInRecord[]) {
  const states = countByStatus(records).map(({ text: name, count }) => `${name} ${count} 次`);
  const all = `你参与的班级共发起 ${records.length} 次签到`;
  return states.length ? `${all}，你${states.join('，')}` : all;
}
