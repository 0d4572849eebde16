/*
 * Tests the scan page in the whole app, with a mocked camera and image picker and a simulated
 * school server. A test plays the camera by calling the handlers that the page last gave to the
 * mocked CameraView, and then watches the store, the open screens or the recorded requests. The
 * pauses of the page are shortened or held by replacing its timeouts, so openScanner has to do
 * that before the page opens.
 */
import { CameraView, scanFromURLAsync } from 'expo-camera';
import { launchImageLibraryAsync } from 'expo-image-picker';
import { storage } from '#/platform/storage';
import { wait } from '#/platform/wait';
import { push } from '#/session/navigation';
import type { RootState } from '#/state';
import { openApp, openScreenNames, startAs, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';
import { holdTimeouts, shortenTimeouts } from '../../../test/timers';

// CameraView draws nothing, but as a mock function it records its props, which is how tests reach
// the handlers. Permission is granted at once.
jest.mock('expo-camera', () => ({
  Camera: { requestCameraPermissionsAsync: async () => ({ granted: true }) },
  CameraView: jest.fn(() => null),
  scanFromURLAsync: jest.fn(),
}));
// Only the call that opens the album is replaced; the rest of the module stays real.
jest.mock('expo-image-picker', () => ({
  ...jest.requireActual('expo-image-picker'),
  launchImageLibraryAsync: jest.fn(),
}));

const web = 'https://school.example/web/';
/**
 * join_type is the way of joining at the time the code was made, which may differ from what the
 * course allows now.
 */
const joinCode = (group_id: string, join_type = 1) =>
  `${web}joinGroupQrCode/?lock=1&join_type=${join_type}&group_id=${group_id}&qrtype=JOIN_GROUP`;
const webSignInCode = `${web}mobile/login?key=web-1&qrtype=LOGIN_BY_SCAN`;

/**
 * Signs in and opens the scan page up to the first render of the camera. The 2000 is the length of
 * the page's RESCAN_DELAY_MS and has to change with it, or its pauses would no longer be replaced.
 */
async function openScanner(phone: string, fakeTimeouts: (time: number) => void = shortenTimeouts) {
  fakeTimeouts(2000);
  await startAs(phone);
  // Marks both notices as seen, so that they don't stand in the way of the camera.
  await storage.set({ SCAN_REMIND: '1', ALBUM_REMIND: '1' });
  const { screen, press } = await openApp();
  await waitUntil(({ auth }) => auth.user.id);
  // Forgets earlier renders, so that the wait below ends only when this page shows the camera.
  jest.mocked(CameraView).mockClear();
  push('scan', { title: '扫一扫' });
  await waitUntil(() => jest.mocked(CameraView).mock.calls.length);
  /** Reports a code from the camera until `outcome` is true. */
  const scan = (code: string, outcome: (state: RootState) => unknown) =>
    waitUntil((state) => {
      // Takes the handler of the latest render. The report is repeated at each check, as with a
      // real camera, so codes that arrive during a pause are ignored and a later one gets through.
      jest.mocked(CameraView).mock.lastCall?.[0].onBarcodeScanned?.({ data: code } as never);
      return outcome(state);
    });
  return { screen, press, scan };
}

/**
 * Builds a condition for scan or waitUntil that holds while the toast in the store has this text.
 */
const showsToast =
  (text: string) =>
  ({ home }: RootState) =>
    home.remindSetting.content === text;

// Each scan after the first can succeed only if the page resumed after the failure before it.
test('a code that can not be used shows why, and the next one is scanned', async () => {
  const { scan } = await openScanner('13800000041');
  await school.change('courses', 'mooc', { join_type: 3 });
  await scan(joinCode('mooc'), showsToast('禁止加入'));
  await school.change('courses', 'mooc', { lock: 2 });
  await scan(joinCode('mooc'), showsToast('课程已锁定'));
  await scan(joinCode('gone'), showsToast('课程不存在。'));
  await scan('{"qrtype":"PAY"}', showsToast('识别失败'));
  await scan(`${web}myresource/questionbank/myShared/1`, showsToast('移动端暂未开放题库功能，请去web端查看。'));
  expect(openScreenNames()).toBe('root,scan');
});

test('dismissing the notice about the camera starts scanning, too', async () => {
  // Does without openScanner, which would mark the notice as seen.
  await startAs('13800000041');
  const { screen, user } = await openApp();
  await waitUntil(({ auth }) => auth.user.id);
  jest.mocked(CameraView).mockClear();
  push('scan', { title: '扫一扫' });
  await screen.findByText('知道了');
  await user.press(screen.getByTestId('outside'));
  await waitUntil(() => jest.mocked(CameraView).mock.calls.length);
});

// Goes through the ways to leave the question or the form: closing, cancelling, and a form that
// can't open. Each must let scanning resume, or the next scan would wait in vain.
test('the question whether to join a course can be dismissed; after the next scan, the user can join', async () => {
  const { screen, press, scan } = await openScanner('13800000041');
  const isAsked = () => screen.queryByText('是否加入课程');
  await scan(joinCode('mooc'), isAsked);
  await press('关闭');
  await waitUntil(() => !isAsked());
  await scan(joinCode('mooc'), isAsked);
  await press('是');
  await press('取消');
  // Without classes, the form does not open.
  await school.fail('group/class/list', { body: { success: true, data: [] } });
  await scan(joinCode('mooc'), isAsked);
  await press('是');
  await waitUntil(() => !isAsked());
  await scan(joinCode('mooc'), isAsked);
  await press('是');
  await press('确定');
  await waitForToast('加入申请已发送');
  await waitUntil(() => openScreenNames() === 'root');
});

test('a course can be joined in the way that it allows now, whatever it was when the code was made', async () => {
  const { press, scan, screen } = await openScanner('13800000041');
  await school.change('courses', 'mooc', { join_type: 2 });
  // The code says 3, which a course with that setting would refuse, but the course itself now says
  // 2. The page asks the server by group id, so the user can join.
  await scan(joinCode('mooc', 3), () => screen.queryByText('是否加入课程'));
  await press('是');
  await press('确定');
  await waitForToast('已加入开放群组');
});

test('the code of a course opens it for its members, with a spinner, even if nobody can join it', async () => {
  const { scan } = await openScanner('13800000011');
  // Keeps the request open long enough for the spinner to be seen. The second scan goes on
  // reporting the same code until the course is open.
  await school.delay('group/queryGroup', 1000);
  await scan(joinCode('math', 3), ({ home }) => home.remindSetting.icon === 'loading');
  await scan(joinCode('math', 3), () => openScreenNames() === 'root,scan,courseDetail');
});

test('a code that is scanned as soon as the page opens is not scanned again while its form is open', async () => {
  let timeouts: (() => void)[] = [];
  // Collects the held timeouts instead of letting them run, so that the test decides when they
  // end.
  const { screen, press, scan } = await openScanner('13800000041', (time) => {
    timeouts = holdTimeouts(time);
  });
  const isAsked = () => screen.queryByText('是否加入课程');
  await scan(joinCode('mooc'), isAsked);
  await press('是');
  await screen.findByText('申请设置');
  await waitUntil(() => !isAsked());
  // Ends any pause that began when the page opened. If one could still enable scanning here, the
  // report below would bring the question back over the open form.
  for (const end of timeouts) end();
  jest.mocked(CameraView).mock.lastCall?.[0].onBarcodeScanned?.({ data: joinCode('mooc') } as never);
  await waitForIdle();
  expect(isAsked()).toBeNull();
});

test('a student checks in to the class', async () => {
  const { scan } = await openScanner('13800000011');
  await scan(
    `${web}classroomSigninQRCode/?code=1&register_id=register-1&qrtype=SIGNIN`,
    () => openScreenNames() === 'root',
  );
  // The camera reports the code many times, but one check-in must be sent.
  expect(await school.requests('register/sign')).toHaveLength(1);
});

test('a user signs in on the web by scanning; after cancelling, the code opens only once it was out of sight', async () => {
  // The pauses last 300 ms here. The waits below are multiples of it, so they stay longer or
  // shorter than a pause as needed.
  const pause = 300;
  const { press, scan } = await openScanner('13800000001', (time) => shortenTimeouts(time, pause));
  const isConfirming = () => openScreenNames() === 'root,scan,scanLogin';
  await scan(webSignInCode, isConfirming);
  await press('取消登录');
  await waitForToast('取消登录成功');
  await waitUntil(() => openScreenNames() === 'root,scan');
  // The camera takes longer to start than a code is ignored.
  await wait(2 * pause);
  // The camera starts again after the return, and from here the page ignores the code that it read
  // last.
  jest.mocked(CameraView).mock.lastCall?.[0].onCameraReady?.();
  // The code stays in sight for 900 ms, three times the pause. Each sighting starts the pause
  // anew, so the code must stay ignored all that time.
  const stillSeen = Date.now() + 3 * pause;
  await scan(webSignInCode, () => Date.now() > stillSeen);
  expect(await school.requests('scanLoginCodeConfirm')).toHaveLength(1);
  // With no report for 600 ms, the pause can end and the code counts as new. The server then
  // refuses it, as it was cancelled.
  await wait(2 * pause);
  await scan(webSignInCode, showsToast('二维码已失效，请刷新后重试'));

  await school.change('webSignIns', 'web-1', { state: 'open' });
  await scan(webSignInCode, isConfirming);
  await press('确认登录');
  await waitForToast('确认登录成功');
  await waitUntil(() => openScreenNames() === 'root');
});

test('a code can be scanned from a picture', async () => {
  const { screen, press } = await openScanner('13800000041');
  const asset = { uri: 'file:///code.png', fileName: 'code.png' };
  jest.mocked(launchImageLibraryAsync).mockResolvedValue({ canceled: false, assets: [asset] } as never);
  // The first picture can't be read and gives a toast; the second holds a link from elsewhere, for
  // which the user is asked about the browser.
  jest.mocked(scanFromURLAsync).mockRejectedValueOnce(new Error('no picture'));
  await press('从相册中选择');
  await waitForToast('识别失败');
  await waitForIdle();
  jest.mocked(scanFromURLAsync).mockResolvedValueOnce([{ data: 'https://other.example' }] as never);
  await press('从相册中选择');
  await screen.findByText('App无法识别此二维码，是否前往浏览器进行访问？');
});
