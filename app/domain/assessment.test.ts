/*
 * Checks which stages count as reached and how a tree of scored criteria becomes a submission. The
 * second test takes the whole path: raw data is read into a template, flattened, totalled and
 * turned into the body to send.
 */
import { AssessTemplateSystem, stepsOf, submissionOf } from './assessment';
import { totalOf, treeToFlat } from './evaluation';
import { readAs } from './read';

// An unknown or missing stage gives the index -1, and no position is at or below that, so nothing
// is reached.
test.each([
  ['s3', [true, true, true]],
  ['s1', [true, false, false]],
  ['other', [false, false, false]],
  [undefined, [false, false, false]],
])('with %s as the current stage, all up to it are reached', (effectiveStageId, reached) => {
  const stageList = [{ stageId: 's1' }, { stageId: 's2' }, { stageId: 's3' }];
  expect(stepsOf({ stageList, effectiveStageId }).map(({ isReached }) => isReached)).toEqual(reached);
});

test('only leaves with a score are submitted; scores of their parents count in the total only', () => {
  const template = readAs(
    AssessTemplateSystem,
    {
      id: 7,
      templateContentList: [
        {
          id: 1,
          score: 3,
          childList: [
            { id: 2, fatherId: 1, score: 0, scoreDescription: '', childList: null },
            { id: 3, fatherId: 1, score: 8, scoreDescription: '好', childList: null },
            { id: 4, fatherId: 1, score: null, childList: null },
          ],
        },
        { id: 5, score: 2, childList: [] },
      ],
    },
    'test',
  );
  const items = treeToFlat(template?.templateContentList ?? []);
  // 3 + 0 + 8 + 2, as the null of criterion 4 adds nothing.
  expect(totalOf(items)).toBe(13);
  const sent = submissionOf(items, '7', { siteId: 'site', batchId: 'batch' });
  // The empty description of criterion 2 becomes undefined and vanishes in the JSON, while its
  // score of 0 stays.
  expect(JSON.parse(JSON.stringify(sent))).toEqual({
    siteId: 'site',
    batchId: 'batch',
    systemId: '7',
    score: 8,
    userId: '',
    userType: '1',
    detailList: [
      { contentId: 2, contentScore: 0 },
      { contentId: 3, contentScore: 8, description: '好' },
    ],
  });
});
