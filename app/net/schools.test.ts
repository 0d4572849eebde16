/*
 * Checks that both lookups on the configuration host give `undefined` when the response is
 * readable but useless, or not JSON at all.
 */
import { startFlows } from '../../test/app';
import { school } from '../../test/school';
import { getCurrentSchoolApi, getSchoolList } from './schools';

test.each([
  ['a JSON error', { success: false, code: 500 }],
  ['an empty object', {}],
  ['an HTML page', '<html>'],
])('%s counts as no response', async (_, body) => {
  await startFlows();
  // Enough for the worst row: HTML counts as unreachable, so each of the two GETs is sent twice.
  await school.fail('static/', { body, times: 4 });
  expect(await getCurrentSchoolApi('demo')).toBeUndefined();
  expect(await getSchoolList()).toBeUndefined();
});
