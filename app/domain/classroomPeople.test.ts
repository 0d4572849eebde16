/*
 * Checks how classroom members, groups and raised hands are chosen and combined, and the help
 * texts of the picker. Each function gets small literal lists, and the shuffle gets a scripted
 * random source, so its order is exact.
 */
import {
  getActiveMembers,
  getCourseClassNames,
  getPickerRemind,
  getSubGroups,
  mergeRaisedHands,
  randomNumberForData,
} from './classroomPeople';

const classes = [
  { class_id: 'a', class_name: '一班' },
  { class_id: 'b', class_name: '二班' },
];
test.each([
  [['a', 'gone', 'b'], '一班、二班'],
  [['b', 'gone'], '二班'],
  [undefined, ''],
])('names the classes that take part: %j', (ids, names) => {
  expect(getCourseClassNames(ids, classes as never)).toBe(names);
});

test('candidates come from the given classes, and keep the fields that the page already has', () => {
  const online = [
    { user_id: '1', class_id: 'a', status: 'Online' },
    { user_id: '2', class_id: 'a', status: 'Offline' },
    { user_id: '3', class_id: 'b', status: 'Online' },
  ];
  const known = [{ user_id: '1', star: 4 }];
  expect(getActiveMembers(online, known, ['a'], true)).toEqual(known);
  // Without `onlyOnline` the offline user 2 counts too; user 3 is left out by class.
  expect(getActiveMembers(online, [], ['a'], false).map(({ user_id }) => user_id)).toEqual(['1', '2']);
  // Missing class ids default to an empty list, which matches nobody rather than everybody.
  expect(getActiveMembers(online, known, undefined, false)).toEqual([]);
});

test('a schema without groups differs from one whose groups are not loaded', () => {
  const loaded = [
    { id: 'schema', data: [{ id: 'group' }] },
    { id: 'empty', data: [] },
  ];
  expect(['schema', 'empty', 'other'].map((id) => getSubGroups({ id }, loaded)?.length)).toEqual([1, 0, undefined]);
});

test('shuffling uses each number once, and mutates no record', () => {
  const items = Object.freeze(['a', 'b', 'c'].map((name) => Object.freeze({ name }))) as { name: string }[];
  // The first draw takes place floor(0.99 * 3) = 2 of [1, 2, 3], so `a` gets 3; then 0 and 0 give
  // `b` 1 and `c` 2, and sorting puts `a` last.
  const chances = [0.99, 0, 0];
  const order = randomNumberForData(items, () => chances.shift() ?? 0);
  expect(order.map(({ name, no }) => `${no}${name}`)).toEqual(['1b', '2c', '3a']);
});

// Way 3 has no text for tab 2, so its last one, about groups, is expected.
test.each([
  [1, 0, /^从一班中指定/],
  [3, 2, /^选择分组方案后，将按照游戏规则/],
  [4, 1, /中所有小组随机排序/],
  [4, 2, /^完成自定义排序项/],
])('help for way %i to pick on tab %i', (kind, tab, text) => {
  expect(getPickerRemind(kind, tab, '一班')).toMatch(text);
});

test('hands raised or lowered during a request are merged into its response', () => {
  const hands = (...ids: string[]) => ids.map((user_id) => ({ user_id, student_raise_hand_id: `hand of ${user_id}` }));
  // `b` was up before and is down now, so the stale response must not bring it back; `d` came up
  // meanwhile and is appended.
  const now = mergeRaisedHands(hands('a', 'b', 'c'), hands('a', 'b'), hands('a', 'c', 'd'));
  expect(now).toEqual(hands('a', 'c', 'd'));
});
