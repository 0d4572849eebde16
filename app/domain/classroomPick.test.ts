/*
 * Checks the ways to pick a student or group: by chance, by the drum game and in random order,
 * along with the lists that show them. Candidates are single letters serving as both id and name,
 * so an expected result reads as a string. Where the outcome depends on chance, the random source
 * is replaced by fixed numbers; elsewhere only counts or the set of ids are checked.
 */
import {
  advanceDrum,
  type Candidate,
  classFilters,
  type Drum,
  filterStudents,
  holderAt,
  inRandomOrder,
  membersLine,
  pickRandom,
  randomFaces,
  stopDrum,
  visibleSlots,
} from './classroomPick';

const people = (ids: string) => [...ids].map((id) => ({ id, name: id }));
/** A random source that returns the given numbers. */
const randomNumbers =
  (...draws: number[]) =>
  () =>
    draws.shift() ?? 0;

// The first draw decides who is eligible: 0.2 gives 2, which limits the pick to those waiting,
// while 0.19 gives 1, which opens it to all. A single candidate skips that draw, so its only
// number goes to the pick itself.
test.each([
  ['a candidate who has not been picked in this round', 'AB', ['A'], [0.2, 0.99], 'B', ['A', 'B']],
  ['any candidate in two cases out of ten', 'AB', ['A'], [0.19, 0], 'A', ['A']],
  ['any candidate after the last one, and starts a new round', 'AB', ['A', 'B'], [0.9, 0.5], 'B', ['B']],
  ['the only candidate, without a new round', 'A', ['A', 'B'], [0.9], 'A', ['A', 'B']],
])('picks %s', (_, pool, turns, draws, id, after) => {
  expect(pickRandom(people(pool), turns, randomNumbers(...draws))).toEqual({ drawn: { id, name: id }, turns: after });
});

test('eight candidates flash by before the pick; a single one is shown at once', () => {
  expect(randomFaces(people('ABC'))).toHaveLength(8);
  expect(randomFaces(people('A'))).toHaveLength(1);
});

test.each([
  [0, false, 'A'],
  [0.99, false, 'D'],
  // Restarting the drum while it stops only makes it faster.
  [0.99, true, 'G'],
])('with the random number %s (restarted: %s) the drum stops at %s', (chance, isRunning, id) => {
  let drum: Drum = stopDrum({ step: 7, isRunning: true }, () => chance);
  // A second stop returns the same object, so the extra steps can't be drawn again.
  expect(stopDrum(drum, () => 0.5)).toBe(drum);
  drum = { ...drum, isRunning };
  let beats = 1;
  // With 0.99 there are floor(0.99 * 4) = 3 steps left: 7 + 3 = 10, and 10 % 7 = 3 is D. While
  // running, each beat moves two, so 7 + 6 = 13 ends at G in the same number of beats.
  for (; drum.left !== 0; beats++) drum = advanceDrum(drum);
  expect(holderAt(people('ABCDEFG'), drum.step)?.id).toBe(id);
  expect(beats).toBe(chance ? 4 : 1);
});

// Seven candidates fill five slots. Step 5 starts the next set at F, and after G it wraps round to
// A.
test.each([
  ['ABC', 4, 'ABC', 1],
  ['ABCDEFG', 4, 'ABCDE', 4],
  ['ABCDEFG', 5, 'FGABC', 0],
])('of the candidates %s, step %i shows %s', (pool, step, shown, lit) => {
  const slots = visibleSlots(people(pool), step);
  expect(slots.map(({ holder }) => holder?.id).join('')).toBe(shown);
  expect(slots.findIndex(({ isLit }) => isLit)).toBe(lit);
  expect(slots.filter(({ isShown }) => isShown)).toHaveLength(lit + 1);
});

test('a random order numbers each candidate once, and existing numbers are kept', () => {
  const order = inRandomOrder(people('ABCDEFGHIJ'));
  expect(order.map(({ no }) => no)).toEqual([1, 2, 3, 4, 5, 6, 7, 8, 9, 10]);
  expect(order.map(({ id }) => id).sort()).toEqual([...'ABCDEFGHIJ']);
  // K gets 11, one above the highest earlier number, although J has left and its 10 is free.
  const later = inRandomOrder(people('KABCDEFGHI'), order);
  expect(later.at(-1)).toMatchObject({ id: 'K', no: 11 });
  expect(later.slice(0, -1)).toEqual(order.filter(({ id }) => id !== 'J'));
});

test('students are filtered by class, and by a part of their name', () => {
  const classes = [
    { class_id: 'a', class_name: '一二三四五六七八九十一二' },
    { class_id: 'c', class_name: '一二三四五六七八九十一二三' },
  ];
  // The id `b` has no class and yields no option. Twelve characters still fit; thirteen are cut to
  // ten plus dots.
  expect(classFilters(['a', 'b', 'c'], classes).map(({ title }) => title)).toEqual([
    '全部',
    '一二三四五六七八九十一二',
    '一二三四五六七八九十...',
  ]);
  const students: Candidate[] = [
    { id: '1', name: '林 红', class_id: 'a' },
    { id: '2', name: '林红', class_id: 'c' },
  ];
  const found = (class_id: string, search: string) =>
    filterStudents(students, class_id, search)
      .map(({ id }) => id)
      .join('');
  // A search of blanks finds everyone, but other searches aren't trimmed, so ' 红' matches only the
  // name with a space in it.
  expect([found('', '  '), found('c', ''), found('', '林'), found('', ' 红')]).toEqual(['12', '2', '12', '1']);
});

test('a group without members says 无, but not while they are loading', () => {
  expect([membersLine([]), membersLine(undefined)]).toEqual(['成员：无', '成员：']);
});
