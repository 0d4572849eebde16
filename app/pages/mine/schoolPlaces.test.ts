/*
 * Runs the school calls for a signed-in user without opening the app: applying to a second school,
 * applying again, and leaving the first.
 */
import { queryUserSchoolInfo } from '#/flows/schools';
import { QMApi } from '#/net/api';
import { dataOf, startAs, waitForToast } from '../../../test/app';
import { applyUserSchool } from './schoolPlaces';

beforeEach(() => startAs('13800000001'));

test('a user applies to one school and leaves another', async () => {
  const other = (await dataOf(QMApi.getSchoolList())).find(({ schoolCertify }) => schoolCertify === 'coast');
  const wish = { document: '调入', picUrl: '', userId: '9001', roleCode: 'JS004', loginName: '', domainCode: '' };
  await applyUserSchool({ ...wish, schoolId: other?.id ?? '' });
  await waitForToast('申请成功，请等待管理员审核');
  const user = { userId: '9001' };
  expect(await dataOf(QMApi.queryUserApplyIngSchool(user))).toMatchObject([{ schoolName: other?.schoolName }]);
  await applyUserSchool({ ...wish, schoolId: other?.id ?? '' });
  // The application from above is still pending and already counts, so an identical one is turned
  // down.
  await waitForToast('您已加入或申请过该学校');

  const [place] = await dataOf(queryUserSchoolInfo(user));
  expect(place).toMatchObject({ schoolName: '示范大学', departmentName: '数学与统计学院', loginName: 't001' });
  // An unknown id is refused and leaves the user's real place alone, which the next call can still
  // remove.
  expect(await QMApi.deleteUserSchool(['somebody-else'])).toMatchObject({ success: false, message: '没有加入该学校' });
  expect(await QMApi.deleteUserSchool([place?.id ?? ''])).toMatchObject({ success: true });
  // A pending application is not a place, so the list is empty although one is still waiting.
  expect(await dataOf(queryUserSchoolInfo(user))).toEqual([]);
});
