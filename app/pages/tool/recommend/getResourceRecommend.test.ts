/*
 * Checks in the recorded requests that role 4 is left out, while role 8 is sent and arrives as
 * text, being part of the query string.
 */
import { startAs } from '../../../../test/app';
import { school } from '../../../../test/school';
import { getResourceRecommend } from './getResourceRecommend';

test('only users who are no members of the course send their role for recommendations', async () => {
  const math = { group_id: 'math' };
  await startAs('13800000001');
  for (const role of [4, 8]) await getResourceRecommend({ ...math, role });
  const queries = (await school.requests('resource/recommend')).map(({ query }) => query);
  expect(queries).toEqual([math, { ...math, role: '8' }]);
});
