/*
 * Checks how sizes, storage use, running courses and resource shares are calculated, mostly at the
 * edges where rounding or a comparison decides.
 */
import { countRunning, resourceShares, storageUsage, transFileSizeGByM } from './capacity';

test.each([
  [0, '0M'],
  [0.5, '0.5M'],
  [1023, '1023M'],
  [1024, '1G'],
  [1536, '1G'],
  [3072, '3G'],
])('%s megabytes are shown as %s', (size, shown) => expect(transFileSizeGByM(size)).toBe(shown));

// In the second case 0.005 GB is rounded up to 0.01, and 1 / 1.5 is cut from 0.666… to 0.66.
// Without a capacity the percentage is 0, which avoids a division by zero.
test.each([
  [3.42 * 1024 ** 3, 20480, { used: 3.42, total: 20, usedPercent: 17.1 }],
  [0.005 * 1024 ** 3, 1536, { used: 0.01, total: 1.5, usedPercent: 0.66 }],
  [1024 ** 3, undefined, { used: 1, total: 0, usedPercent: 0 }],
])('%s bytes used of %s megabytes', (bytes, capacity, use) => expect(storageUsage(bytes, capacity)).toEqual(use));

test('a course that ends right now is no longer running', () => {
  const now = new Date('2026-05-01T08:00:00').getTime();
  const from = { start_time: '2026-03-01 00:00:00' };
  // Only the second course counts: the first ends exactly at `now`, and the last has no end.
  const courses = [{ ...from, end_time: '2026-05-01 08:00:00' }, { ...from, end_time: '2026-05-01 08:00:01' }, from];
  expect(countRunning(courses, now)).toBe(1);
});

test('percentages are rounded down, and kinds without resources are left out', () => {
  const kinds = [
    { resource_type: 'PDF', count: 1 },
    { resource_type: 'PPT', count: 0 },
    { resource_type: '笔记', count: 2 },
  ];
  const { total, shares } = resourceShares(kinds);
  // Each share is cut on its own, so they may add up to less than 100, here 99.9.
  expect([total, ...shares.map(({ share }) => share)]).toEqual([3, 33.3, 66.6]);
});
