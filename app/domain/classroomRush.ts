import { clockSkew } from '#/platform/clock';
import { readDate } from './dates';
import type { RushTaker, RushTheme } from './records';

/** The teacher has closed it. */
const CLOSED = 2;
/** Nobody can take part any more, but the teacher still has to rate the takers. */
const STOPPED = 3;

/** Whether all places are taken; a `count` of 0 means that there is no limit. */
export const isFull = (takers: unknown[], count = 0) => count > 0 && takers.length >= count;

/** Taken and available places, such as "3/10". */
export const placesText = (takers: unknown[], count = 0, unlimited = '不限制') =>
  `${takers.length}/${count || unlimited}`;

/** What a student reads once a rush is over. */
export function rushOutcome(takers: RushTaker[], count: number | undefined, isTaken: boolean) {
  if (isTaken) return '恭喜你，抢答成功';
  return isFull(takers, count) ? '名额已满，抢答活动自动结束' : '时间已到，抢答活动自动结束';
}

/**
 * Chooses between the takers known from events and those of a response. Takers are only ever added, so the longer list
 * is the newer one.
 */
export const newerTakers = (known: RushTaker[], listed?: RushTaker[]) =>
  listed && listed.length >= known.length ? listed : known;

/**
 * Merges the takers from an event into the known ones. Events may arrive out of order: of two lists for the same rush
 * the shorter one is stale. Takers of an earlier rush never replace those of another. Those without a `rush_id` belong
 * to any rush.
 */
export function mergeTakers(known: RushTaker[], received: RushTaker[]) {
  const rush_id = received[0]?.rush_id;
  const others = known.filter((taker) => rush_id && taker.rush_id && taker.rush_id !== rush_id);
  const isOld = received.length < known.length - others.length;
  return isOld ? known : [...others, ...received];
}
/** The takers of one rush, including those without a `rush_id`. */
export const takersOfRush = (known: RushTaker[], rush_id: string) =>
  known.filter((taker) => (taker.rush_id ?? rush_id) === rush_id);

/** Converts a server time to this device's clock; the present time if it is missing or invalid. */
export function toDeviceTime(start?: string) {
  const begun = start ? readDate(start).valueOf() : Number.NaN;
  return Number.isNaN(begun) ? Date.now() : begun + (clockSkew() ?? 0);
}
/** When a rush ends, by this device's clock; undefined without a time limit. */
export const deadlineOf = (seconds = 0, start?: string) =>
  seconds > 0 ? toDeviceTime(start) + seconds * 1000 : undefined;

/**
 * Seconds left for a rush that the server lists as running: 0 without a time limit, as in events, and undefined once it
 * is over. Until the offset between the clocks is known, the server's list is trusted.
 */
export function secondsLeft(seconds = 0, start?: string) {
  const deadline = deadlineOf(seconds, start);
  if (deadline === undefined) return 0;
  const left = Math.ceil((deadline - Date.now()) / 1000);
  if (left > 0) return Math.min(left, seconds);
  return clockSkew() === undefined ? seconds : undefined;
}

type Listed = { status?: number; course_id?: string };
export const isStopped = ({ status }: Listed) => status === STOPPED;
export const isClosed = ({ status }: Listed) => status === CLOSED;

/**
 * The latest rush of a live class that the teacher hasn't closed. The server lists those of all classes of the course.
 */
export const latestOpenRush = <Rush extends Listed>(rushes: Rush[], liveClass: string) =>
  rushes.filter((rush) => !isClosed(rush) && (rush.course_id ?? liveClass) === liveClass).at(-1);

/** The id under which a taker is rated. */
export const ratingIdOf = ({ rush_theme_id, rush_id, evaluation_id }: RushTaker) =>
  rush_theme_id || rush_id || evaluation_id || '';

/** The stars of a taker; takers of a theme have them in `score`. */
export const starOf = ({ star, is_evaluate, score }: RushTaker) => star ?? (is_evaluate ? score : undefined);

export const takersOf = ({ rushed_user_ids = [] }: RushTheme) => rushed_user_ids;
export const isThemeFull = (theme: RushTheme) => isFull(takersOf(theme), theme.theme_selected_number);
export const isOwnTheme = (theme: RushTheme, user_id = '') => takersOf(theme).includes(user_id);

/** What a student who has won `own` tasks reads about a rush for tasks. */
export function rushTaskOutcome(own: number, isOver: boolean, isAllTaken: boolean) {
  if (own > 0) return `恭喜您！抢到${own}个任务`;
  if (isAllTaken) return '名额已满，抢任务活动自动结束';
  return isOver ? '时间已到，抢任务活动自动结束' : '抢任务活动进行中...';
}
