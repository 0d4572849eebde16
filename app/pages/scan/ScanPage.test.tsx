import { CameraView, scanFromURLAsync } from 'expo-camera';
import { launchImageLibraryAsync } from 'expo-image-picker';
import { storage } from '#/platform/storage';
import { push } from '#/session/navigation';
import type { RootState } from '#/state';
import { openApp, openScreens, startAs, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';
import { holdTimeouts as holdBack, shortenTimeouts } from '../../../test/timers';

jest.mock('expo-camera', () => ({
  Camera: { requestCameraPermissionsAsync: async () => ({ granted: true }) },
  CameraView: jest.fn(() => null),
  scanFromURLAsync: jest.fn(),
}));
jest.mock('expo-image-picker', () => ({ launchImageLibraryAsync: jest.fn() }));

const web = 'https://school.example/web/';
const joining = (group_id: string, join_type: number, lock = 1) =>
  `${web}joinGroupQrCode/?lock=${lock}&join_type=${join_type}&group_id=${group_id}&qrtype=JOIN_GROUP`;
const webSignIn = `${web}mobile/login?key=web-1&qrtype=LOGIN_BY_SCAN`;

async function openScanner(phone: string, pause: (time: number) => void = shortenTimeouts) {
  pause(2000);
  await startAs(phone);
  await storage.set({ SCAN_REMIND: '1', ALBUM_REMIND: '1' });
  const { screen, press } = await openApp();
  await waitUntil(({ auth }) => auth.user.id);
  jest.mocked(CameraView).mockClear();
  push('scan', { title: '扫一扫' });
  await waitUntil(() => jest.mocked(CameraView).mock.calls.length);
  /** Holds a code before the camera until something comes of it. */
  const hold = (code: string, outcome: (state: RootState) => unknown) =>
    waitUntil((state) => {
      jest.mocked(CameraView).mock.lastCall?.[0].onBarcodeScanned?.({ data: code } as never);
      return outcome(state);
    });
  return { screen, press, hold };
}

const told =
  (text: string) =>
  ({ home }: RootState) =>
    home.remindSetting.content === text;

test('what can not be followed is told, and the next code is read', async () => {
  const { hold } = await openScanner('13800000041');
  await hold(joining('mooc', 3), told('禁止加入'));
  await hold(joining('mooc', 1, 2), told('课程已锁定'));
  await hold(joining('mooc', 7), told('识别失败'));
  await hold('{"qrtype":"PAY"}', told('识别失败'));
  await hold(`${web}myresource/questionbank/myShared/1`, told('移动端暂未开放题库功能，请去web端查看。'));
  expect(openScreens()).toBe('root,scan');
});

test('whoever only puts the notice away scans all the same', async () => {
  await startAs('13800000041');
  const { screen, user } = await openApp();
  await waitUntil(({ auth }) => auth.user.id);
  jest.mocked(CameraView).mockClear();
  push('scan', { title: '扫一扫' });
  await screen.findByText('知道了');
  await user.press(screen.getByTestId('outside'));
  await waitUntil(() => jest.mocked(CameraView).mock.calls.length);
});

test('a question about a course can be put away; the next one leads into it', async () => {
  const { screen, press, hold } = await openScanner('13800000041');
  const isAsked = () => screen.queryByText('是否加入课程');
  await hold(joining('mooc', 1), isAsked);
  await press('关闭');
  await waitUntil(() => !isAsked());
  await hold(joining('mooc', 1), isAsked);
  await press('是');
  await press('取消');
  // A course without classes has nothing to choose from.
  await school.fail('group/class/list', { body: { success: true, data: [] } });
  await hold(joining('mooc', 1), isAsked);
  await press('是');
  await waitUntil(() => !isAsked());
  await hold(joining('mooc', 1), isAsked);
  await press('是');
  await press('确定');
  await waitForToast('加入申请已发送');
  await waitUntil(() => openScreens() === 'root');
});

test('the code of a course leads its own people into it, even if it takes in nobody, and says that it does', async () => {
  const { hold } = await openScanner('13800000011');
  await school.delay('group/queryGroup', 1000);
  await hold(joining('math', 3), ({ home }) => home.remindSetting.icon === 'loading');
  await hold(joining('math', 3), () => openScreens() === 'root,scan,courseDetail');
});

test('a code that is read at once is not read again while the user answers', async () => {
  let waits: (() => void)[] = [];
  const { screen, press, hold } = await openScanner('13800000041', (time) => {
    waits = holdBack(time);
  });
  const isAsked = () => screen.queryByText('是否加入课程');
  await hold(joining('mooc', 1), isAsked);
  await press('是');
  await screen.findByText('申请设置');
  await waitUntil(() => !isAsked());
  for (const end of waits) end();
  jest.mocked(CameraView).mock.lastCall?.[0].onBarcodeScanned?.({ data: joining('mooc', 1) } as never);
  await waitForIdle();
  expect(isAsked()).toBeNull();
});

test('a student checks in to the class', async () => {
  const { hold } = await openScanner('13800000011');
  await hold(
    `${web}classroomSigninQRCode/?code=1&register_id=register-1&qrtype=SIGNIN`,
    () => openScreens() === 'root',
  );
  expect(await school.requests('register/sign')).toHaveLength(1);
});

test('somebody signs in on the web; whoever refuses may scan on', async () => {
  const { press, hold } = await openScanner('13800000001');
  const isConfirming = () => openScreens() === 'root,scan,scanLogin';
  await hold(webSignIn, isConfirming);
  await press('取消登录');
  await waitForToast('取消登录成功');
  await waitUntil(() => openScreens() === 'root,scan');
  await hold(webSignIn, told('二维码已失效，请刷新后重试'));

  await school.change('webSignIns', 'web-1', { state: 'open' });
  await hold(webSignIn, isConfirming);
  await press('确认登录');
  await waitForToast('确认登录成功');
  await waitUntil(() => openScreens() === 'root');
});

test('a code is read from a picture too', async () => {
  const { screen, press } = await openScanner('13800000041');
  const asset = { uri: 'file:///code.png', fileName: 'code.png' };
  jest.mocked(launchImageLibraryAsync).mockResolvedValue({ canceled: false, assets: [asset] } as never);
  jest.mocked(scanFromURLAsync).mockRejectedValueOnce(new Error('no picture'));
  await press('从相册中选择');
  await waitForToast('识别失败');
  await waitForIdle();
  jest.mocked(scanFromURLAsync).mockResolvedValueOnce([{ data: 'https://other.example' }] as never);
  await press('从相册中选择');
  await screen.findByText('App无法识别此二维码，是否前往浏览器进行访问？');
});
