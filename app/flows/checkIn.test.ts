/*
 * Takes `checkInByScan` through its refusals and then a success, checking each time the returned
 * value, which tells the scanner whether to stop, and the toast.
 */
import { startAs, waitForToast } from '../../test/app';
import { school } from '../../test/school';
import { checkInByScan } from './checkIn';

test('checking in with a scanned code', async () => {
  await startAs('13800000011');
  const scanned = { qrtype: 'SIGNIN', register_id: 'register-1' };
  expect(await checkInByScan({ ...scanned, register_id: undefined })).toBe(false);
  await waitForToast('检测到二维码不是签到码');
  expect(await checkInByScan({ ...scanned, register_id: 'over' })).toBe(false);
  await waitForToast('二维码已过期，请重新签到');
  await school.change('registers', 'register-1', { sign_in_type: 2 });
  expect(await checkInByScan(scanned)).toBe(false);
  await waitForToast('不允许签到码签到。');
  // Replaces the answer to one request only; the last attempt is answered by the school again.
  await school.fail('register/sign', { body: { success: false, code: 50001, message: '' } });
  expect(await checkInByScan(scanned)).toBe(false);
  await waitForToast('没有权限。');
  await school.change('registers', 'register-1', { sign_in_type: 1 });
  expect(await checkInByScan(scanned)).toBe(true);
  await waitForToast('签到成功');
  // Only the id is taken from the scanned fields; `check_type` is added by the flow.
  expect((await school.requests('register/sign')).at(-1)?.body).toEqual({ register_id: 'register-1', check_type: '1' });
});
