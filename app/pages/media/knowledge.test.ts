/*
 * Checks the order and the repetitions of both lists on five entries.
 */
import { knowledgePoints, tagsOf } from './knowledge';

const placed = (id: string, knowledge_id: string) => ({ id, title: id, kg_vertic_id: `v-${id}`, knowledge_id });
const entries = [
  { id: 'a', title: '极限' },
  placed('b', 'k1'),
  { id: 'c', title: '极限' },
  placed('d', 'k1'),
  { id: 'e', title: '导数' },
];
const ids = (list: { id?: string }[]) => list.map(({ id }) => id).join('');

test('knowledge points are listed once, tags as often as they were given, and entries of a graph first', () => {
  // `b` also covers `d` through the shared `knowledge_id`, and `a` covers `c` through the title.
  expect(ids(knowledgePoints(entries))).toBe('bae');
  expect(ids(tagsOf(entries))).toBe('bdace');
});
