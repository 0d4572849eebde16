/*
 * Checks that rankBy puts the highest value first and skips places after a tie: 1, 2, 2, 4.
 */
import { rankBy } from './ranking';

test('equal students share a rank', () => {
  const students = [3, 9, 3, 1].map((register_count, index) => ({
    user_id: `${index}`,
    learn_length: index,
    register_count,
    task_count: 0,
  }));
  expect(rankBy(students, 'register_count').map(({ id, place }) => [id, place])).toEqual([
    ['1', 1],
    ['0', 2],
    ['2', 2],
    ['3', 4],
  ]);
});
