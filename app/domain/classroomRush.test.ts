/*
 * Checks what students read about a rush, how lists of its takers are merged, and how its
 * remaining time is worked out. The texts and merges are plain tables. The time cases freeze the
 * clock with Jest's fake timers and feed `measureClockSkew` invented responses; the offset it
 * measures outlives a single test, so the order of those tests matters.
 */
import { measureClockSkew } from '#/platform/clock';
import { getFancyComments } from './classroomComments';
import { deadlineOf, latestOpenRush, mergeTakers, rushOutcome, rushTaskOutcome, secondsLeft } from './classroomRush';

const takers = [{ user_id: 'a' }, { user_id: 'b' }];
// With two takers, two places or one count as full. Three aren't filled, and 0 means no limit, so
// in both cases only the time can have run out.
test.each([
  [true, 2, '恭喜你，抢答成功'],
  [false, 2, '名额已满，抢答活动自动结束'],
  // More takers than places.
  [false, 1, '名额已满，抢答活动自动结束'],
  [false, 3, '时间已到，抢答活动自动结束'],
  [false, 0, '时间已到，抢答活动自动结束'],
])('result for a student (got a place: %s) of %i places: %s', (isTaken, count, text) => {
  expect(rushOutcome(takers, count, isTaken)).toBe(text);
});

test.each([
  [4, 1, '喜欢你的认真劲儿，继续深入学习吧，相信你会有更大的收获！'],
  [0, 0, '老师知道你能力是可以的，只要端正学习态度……'],
  [4, -1, ''],
  [undefined, 0, '继续努力！'],
  [6, 0, '继续努力！'],
])('comment for %s stars (%i): %s', (star, index, text) => {
  expect(getFancyComments(star, index)).toBe(text);
});

// Tasks that were won come first, then whether all are taken, and only then whether the time is
// up.
test.each([
  [2, true, true, '恭喜您！抢到2个任务'],
  [0, true, true, '名额已满，抢任务活动自动结束'],
  [0, false, true, '名额已满，抢任务活动自动结束'],
  [0, true, false, '时间已到，抢任务活动自动结束'],
  [0, false, false, '抢任务活动进行中...'],
])('result for a student with %i tasks (over: %s, all taken: %s): %s', (own, isOver, isAllTaken, text) => {
  expect(rushTaskOutcome(own, isOver, isAllTaken)).toBe(text);
});

const takersIn = (rush_id: string | undefined, ...ids: string[]) => ids.map((user_id) => ({ user_id, rush_id }));
// A shorter list for the same rush is stale and changes nothing, and an empty one counts as such.
// In the last row the two ids differ, so both entries stay, although they name the same user.
test.each([
  ['come without its id', takersIn('now', 'a'), takersIn(undefined, 'a', 'b'), 'a,b'],
  ['came without its id', takersIn(undefined, 'a', 'b'), takersIn('now', 'a', 'b', 'c'), 'a,b,c'],
  ['are none', takersIn('now', 'a'), [], 'a'],
  ['come late', takersIn('now', 'a', 'b'), takersIn(undefined, 'a'), 'a,b'],
  ['belong to an earlier one', takersIn('now', 'a'), takersIn('before', 'a'), 'a,a'],
])('each taker of a rush counts once if those of an event %s', (_, known, received, merged) => {
  expect(mergeTakers(known, received).map(({ user_id }) => user_id)).toEqual(merged.split(','));
});

test('the deadline of a rush counts from its start, or from now if that is unknown', () => {
  jest.useFakeTimers({ now: new Date('2026-03-02T10:00:00Z') });
  const now = Date.now();
  expect(deadlineOf(60, '2026-03-02T09:59:30Z')).toBe(now + 30_000);
  // A start that can't be read is treated like a missing one, and the full 60 seconds run from
  // now.
  expect([deadlineOf(60), deadlineOf(60, 'soon')]).toEqual([now + 60_000, now + 60_000]);
  expect(deadlineOf(0, '2026-03-02T09:59:30Z')).toBeUndefined();
  jest.useRealTimers();
});

test('the latest rush of a class stays open until the teacher closes it', () => {
  const rushes = [
    { id: 'a', status: 1, course_id: 'now' },
    { id: 'b', course_id: 'now' },
    { id: 'c', status: 2, course_id: 'now' },
    { id: 'd', status: 1, course_id: 'before' },
  ];
  // `d` is later in the list but belongs to another class, and `c` is closed. `b` has no status,
  // which counts as open.
  expect(latestOpenRush(rushes, 'now')?.id).toBe('b');
  expect(latestOpenRush(rushes.slice(2), 'now')).toBeUndefined();
  expect(latestOpenRush([...rushes, { id: 'e', status: 3, course_id: 'now' }], 'now')?.id).toBe('e');
});

describe('seconds left for a student who joins a rush late', () => {
  const now = Date.parse('2026-03-02T10:00:00Z');
  beforeEach(() => jest.useFakeTimers({ now }));
  afterEach(() => jest.useRealTimers());
  const before = (seconds: number) => new Date(now - seconds * 1000).toISOString();
  const measure = (date: number, sent: number) => {
    for (let responses = 0; responses < 5; responses++) measureClockSkew(new Date(date).toUTCString(), sent);
  };

  // Must run before the cases that measure an offset, since nothing here resets it. The start is
  // 300 seconds back, so the 60 seconds would be over if the offset were known.
  test('are the full time while the clock offset is unknown', () => {
    expect(secondsLeft(60, before(300))).toBe(60);
  });

  // A device clock 5 minutes behind sees a start 280 seconds in the future. Shifted back by 300
  // seconds it lies 20 seconds ago, which leaves 40 of 60.
  test.each([
    ['has no limit', 0, 0, before(300), 0],
    ['is over', 0, 60, before(300), undefined],
    ['has just begun', 0, 60, undefined, 60],
    ['runs, by a clock that is 5 minutes ahead', 300, 60, before(320), 39],
    ['runs, by a clock that is 5 minutes behind', -300, 60, before(-280), 40],
    ['is over, by a clock that is 5 minutes behind', -300, 60, before(-200), undefined],
  ])('if it %s', (_, ahead, seconds, start, left) => {
    measure(now - ahead * 1000, now);
    expect(secondsLeft(seconds, start)).toBe(left);
  });

  test('do not depend on how long the response took', () => {
    // The request left 8 seconds ago and the response is dated 4 seconds ago, halfway. Comparing
    // that date with the present alone would give an offset of 4 seconds, and 34 seconds left
    // instead of 30.
    measure(now - 4000, now - 8000);
    expect(secondsLeft(60, before(30))).toBe(30);
  });
});
