/*
 * Checks how course settings prepare their data: the order of an outline, the grouping of
 * assistants and the merging of saved switches.
 */
import { applySwitches, assistantsByKind, sortOutline } from './courseSettings';
import type { AiMenu } from './records';

const entry = (id: string, sort_position: number) => ({ id, sort_position, title: '', content: '' });

test('an outline keeps only the last of several entries at position 0', () => {
  // Three entries share position 0; 'c' comes last in the input, so 'a' and 'b' are dropped before
  // sorting.
  const entries = [entry('a', 0), entry('z', 2), entry('b', 0), entry('y', 1), entry('c', 0)];
  expect(sortOutline(entries).map(({ id }) => id)).toEqual(['c', 'y', 'z']);
});

const menu = (menuCode: string, stuStatus = 0): AiMenu => ({
  menuId: `id-${menuCode}`,
  menuCode,
  menuName: 'x',
  stuStatus,
  siteId: '1',
});

test('assistants are split into two groups, sorted by code, without unknown ones', () => {
  // GN010 is passed before GN003 to show that the order comes from the name lists, not from the
  // input.
  const held = assistantsByKind([menu('GN010'), menu('GN002'), menu('GN003'), menu('GN099')]);
  expect(Object.values(held).map((group: AiMenu[]) => group.map(({ menuCode }) => menuCode))).toEqual([
    ['GN002'],
    ['GN003', 'GN010'],
  ]);
  // The name comes from the settings' own list and replaces the 'x' of the record.
  expect(held.intelligent_helper?.[0]?.menuName).toBe('教学设计自动生成');
  expect(assistantsByKind([menu('GN099')])).toEqual({});
});

test('switching one assistant does not change the others', () => {
  const held = assistantsByKind([menu('GN001', 1), menu('GN003'), menu('GN004')]);
  // Only GN003 is sent, so GN001 keeps its 1 and GN004 its 0.
  const switched = applySwitches(held, [{ menuId: 'id-GN003', stuStatus: 1 }]);
  expect([switched.robot_helper, switched.intelligent_helper].flat().map((one) => one?.stuStatus)).toEqual([1, 1, 0]);
});
