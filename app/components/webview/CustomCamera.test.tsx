/*
 * Renders the camera component with `expo-camera` mocked, so permission is granted unless a test
 * overrides the answer. The tests then call the props that the mocked view received, or press what
 * is on screen.
 */
import { render, screen, userEvent } from '@testing-library/react-native';
import { Camera, CameraView } from 'expo-camera';
import { CustomCamera } from './CustomCamera';

jest.mock('expo-camera', () => ({
  Camera: { requestCameraPermissionsAsync: jest.fn(async () => ({ granted: true })) },
  CameraView: jest.fn(() => null),
}));

test('a code goes to the latest handler, even if the camera keeps its first one', async () => {
  const [first, second] = [jest.fn(), jest.fn()];
  await render(<CustomCamera onReadCode={first} />);
  // The handler of the first render plays the browser's camera, which goes on calling what it got
  // first. Reading it after the rerender would prove nothing.
  const read = jest.mocked(CameraView).mock.calls[0]?.[0].onBarcodeScanned;
  await screen.rerender(<CustomCamera onReadCode={second} />);
  read?.({ data: 'orvia' } as never);
  expect(first).not.toHaveBeenCalled();
  expect(second).toHaveBeenCalledWith('orvia');
});

test('without camera permission the reason shows, and a picture can be chosen instead', async () => {
  jest.mocked(Camera.requestCameraPermissionsAsync).mockResolvedValueOnce({ granted: false } as never);
  const onAlbum = jest.fn();
  await render(<CustomCamera onAlbum={onAlbum} />);
  await screen.findByText('没有使用相机的权限，请在系统设置中允许');
  await userEvent.press(screen.getByRole('button', { name: '选择二维码图片' }));
  expect(onAlbum).toHaveBeenCalled();
});
