import dayjs, { type Dayjs } from 'dayjs';

export type DateLike = string | number | Date | Dayjs;

/** Parses any time that the server sends. A time without a zone is local. */
export const readDate = (date: DateLike) => dayjs(date);

/** The present time, by default in the server's format. */
export const formatNow = (format = 'YYYY-MM-DD HH:mm:ss') => readDate(Date.now()).format(format);

/** Formats a time; empty if it is missing or invalid. */
export function formatDate(date?: DateLike | null, format = 'YYYY-MM-DD HH:mm') {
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

/** Invalid and negative durations count as 0. */
const toInt = (value: number) => (Number.isFinite(value) ? Math.max(0, Math.floor(value)) : 0);
export const twoDigits = (value: number) => String(value).padStart(2, '0');

/** "MM:SS", however many minutes there are. */
export const transRushTime = (seconds: number) =>
  `${twoDigits(Math.floor(toInt(seconds) / 60))}:${twoDigits(toInt(seconds) % 60)}`;

/** "HH:mm:ss"; days are not shown. */
export function transSecondToHms(seconds: number) {
  const minutes = Math.floor(toInt(seconds) / 60);
  return `${twoDigits(Math.floor(minutes / 60) % 24)}:${twoDigits(minutes % 60)}:${twoDigits(toInt(seconds) % 60)}`;
}

/** "mm:ss.S" */
export function transSecondToMillMs(milliseconds: number) {
  const seconds = Math.floor(toInt(milliseconds) / 1000);
  return `${twoDigits(Math.floor(seconds / 60) % 60)}:${twoDigits(seconds % 60)}.${Math.floor((toInt(milliseconds) % 1000) / 100)}`;
}

/** A length of time in words: "2小时5分钟". */
export function transTimeHm(value: number, unit: 'seconds' | 'minutes' = 'seconds') {
  const minutes = toInt(unit === 'seconds' ? value / 60 : value);
  const hours = Math.floor(minutes / 60);
  return `${hours > 0 ? `${hours}小时` : ''}${minutes % 60}分钟`;
}

const WEEK_MS = 7 * 24 * 60 * 60 * 1000;

/** Whether a week or more has passed; true for an invalid date. */
export const justNowTimePassWeek = (date: DateLike) => !(Date.now() - readDate(date).valueOf() < WEEK_MS);

const DAY_MINUTES = 24 * 60;

/** A deadline a day or more away is moved to the end of its day. */
export function timeRangeByTargetTime(minutes: number, date: DateLike) {
  const end = readDate(date).add(minutes, 'minute');
  return minutes >= DAY_MINUTES ? end.endOf('day') : end;
}

export const timeBeforeByMinute = (minutes: number, date: DateLike) =>
  readDate(date).subtract(minutes, 'minute').startOf('day');
