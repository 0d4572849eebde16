/*
 * Drives the check-in dialog through the whole app as a student, for typing a code, scanning and
 * the single tap. Each test sets up or changes the check-in `register-1` at the test school, acts
 * by visible text, and checks the toast, the card or the requests sent. Several change it while
 * the dialog is open, because the dialog must cope with a teacher who closes the check-in or
 * switches to another way.
 */
import { act, waitFor } from '@testing-library/react-native';
import { CameraView } from 'expo-camera';
import type { Course } from '#/domain/records';
import { storage } from '#/platform/storage';
import { push } from '#/session/navigation';
import { openAppInCourse, waitForHeading, waitForToast } from '../../../test/app';
import { school } from '../../../test/school';

// Permission is granted at once. The camera view draws nothing, but as a mock it records its
// props, through which `scan` below reports codes.
jest.mock('expo-camera', () => ({
  Camera: { requestCameraPermissionsAsync: async () => ({ granted: true }) },
  CameraView: jest.fn(() => null),
}));

const math = { id: 'math', name: '高等数学', role: 1 } as Course;

async function openCheckIn() {
  const { screen, press } = await openAppInCourse('13800000011', math);
  push('courseStudentClass', { item: math, role: 1 });
  await waitForHeading('课堂测验');
  await press(/签到$/);
  // Opens the field by its label and then presses the keypad digit by digit, as there is no text
  // input to fill.
  const type = async (code: string) => {
    await press(/^签到码/);
    for (const digit of code) await press(digit);
  };
  return { screen, press, type };
}

test('a student types the code, wrong first and then right', async () => {
  const { screen, press, type } = await openCheckIn();
  // The open check-in expects a code, so the tap is turned down with a toast and the choice stays,
  // ready for the next way.
  await press(/一键签到$/);
  await waitForToast('当前签到未设置允许一键签到');
  await press(/签到码签到$/);
  await type('111111');
  await screen.findByText('签到码已过期，请重新签到');
  await press('重新签到');
  await type('246810');
  await waitForToast('签到码签到成功');
  // One request for the wrong code and one for the right one: the refused tap must not count as a
  // code.
  expect(await school.requests('register/sign/code')).toHaveLength(2);
});

test('a code whose request was lost can be typed again; if only the response was lost, 你已经签到 shows', async () => {
  const { screen, press, type } = await openCheckIn();
  await press(/签到码签到$/);
  // With `drop` the request never reaches the school, so the student is not checked in and may
  // repeat the code. With `unheard`, further down, the school does record it but the answer is
  // lost, so the third attempt finds the student checked in.
  await school.fail('register/sign/code', { drop: true });
  await type('246810');
  await screen.findByText('签到失败');
  await press('重新签到');
  await school.fail('register/sign/code', { unheard: true });
  await type('246810');
  await press('重新签到');
  await type('246810');
  await screen.findByText('你已经签到');
  // The card leaves out its failure heading when the refusal means that the student is checked in.
  expect(screen.queryByText('签到失败')).toBeNull();
});

test('retrying after the check-in has closed says so, and goes back to the choice instead of the keypad', async () => {
  const { screen, press, type } = await openCheckIn();
  await press(/签到码签到$/);
  // Closed after the keypad has opened, so the dialog learns of it from the refused code. No
  // check-in is running then, hence the card and not a toast about another way.
  await school.change('registers', 'register-1', { status: 2 });
  await type('246810');
  await screen.findByText('本次签到已关闭，二维码已过期');
  // Retrying asks for the check-in again, finds none and returns to the choice.
  await press('重新签到');
  await waitForToast('签到已关闭');
  await screen.findByText('选择签到方式');
  // A new one may open meanwhile.
  await school.change('registers', 'register-1', { status: 1 });
  await press(/签到码签到$/);
  await type('246810');
  await waitForToast('签到码签到成功');
});

