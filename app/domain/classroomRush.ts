import type { RushTaker } from './records';

/** Places that are gone; 0 places mean that there is no limit. */
export const isFull = (takers: unknown[], count = 0) => count > 0 && takers.length >= count;

/** What a rush that is over says to a student. */
export function rushOutcome(takers: RushTaker[], count: number | undefined, user_id?: string) {
  if (takers.some((taker) => taker.user_id === user_id)) return '恭喜你，抢答成功';
  return isFull(takers, count) ? '名额已满，抢答活动自动结束' : '时间已到，抢答活动自动结束';
}
