/*
 * Checks the term list and the platform title against the test school, signed in afresh before
 * each test.
 */
import { dataOf, startAs } from '../../test/app';
import { school } from '../../test/school';
import { getPlatformTitle, getTermList } from './schools';

beforeEach(() => startAs('13800000001'));

test('terms are sorted latest first; an empty list is not the same as no answer', async () => {
  const ofSchool = { schoolId: '1' };
  const sorts = (await dataOf(getTermList(ofSchool))).map(({ termSort }) => termSort);
  expect(sorts).toHaveLength(3);
  // Sorts a copy, because `sort` works in place and would make the comparison pass for any order.
  expect(sorts).toEqual([...sorts].sort((a, b) => b - a));
  await school.fail('term/list', { body: { code: 200, result: null } });
  expect(await getTermList(ofSchool)).toEqual({ success: true, data: [] });
  // Unlike the `null` result above, which counts as an empty list, a lost answer gives undefined.
  await school.fail('term/list', { drop: true, times: 2 });
  expect(await getTermList(ofSchool)).toBeUndefined();
});

test('returns the own name of a platform, or an empty text without one', async () => {
  expect(await dataOf(getPlatformTitle({ schoolCertify: 'demo' }))).toBe('示范云课堂');
  expect(await dataOf(getPlatformTitle({ schoolCertify: 'coast' }))).toBe('');
});
