/*
 * Covers failed collect requests: the call resolves to undefined and the user sees the network
 * error toast.
 */
import { startAs, waitForToast } from '../../../test/app';
import { school } from '../../../test/school';
import { setCourseCollect } from './setCourseCollect';

beforeEach(() => startAs('13800000001'));

test('collecting a course without an answer shows an error', async () => {
  // The dropped request must surface as undefined, not as a rejection.
  await school.fail('enshrine', { drop: true });
  expect(await setCourseCollect('site-math', true)).toBeUndefined();
  await waitForToast('网络请求失败，请检查网络！');
});

// Here a response does arrive, but its body holds only a generic error.
test.each([404, 500])('an error %s without a reason counts as no answer', async (status) => {
  await school.fail('enshrine', { status, body: { error: 'Error' } });
  expect(await setCourseCollect('site-math', true)).toBeUndefined();
  await waitForToast('网络请求失败，请检查网络！');
});
