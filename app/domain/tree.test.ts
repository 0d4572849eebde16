import { getAllSubResources, regularFilename, splitTree } from './tree';

test.each([
  ['notes', [], 'notes'],
  ['notes', ['notes', 'notes(1)'], 'notes(2)'],
  ['notes', ['Notes'], 'notes'],
  ['report.final.docx', ['report.final.docx'], 'report.final(1).docx'],
  ['.env', ['.env'], '(1).env'],
  ['memo.', ['memo.'], 'memo(1).'],
])('%s beside %j is called %s', (wanted, taken, name) => {
  expect(
    regularFilename(
      wanted,
      taken.map((sibling) => ({ name: sibling })),
    ),
  ).toBe(name);
});

const node = (id: string, parent_id: string, place: number, type = 2) => ({ id, parent_id, place, type, name: id });

test('arranges a flat list into its top and its deeper folders', () => {
  const nodes = [
    node('late', 'root', 2),
    node('deep', 'inner', 1),
    node('inner', 'outer', 5, 1),
    node('gone', 'outer', 0),
    node('root', '1', 0, 1),
    node('same', 'root', 2),
    node('outer', 'root', 1, 1),
    node('stray root', '1', 0, 1),
  ];
  const tree = splitTree(
    nodes,
    ({ place }) => place,
    ({ id }) => id !== 'gone',
  );
  expect(tree.root?.id).toBe('root');
  expect(tree.top.map(({ id }) => id)).toEqual(['outer', 'late', 'same']);
  expect(tree.folders).toEqual([
    { attribute: 'inner', parent_id: 'outer', name: 'inner', allData: [nodes[1]] },
    { attribute: 'outer', parent_id: '', name: '', allData: [nodes[2]] },
  ]);
  expect(getAllSubResources('outer', tree.folders)).toEqual([nodes[1]]);
});
