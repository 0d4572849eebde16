import { assistantsByKind, inOrder, withSwitched } from './courseSettings';
import type { AiMenu } from './records';

const entry = (id: string, sort_position: number) => ({ id, sort_position, title: '', content: '' });

test('an outline has one head, the last one', () => {
  const entries = [entry('a', 0), entry('z', 2), entry('b', 0), entry('y', 1), entry('c', 0)];
  expect(inOrder(entries).map(({ id }) => id)).toEqual(['c', 'y', 'z']);
});

const menu = (menuCode: string, stuStatus = 0): AiMenu => ({
  menuId: `id-${menuCode}`,
  menuCode,
  menuName: 'x',
  stuStatus,
  siteId: '1',
});

test('assistants come in two groups, in the order of their codes, and only those that there are', () => {
  const held = assistantsByKind([menu('GN010'), menu('GN002'), menu('GN003'), menu('GN099')]);
  expect(Object.values(held).map((group: AiMenu[]) => group.map(({ menuCode }) => menuCode))).toEqual([
    ['GN002'],
    ['GN003', 'GN010'],
  ]);
  expect(held.intelligent_helper?.[0]?.menuName).toBe('教学设计自动生成');
  expect(assistantsByKind([menu('GN099')])).toEqual({});
});

test('switching some assistants leaves the others alone', () => {
  const held = assistantsByKind([menu('GN001', 1), menu('GN003'), menu('GN004')]);
  const switched = withSwitched(held, [{ menuId: 'id-GN003', stuStatus: 1 }]);
  expect([switched.robot_helper, switched.intelligent_helper].flat().map((one) => one?.stuStatus)).toEqual([1, 1, 0]);
});
