import { startFlows } from '../../test/app';
import { school } from '../../test/school';
import { getCurrentSchoolApi, getSchoolList } from './schools';

test.each([
  ['an error in JSON', { success: false, code: 500 }],
  ['an empty record', {}],
  ['a page', '<html>'],
])('%s is no table of addresses, nor a list of schools', async (_, body) => {
  await startFlows();
  await school.fail('static/', { body, times: 4 });
  expect(await getCurrentSchoolApi('demo')).toBeUndefined();
  expect(await getSchoolList()).toBeUndefined();
});
