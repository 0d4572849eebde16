/*
 * Follows an evaluation from its dates and term label to its criteria and scores. Criteria are
 * parsed from nested data, flattened into one list, and then titled, matched with stored scores
 * and totalled from that list.
 */
import {
  assembleTitle,
  Criterion,
  getEvaluationStatus,
  isScored,
  scoresOf,
  termOf,
  totalOf,
  treeToFlat,
  withScores,
} from './evaluation';

const now = new Date(2026, 2, 10, 12).valueOf();
// Both ends belong to the period: at exactly 12:00:00 it is running, whether that is its start or
// its end, and one second outside changes the status.
test.each([
  ['2026-03-10 12:00:01', '2026-04-01 00:00:00', '未开始'],
  ['2026-03-10 12:00:00', '2026-04-01 00:00:00', '进行中'],
  ['2026-03-01 00:00:00', '2026-03-10 12:00:00', '进行中'],
  ['2026-03-01 00:00:00', '2026-03-10 11:59:59', '已结束'],
])('from %s until %s: %s', (starttime, endtime, title) => {
  expect(getEvaluationStatus({ id: 1, starttime, endtime }, now).title).toBe(title);
});

test('a term code is shown as a season if it is a date, or else unchanged', () => {
  // "2025-26-1" is shaped like a date, but 26 is no month, so it must stay as it is.
  const codes = ['2026-03', '2026-09-01 00:00:00', '2025-2026-1', '2025-26-1', undefined];
  const labels = ['2026年春', '2026年秋', '2025-2026-1', '2025-26-1', ''];
  expect(codes.map((termCode) => termOf({ termCode }))).toEqual(labels);
});

/**
 * The number 7 has the text "7" as its father. Ids are compared strictly, so it is not its own
 * ancestor and its title is just "7".
 */
const node = (id: string | number, fatherId: string | number, childList: unknown[] | null = null) => ({
  id,
  fatherId,
  content: `${id}`,
  childList,
});
/** As the server sends it: null marks what is scored, and an empty list does not. */
const tree = () =>
  [node('A', 0, [node('B', 'A'), node('C', 'A', [node('D', 'C')])]), node('E', 0, []), node(7, '7')].flatMap(
    (sent) => Criterion(sent) ?? [],
  );

test('criteria are flattened in order, and titled with their ancestors', () => {
  const all = treeToFlat(tree());
  expect(all.map(({ id }) => id)).toEqual(['A', 'B', 'C', 'D', 'E', 7]);
  expect(all.filter(isScored).map((one) => assembleTitle(all, one, [`${one.id}`]).join('→'))).toEqual([
    'A→B',
    'A→C→D',
    '7',
  ]);
});

// Each title starts as ["x"] and gains two entries, one for each criterion in the cycle, before
// the climb stops.
test('a cycle of criteria does not loop forever', () => {
  const all = [node('A', 'B'), node('B', 'A')].flatMap((sent) => Criterion(sent) ?? []);
  expect(all.map((one) => assembleTitle(all, one, ['x']).length)).toEqual([3, 3]);
});

test('stored scores are matched to criteria; those without one are neither counted nor sent', () => {
  const stored = [
    { evaluationTemplateContentId: 'B', score: 3 },
    { evaluationTemplateContentId: 'B', score: 9 },
    { evaluationTemplateContentId: 'D', score: 0 },
    // Ids are compared strictly.
    { evaluationTemplateContentId: '7', score: 5 },
    { evaluationTemplateContentId: 'gone', score: 5 },
  ];
  // The first score for B wins, so the total is 3 + 0 and the 9 is ignored. D's 0 is a real score
  // and is sent, unlike a criterion that has none.
  const all = withScores(treeToFlat(tree()), { detailList: stored });
  expect(totalOf(all)).toBe(3);
  expect(scoresOf(all)).toEqual([stored[0], stored[2]]);
  expect(scoresOf(withScores(treeToFlat(tree()), { detailList: [] }))).toEqual([]);
});
