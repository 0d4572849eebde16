import { createFormMerge, mergeFeedback, mergeReflections } from './formMerging';
import type { FeedbackForm } from './supervision';

const text = (content: string, title = '期中') => ({ title, content });

test('a reflection keeps what was written on two devices, and each title that only one has changed', () => {
  const mergeInto = () => createFormMerge(text('题难。'), mergeReflections);
  expect(mergeInto()(text('题难。我的。'), text('题难。别处。', '期末'))).toEqual(text('题难。别处。我的。', '期末'));
  expect(mergeInto()(text('题难。', '我的'), text('题难。别处。'))).toEqual(text('题难。别处。', '我的'));
});

test.each([
  ['has arrived', text('题难。别处。我的。', '新'), '题难。别处。我的。还有。'],
  ['has arrived, and was changed since', text('题难。别处。我的。再来。', '新'), '题难。别处。我的。再来。还有。'],
  ['has not arrived', text('题难。别处。'), '题难。别处。我的。还有。'],
])('a form whose response was lost can be corrected, if it %s', (_, latest, content) => {
  const mergeInto = createFormMerge(text('题难。'), mergeReflections);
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
  const merged = mergeFeedback(
    form('111', 'abc', '好。'),
    form('131', 'acm', '好。我的。'),
    form('211', 'bct', '好。'),
  );
  expect(merged).toEqual(form('231', 'ctm', '好。我的。'));
});
