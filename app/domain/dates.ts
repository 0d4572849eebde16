import dayjs, { type Dayjs } from 'dayjs';

export type DateLike = string | number | Date | Dayjs;

/** Reads every time that the server sends: one without a zone is local time. */
export const readDate = (date: DateLike) => dayjs(date);

/** The present time as a text; by default as the server writes times. */
export const nowAs = (format = 'YYYY-MM-DD HH:mm:ss') => readDate(Date.now()).format(format);

/** A time of a record as a text; empty where there is none. */
export function showDate(date?: DateLike | null, format = 'YYYY-MM-DD HH:mm') {
  const read = date ? readDate(date) : undefined;
  return read?.isValid() ? read.format(format) : '';
}

const SEASONS = ['冬', '冬', '春', '春', '春', '夏', '夏', '夏', '秋', '秋', '秋', '冬'];
export function getDateYearWithMonth(date: DateLike) {
  const day = readDate(date);
  return `${day.year()}年${SEASONS[day.month()]}`;
}

const WEEK_DAYS = ['周天', '周一', '周二', '周三', '周四', '周五', '周六'];
export const getWeekByDate = (date: DateLike) => WEEK_DAYS[readDate(date).day()] ?? '';

/** A broken or missing length counts as none. */
const whole = (value: number) => (Number.isFinite(value) ? Math.max(0, Math.floor(value)) : 0);
/** With two digits at least. */
export const two = (value: number) => String(value).padStart(2, '0');

/** "MM:SS", however many minutes there are. */
export const transRushTime = (seconds: number) => `${two(Math.floor(whole(seconds) / 60))}:${two(whole(seconds) % 60)}`;

/** "HH:mm:ss"; days are not shown. */
export function transSecondToHms(seconds: number) {
  const minutes = Math.floor(whole(seconds) / 60);
  return `${two(Math.floor(minutes / 60) % 24)}:${two(minutes % 60)}:${two(whole(seconds) % 60)}`;
}

/** "mm:ss.S" */
export function transSecondToMillMs(milliseconds: number) {
  const seconds = Math.floor(whole(milliseconds) / 1000);
  return `${two(Math.floor(seconds / 60) % 60)}:${two(seconds % 60)}.${Math.floor((whole(milliseconds) % 1000) / 100)}`;
}

/** A length of time in words: "2小时5分钟". */
export function transTimeHm(value: number, unit: 'seconds' | 'minutes' = 'seconds') {
  const minutes = whole(unit === 'seconds' ? value / 60 : value);
  const hours = Math.floor(minutes / 60);
  return `${hours > 0 ? `${hours}小时` : ''}${minutes % 60}分钟`;
}

const WEEK = 7 * 24 * 60 * 60 * 1000;

/** Whether a week has gone by since; a time that can't be read is long ago. */
export const justNowTimePassWeek = (date: DateLike) => !(Date.now() - readDate(date).valueOf() < WEEK);

const DAY = 24 * 60;

/** Deadlines of a day and more end with their day. */
export function timeRangeByTargetTime(minutes: number, date: DateLike) {
  const end = readDate(date).add(minutes, 'minute');
  return minutes >= DAY ? end.endOf('day') : end;
}

export const timeBeforeByMinute = (minutes: number, date: DateLike) =>
  readDate(date).subtract(minutes, 'minute').startOf('day');
