/*
 * Checks the folding of resource counts and the path of a feedback: a template is read, openForm
 * merges it with the stored feedback, withGrade fills the gaps and feedbackBody builds the
 * request.
 */
import { readAs } from './read';
import { feedbackBody, foldResources, isComplete, openForm, SupervisorTemplate, withGrade } from './supervision';

const count = (resourceTypeName: string, resourceCount: number) => ({ resourceTypeName, resourceCount });

test.each([
  [
    'slides and whiteboards are added to the category of others',
    [count('幻灯片资源', 5), count('白板资源', 2), count('其他资源', 1), count('视频资源', 3)],
    { total: 11, categories: [count('其他资源', 8), count('视频资源', 3)] },
  ],
  [
    'without that category they only count in the total, and empty categories are left out',
    [count('幻灯片资源', 4), count('视频资源', 3), count('音频资源', 0)],
    { total: 7, categories: [count('视频资源', 3)] },
  ],
])('%s', (_, counts, folded) => {
  expect(foldResources(counts)).toEqual(folded);
  // The second call would give other numbers if folding changed the counts it was handed.
  expect(foldResources(counts)).toEqual(folded);
});

/**
 * A null childList is read as an empty one, which makes the criterion a leaf that can be graded.
 */
const leaf = (id: string) => ({ id, content: id, childList: null });
const template = readAs(
  SupervisorTemplate,
  {
    id: 'system',
    schoolId: '1',
    templateContentList: [
      { id: 'A', childList: [leaf('a1'), leaf('a2')] },
      { id: 'B', childList: [leaf('b1')] },
    ],
  },
  'test',
) as SupervisorTemplate;
const picture = (name: string, sort: number) => ({ id: name, attachmentUrl: `store/${name}`, addTime: 'then', sort });

test('a stored feedback keeps its grades, gets missing criteria, and sends its pictures in order', () => {
  const feedback = {
    id: 'f1',
    supervisorResultDetailList: [
      { supervisorTemplateContentId: 'gone', result: 'g1' },
      { supervisorTemplateContentId: 'a2', result: 'g2' },
    ],
    supervisorResultAttachmentList: [picture('third', 3), picture('first', 1), picture('second', 2)],
  };
  // Stored grades come first, even for the removed criterion; then the ungraded leaves follow in
  // template order, without the headings A and B.
  const form = openForm(template, feedback, (url) => `see?${url}`);
  expect(form.details.map(({ supervisorTemplateContentId }) => supervisorTemplateContentId)).toEqual([
    'gone',
    'a2',
    'a1',
    'b1',
  ]);
  expect(isComplete(form)).toBe(false);
  // a1 and b1 were the empty ones, so these two grades complete the form.
  const graded = withGrade(withGrade(form, 'a1', 'g1'), 'b1', 'g3');
  expect(isComplete(graded)).toBe(true);

  const [first, , third] = graded.pictures;
  // Drops the second picture and adds one without an id; flatMap also removes any undefined that
  // destructuring may yield.
  const pictures = [first, third, { url: 'new', attachmentUrl: 'new', addTime: 'now' }].flatMap((one) => one ?? []);
  const body = feedbackBody({ ...graded, pictures }, { siteId: 's', supervisorUserId: 'u', template, feedback });
  expect(body).toMatchObject({ id: 'f1', supervisorSystemId: 'system', schoolId: '1', siteId: 's' });
  // Positions are numbered afresh from 1, so the third picture moves from sort 3 to 2.
  expect(body.supervisorResultAttachmentList).toEqual([
    { id: 'first', supervisorResultId: '', attachmentUrl: 'store/first', addTime: 'then', sort: 1 },
    { id: 'third', supervisorResultId: '', attachmentUrl: 'store/third', addTime: 'then', sort: 2 },
    { id: '', supervisorResultId: '', attachmentUrl: 'new', addTime: 'now', sort: 3 },
  ]);
  // No overall score was given, and JSON leaves out keys whose value is undefined.
  expect(JSON.parse(JSON.stringify(body))).not.toHaveProperty('comprehensiveScore');
});
