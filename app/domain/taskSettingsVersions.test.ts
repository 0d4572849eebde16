/*
 * Checks how the settings of a task are put together when two people change them at once. Both
 * start from `opened` and lay a few changes over it, as `mine` and `now`. `joinSettings` has to
 * return the merged form and the fields in which the two collide; `clash` has to name a problem
 * only if joining has caused it.
 */
import { newSettings, type SavedSettings } from './taskSettings';
import { clash, joinSettings } from './taskSettingsVersions';

const groups = (subgroupSchemasId: string, ...selectGroups: string[]) => ({ subgroupSchemasId, selectGroups });
const opened = {
  ...newSettings(7, Date.parse('2026-03-01T08:00:00Z')),
  ...groups('a', 'a1'),
  endDate: '2026-03-08T15:59:59.999Z',
};

// Beside `opened`, `mine` may add a2 while `now` swaps a1 for a3: a3 and a2 remain. Groups of two
// schemes are never mixed: if both have changed them, mine win as a whole and both fields are
// reported.
test.each<[string, mine: SavedSettings, now: SavedSettings, form: SavedSettings, both?: string[]]>([
  [
    'a time that only looks the same is no change',
    { endDate: '2026-03-08T15:59:00.000Z' },
    { endDate: '2026-03-09T15:59:59.999Z' },
    { endDate: '2026-03-09T15:59:59.999Z' },
  ],
  [
    'a time that a rule has moved, unseen',
    { markMode: 2, markEndTime: '2026-04-01T15:59:59.999Z' },
    { markEndTime: '2026-03-20T15:59:59.999Z' },
    { markMode: 2, markEndTime: '2026-03-20T15:59:59.999Z' },
  ],
  ['both choose groups of one scheme', groups('a', 'a1', 'a2'), groups('a', 'a3'), groups('a', 'a3', 'a2')],
  ['one goes over to another scheme', groups('b', 'b1'), {}, groups('b', 'b1')],
  ['the other does', {}, groups('b', 'b1'), groups('b', 'b1')],
  [
    'one goes over, the other adds a group',
    groups('b', 'b1'),
    groups('a', 'a1', 'a2'),
    groups('b', 'b1'),
    ['subgroupSchemasId', 'selectGroups'],
  ],
  [
    'one adds a group, the other goes over',
    groups('a', 'a1', 'a2'),
    groups('b', 'b1'),
    groups('a', 'a1', 'a2'),
    ['subgroupSchemasId', 'selectGroups'],
  ],
])('%s', (_, mine, now, form, both = []) => {
  // Whole settings go in and come out, so that a field that no case mentions must keep its value
  // from `opened`.
  const joined = joinSettings({ opened, mine: { ...opened, ...mine }, now: { ...opened, ...now } });
  expect(joined).toEqual({ form: { ...opened, ...form }, both });
});

test.each<[string, SavedSettings, SavedSettings, string | undefined]>([
  ['fit', { startDate: '2026-03-02T08:00:00Z' }, { endDate: '2026-03-20T08:00:00Z' }, undefined],
  [
    'leave no time',
    { startDate: '2026-03-07T08:00:00Z' },
    { endDate: '2026-03-05T08:00:00Z' },
    '截止时间不能小于开始时间!',
  ],
  [
    'tell students the answers that they mark',
    { reviewType: 2 },
    { markMode: 3 },
    '设置学生自评或互评时，无法选择提交后公布答案',
  ],
  ['were wrong before', { endDate: '2026-02-01T08:00:00Z' }, {}, undefined],
])('what two have set may %s', (_, mine, now, problem) => {
  const versions = [
    { ...opened, ...mine },
    { ...opened, ...now },
  ];
  // The two changes of a case touch different fields, so that spreading keeps both. A start on 7
  // March and an end on 5 March are each fine beside `opened`, but not together.
  expect(clash({ ...opened, ...mine, ...now }, ...versions)).toBe(problem);
});
