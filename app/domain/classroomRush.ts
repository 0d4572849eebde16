import { clockAhead } from '#/platform/clock';
import { readDate } from './dates';
import type { RushTaker, RushTheme } from './records';

/** Its teacher has put it away. */
const ENDED = 2;
/** Nobody can take part any more, but its teacher has still to rate who did. */
const STOPPED = 3;

/** Places that are gone; 0 places mean that there is no limit. */
export const isFull = (takers: unknown[], count = 0) => count > 0 && takers.length >= count;

/** How many have how many places. */
export const countOf = (takers: unknown[], count = 0, unlimited = '不限制') => `${takers.length}/${count || unlimited}`;

/** What a rush that is over says to a student. */
export function rushOutcome(takers: RushTaker[], count: number | undefined, isTaken: boolean) {
  if (isTaken) return '恭喜你，抢答成功';
  return isFull(takers, count) ? '名额已满，抢答活动自动结束' : '时间已到，抢答活动自动结束';
}

/** Of what events told and what the school has answered since: takers only ever join, so the longer list is the newer. */
export const newerTakers = (told: RushTaker[], found?: RushTaker[]) =>
  found && found.length >= told.length ? found : told;

/**
 * The takers that are known once more have been told. Of two lists of one rush the shorter is the older, even if it comes
 * last; one of the rush before may come late, too, and takes no place in the next.
 */
export function withTakers(known: RushTaker[], told: RushTaker[]) {
  const rush_id = told[0]?.rush_id;
  const others = known.filter((taker) => taker.rush_id !== rush_id);
  const isOld = rush_id !== undefined && told.length < known.length - others.length;
  return isOld ? known : [...others, ...told];
}
/** Those of one rush, and those of whom nobody says which it is. */
export const takersIn = (known: RushTaker[], rush_id: string) =>
  known.filter((taker) => (taker.rush_id ?? rush_id) === rush_id);

/** When something began, by this device, that began at `start` by the school; now, where nobody knows that. */
export function momentOf(start?: string) {
  const begun = start ? readDate(start).valueOf() : Number.NaN;
  return Number.isNaN(begun) ? Date.now() : begun + (clockAhead() ?? 0);
}
/** The moment when a rush ends; nothing where it has no limit. */
export const deadlineOf = (seconds = 0, start?: string) => (seconds > 0 ? momentOf(start) + seconds * 1000 : undefined);

/**
 * How long a rush still runs that the school lists as running, as its events say it: 0 seconds where it has no limit,
 * nothing once its time is up. As long as nobody knows whether the device's clock is right, the list is.
 */
export function secondsLeft(seconds = 0, start?: string) {
  const deadline = deadlineOf(seconds, start);
  if (deadline === undefined) return 0;
  const left = Math.ceil((deadline - Date.now()) / 1000);
  if (left > 0) return Math.min(left, seconds);
  return clockAhead() === undefined ? seconds : undefined;
}

type Listed = { status?: number; course_id?: string };
export const isStopped = ({ status }: Listed) => status === STOPPED;
export const isPutAway = ({ status }: Listed) => status === ENDED;

/** The latest rush of a class that its teacher has still to do with; the school lists those of all classes of the course. */
export const unfinished = <Rush extends Listed>(rushes: Rush[], liveClass: string) =>
  rushes.filter((rush) => !isPutAway(rush) && (rush.course_id ?? liveClass) === liveClass).at(-1);

/** What a rating of somebody names. */
export const ratedIn = ({ rush_theme_id, rush_id, evaluation_id }: RushTaker) =>
  rush_theme_id || rush_id || evaluation_id || '';

/** Their stars; takers of a theme have a score instead. */
export const starOf = ({ star, is_evaluate, score }: RushTaker) => star ?? (is_evaluate ? score : undefined);

export const takersOf = ({ rushed_user_ids = [] }: RushTheme) => rushed_user_ids;
export const isThemeFull = (theme: RushTheme) => isFull(takersOf(theme), theme.theme_selected_number);
export const isOwnTheme = (theme: RushTheme, user_id = '') => takersOf(theme).includes(user_id);

/** How a rush for tasks stands for a student who has `own` of them. */
export function rushTaskOutcome(own: number, isOver: boolean, isAllTaken: boolean) {
  if (own > 0) return `恭喜您！抢到${own}个任务`;
  if (isOver) return '时间已到，抢任务活动自动结束';
  return isAllTaken ? '名额已满，抢任务活动自动结束' : '抢任务活动进行中...';
}
