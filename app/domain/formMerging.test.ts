/*
 * Checks three-way merging of forms: what the user changed since a base goes into the latest
 * record. Reflections run through `createFormMerge`, which remembers the last submit; the other
 * forms call their merge directly with base, own and latest version, in that order.
 */
import { createFormMerge, mergeFeedback, mergeReflections, mergeReviews } from './formMerging';
import { mergeFilledForm } from './merging';
import type { FeedbackForm } from './supervision';

const text = (content: string, title = '期中') => ({ title, content });

test('a reflection keeps what was written on two devices, and each title that only one has changed', () => {
  // Each merge function keeps state between calls, so every expectation needs a fresh one.
  const mergeInto = () => createFormMerge(text('题难。'), mergeReflections);
  expect(mergeInto()(text('题难。我的。'), text('题难。别处。', '期末'))).toEqual(text('题难。别处。我的。', '期末'));
  expect(mergeInto()(text('题难。', '我的'), text('题难。别处。'))).toEqual(text('题难。别处。', '我的'));
});

// If the latest record equals what was found before the first submit, that submit is taken as lost
// and `我的。` is added again. Otherwise what was sent is the base, and it isn't doubled.
test.each([
  ['has arrived', text('题难。别处。我的。', '新'), '题难。别处。我的。还有。'],
  ['has arrived, and was changed since', text('题难。别处。我的。再来。', '新'), '题难。别处。我的。再来。还有。'],
  ['has not arrived', text('题难。别处。'), '题难。别处。我的。还有。'],
])('a form whose response was lost can be corrected, if it %s', (_, latest, content) => {
  const mergeInto = createFormMerge(text('题难。'), mergeReflections);
  // The result is dropped, but the call still records what was sent. The next form returns to the
  // title `期中`, which must win over the `新` sent here.
  mergeInto(text('题难。我的。', '新'), text('题难。别处。'));
  expect(mergeInto(text('题难。我的。还有。'), latest)).toEqual(text(content));
});

test('feedback from two devices keeps the grades, pictures and words of both', () => {
  const form = (grades: string, pictures: string, supervisorAdvice?: string): FeedbackForm => ({
    details: [...grades].map((result, index) => ({ supervisorTemplateContentId: String(index), result })),
    pictures: [...pictures].map((url) => ({ url, attachmentUrl: url })),
    comprehensiveScore: grades[0],
    supervisorAdvice,
  });
  // For the pictures, `abc` became `acm` here and `bct` there: both removals count, `c` stays,
  // then `t` and `m` follow.
  const merged = mergeFeedback(
    form('111', 'abc', '好。'),
    form('131', 'acm', '好。我的。'),
    form('211', 'bct', '好。'),
  );
  expect(merged).toEqual(form('231', 'ctm', '好。我的。'));
});

test('scores from two devices are merged one by one, with what was said of them', () => {
  const evaluation = (scores: Record<string, number>, advice = '') => ({
    advice,
    detailList: Object.entries(scores).map(([evaluationTemplateContentId, score]) => ({
      evaluationTemplateContentId,
      score,
    })),
  });
  // `b` goes because one side removed it, `c` was changed by both and takes the user's 3, and the
  // new `d` follows the server's `e`.
  expect(
    mergeFilledForm(
      evaluation({ a: 1, b: 1, c: 1 }),
      evaluation({ a: 2, c: 3, d: 4 }, '很好'),
      evaluation({ a: 1, b: 1, c: 5, e: 6 }),
    ),
  ).toEqual(evaluation({ a: 2, c: 3, e: 6, d: 4 }, '很好'));

  const review = (score?: number, scoreDescription?: string) => ({ items: [{ id: 'a', score, scoreDescription }] });
  expect(mergeReviews(review(), review(7), review(9, '清楚'))).toEqual(review(7, '清楚'));
  expect(mergeReviews(review(9), review(9, '再细一点'), review(9, '清楚'))).toEqual(review(9, '清楚\n再细一点'));
});

// A plain object would list such ids in ascending order, as 7, 12, 30.
test('merged scores keep the order of the server, whatever its ids look like', () => {
  const scores = ['30', '7', '12'].map((id) => ({ evaluationTemplateContentId: id, score: 1 }));
  const form = { advice: '', detailList: scores };
  expect(mergeFilledForm(form, { ...form, advice: '很好' }, form).detailList).toEqual(scores);
  const changed = scores.map((entry, index) => ({ ...entry, score: index + 2 }));
  const others = [{ ...scores[0], evaluationTemplateContentId: '30', score: 9 }, ...scores.slice(1)];
  expect(mergeFilledForm(form, { ...form, detailList: changed }, { ...form, detailList: others }).detailList).toEqual(
    changed,
  );
});
