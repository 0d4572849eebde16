/*
 * Checks how a new sibling gets a free name, and how a flat list of nodes, each holding its
 * folder's id in `parent_id`, is sorted, searched and turned into paths. Most lookups run on one
 * shared `tree`, whose index is cached per array, so no test may change it. Small separate lists
 * cover a cycle of folders and a list without a root.
 */
import {
  arrangeTree,
  childrenOf,
  getAllSubFolders,
  getAllSubResources,
  getResourcePath,
  NodeType,
  regularFilename,
  rootOf,
  topLevelOf,
  withoutNode,
} from './tree';

// The counter rises from 1 until a name is free, so with "notes" and "notes(1)" taken the result
// is "notes(2)". It goes before the last dot: ".env" has an empty stem and becomes "(1).env". Case
// counts, so "Notes" doesn't block "notes".
test.each([
  ['notes', [], 'notes'],
  ['notes', ['notes', 'notes(1)'], 'notes(2)'],
  ['notes', ['Notes'], 'notes'],
  ['report.final.docx', ['report.final.docx'], 'report.final(1).docx'],
  ['.env', ['.env'], '(1).env'],
  ['memo.', ['memo.'], 'memo(1).'],
])('a new %s next to %j is named %s', (wanted, taken, name) => {
  expect(
    regularFilename(
      wanted,
      taken.map((sibling) => ({ name: sibling })),
    ),
  ).toBe(name);
});

const node = (id: string, parent_id: string, type: number = NodeType.note, place = 0) => ({
  id,
  parent_id,
  type,
  place,
  name: id.toUpperCase(),
});
const { folder, questions } = NodeType;
const ids = (nodes: { id: string }[]) => nodes.map(({ id }) => id).join(' ');

test('a tree is sorted, with a single root', () => {
  // Five nodes go in and four come out: the first root is kept and "stray root" dropped. The root
  // leads despite its place of 9.
  const nodes = [
    node('late', 'root', 2, 2),
    node('root', '1', folder, 9),
    node('same', 'root', 2, 2),
    node('early', 'root', 2, 1),
    node('stray root', '1', folder),
  ];
  const tree = arrangeTree(nodes, ({ place }) => place);
  expect(ids(tree)).toBe('root early late same');
});

const tree = [
  node('root', '1', folder),
  node('a', 'root', folder),
  node('test', 'a', questions),
  node('inner', 'a', folder),
  node('deep', 'inner', folder),
  node('deepest', 'deep'),
  node('last', 'a'),
  node('b', 'root', folder),
  { id: 'lost' },
];

test('children, descendants and folders of a tree', () => {
  expect(rootOf(tree)?.id).toBe('root');
  expect(ids(topLevelOf(tree))).toBe('a b');
  expect(ids(childrenOf(tree, 'a'))).toBe('test inner last');
  expect(ids(getAllSubFolders(tree, 'root'))).toBe('a inner deep b');
  expect(ids(getAllSubResources(tree, 'a'))).toBe('test deepest last');
  expect(ids(withoutNode(tree, 'inner'))).toBe('root a test last b lost');
});

test('a cycle of folders does not loop forever', () => {
  // The walk from "one" starts with "one" as seen, so it stops after "two". The path upwards ends
  // likewise when it meets "one" again.
  const broken = [node('one', 'two', folder), node('two', 'one', folder), node('leaf', 'one', NodeType.note)];
  expect(ids(getAllSubFolders(broken, 'one'))).toBe('two');
  expect(getResourcePath(broken, 'leaf')).toBe('/TWO/ONE/LEAF');
});

test('without a root, or without such a folder, there are no children', () => {
  expect(topLevelOf([{ id: 'lost' }])).toEqual([]);
  // "lost" has no `parent_id` and is indexed under an empty string, so an undefined folder must
  // not be looked up there.
  expect(childrenOf(tree, undefined)).toEqual([]);
  // `toBe` compares identity: the copied array has an index of its own, yet both calls must return
  // the same constant empty list.
  expect(childrenOf(tree, 'b')).toBe(childrenOf([...tree], 'b'));
});

test.each([
  ['root', '/'],
  ['a', '/A'],
  ['deep', '/A/INNER/DEEP'],
  ['gone', '/'],
])('the path of %s is %s', (id, path) => {
  expect(getResourcePath(tree, id)).toBe(path);
});
