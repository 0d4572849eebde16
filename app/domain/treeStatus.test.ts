/*
 * Checks what the resources in a folder add up to: how much of them students see, and whether all
 * were taught or published. `holding` puts the resources one level down, beside an empty folder,
 * and the tests ask about the outer folder, so nested resources must count and folders must not.
 * The last test covers the cache, which is kept per tree array.
 */
import type { ResourceNode } from './records';
import { NodeType } from './tree';
import { getFolderPublicStatus, getResourceStatus } from './treeStatus';

const { folder, note, questions } = NodeType;
const folderNode = { id: 'outer', type: folder } as ResourceNode;
/** A folder with two others: one has these resources, and one is empty. */
const holding = (...resources: Partial<ResourceNode>[]) =>
  [
    folderNode,
    { id: 'inner', parent_id: 'outer', type: folder },
    { id: 'empty', parent_id: 'outer', type: folder },
    ...resources.map((fields, index) => ({ id: `${index}`, parent_id: 'inner', type: note, ...fields })),
  ] as ResourceNode[];

// Question sets are left out first: one alone gives 0 even with `public: 2`, and beside a public
// note it doesn't lower the 2 to 1.
test.each<[string, Partial<ResourceNode>[], number]>([
  ['nothing', [], 0],
  ['only question sets', [{ type: questions, public: 2 }], 0],
  ['something hidden', [{ public: 2 }, {}], 1],
  ['only what students see, and a question set', [{ public: 2 }, { type: questions }], 2],
])('how much students see of a folder with %s', (_, resources, status) => {
  expect(getFolderPublicStatus(holding(...resources), 'outer')).toBe(status);
});

// Here question sets do count. One taught and one published resource give neither 1 nor true,
// since both need every resource. An empty folder needs its own 2, because `every` holds for an
// empty list.
test.each<[string, Partial<ResourceNode>[], object]>([
  ['nothing', [], { status: 2, isPublished: false }],
  ['a question set that has not been taught', [{ type: questions }], { status: 0, isPublished: false }],
  [
    'one taught resource and one published task',
    [{ finish_teaching: 1 }, { published: 1 }],
    { status: 0, isPublished: false },
  ],
  ['only taught resources', [{ finish_teaching: 1 }], { status: 1, isPublished: false }],
  ['only tasks', [{ published: 1 }, { published: 1 }], { status: 0, isPublished: true }],
])('teaching status of a folder with %s', (_, resources, status) => {
  expect(getResourceStatus(holding(...resources), folderNode)).toEqual(status);
});

test('teaching status of a single resource, which students do not see', () => {
  const taught = { id: 'a', type: note, finish_teaching: 1, published: 1 } as ResourceNode;
  expect(getResourceStatus([taught], taught)).toEqual({ status: 1, isPublished: false });
  // The student key is checked before anything else, so the same taught node now gives 0.
  expect(getResourceStatus([taught], { ...taught, _formatKey: 'student' })).toEqual({ status: 0, isPublished: false });
});

test('the status of a folder is computed once, however many rows use it', () => {
  let looks = 0;
  const counted = (_: unknown, index: number) => ({
    id: `${index}`,
    parent_id: 'outer',
    type: note,
    // A getter, so that each read of `published` is counted.
    get published() {
      looks++;
      return 1;
    },
  });
  const tree = [folderNode, ...Array.from({ length: 100 }, counted)] as ResourceNode[];
  for (let row = 0; row < 100; row++) expect(getResourceStatus(tree, folderNode).isPublished).toBe(true);
  // 100 resources read once make 100 looks; computing the status anew for each of the 100 rows
  // would make 10,000.
  expect(looks).toBe(100);
});