test('a student who types a code while the teacher switches to another way is sent back to the choice', async () => {
  const { press, type } = await openCheckIn();
  await press(/签到码签到$/);
  // From here on the tap is the allowed way. The code is refused, but a check-in still runs, so
  // the dialog names the allowed way in a toast and skips the failure card.
  await school.change('registers', 'register-1', { sign_in_type: 2 });
  await type('246810');
  await waitForToast('当前签到只允许一键签到');
  await press(/一键签到$/);
  await waitForToast('一键签到成功');
});

test('a way is enabled in the open dialog once the teacher allows it', async () => {
  const { screen } = await openCheckIn();
  const lookOfWay = async () => (await screen.findByText('一键签到')).props.style;
  const barred = await lookOfWay();
  await school.change('registers', 'register-1', { sign_in_type: 2 });
  // The dialog asks again every 4 seconds. The usual timeout of one second would end before the
  // first poll; 8 seconds leave room for it and its answer.
  await waitFor(async () => expect(await lookOfWay()).not.toEqual(barred), { timeout: 8000 });
});

test('scanning the right code after a wrong one checks in once, though the camera reports it many times', async () => {
  await storage.set({ SCAN_REMIND: '1' });
  const { screen, press } = await openCheckIn();
  // Waits for the scanner, takes the handler from its latest render and reports an empty reading
  // and then the same code three times, as a camera does while it stays on the code. Clearing the
  // mock makes the next call wait for a new render and not reuse an old handler.
  const scan = async (code: string) => {
    await waitFor(() => expect(CameraView).toHaveBeenCalled());
    const { onBarcodeScanned } = jest.mocked(CameraView).mock.lastCall?.[0] ?? {};
    for (const data of ['', code, code, code]) await act(async () => onBarcodeScanned?.({ data } as never));
    jest.mocked(CameraView).mockClear();
  };
  const link = (fields: string) => `https://school.example/web/classroomSigninQRCode/?code=1&qrtype=SIGNIN${fields}`;
  await press(/扫码签到$/);
  // This link has the right type but names no check-in, which is enough to refuse it.
  await scan(link(''));
  await screen.findByText('检测到二维码不是签到码');
  await press('重新签到');
  await scan(link('&register_id=register-1'));
  await waitForToast('签到成功');
  await waitFor(() => expect(screen.queryByText('请扫描签到二维码')).toBeNull());
  // Filtered by method, so that other requests to this path don't count. One entry must remain
  // although the code was reported three times.
  const sent = (await school.requests('register/sign')).filter(({ method }) => method === 'POST');
  expect(sent.map(({ body }) => body)).toEqual([{ register_id: 'register-1', check_type: '1' }]);
});

test('a student who is checked in already sees that instead of an error', async () => {
  // The student's mark exists before the dialog opens, so the school refuses the tap.
  const marks = [{ user_id: '1004', status: 1, check_type: 7, register_time: '2026-01-01 10:00:00' }];
  await school.change('registers', 'register-1', { sign_in_type: 2, marks });
  const { screen, press } = await openCheckIn();
  await press(/一键签到$/);
  await screen.findByText('你已经签到');
  expect(screen.queryByText('签到失败')).toBeNull();
  expect(screen.queryByText('重新签到')).toBeNull();
});

test('a student who tries before the check-in is open can check in later', async () => {
  await school.change('registers', 'register-1', { status: 2 });
  const { press } = await openCheckIn();
  await press(/一键签到$/);
  // No check-in is known yet, and this is not a retry, so the text says that none has been opened,
  // not that it was closed.
  await waitForToast('未开启签到活动');
  await school.change('registers', 'register-1', { status: 1, sign_in_type: 2 });
  // The way is still barred by what the dialog last knew, so this press loads the check-in again
  // before it decides.
  await press(/一键签到$/);
  await waitForToast('一键签到成功');
});

test('if the check-ins fail to load, the dialog does not open', async () => {
  // Two requests are dropped, so a single repeat of the load fails as well.
  await school.fail('register/signing', { drop: true, times: 2 });
  const { screen } = await openCheckIn();
  await waitForToast('网络请求失败，请检查网络！');
  expect(screen.queryByText('选择签到方式')).toBeNull();
});
