import { render, screen } from '@testing-library/react-native';
import { CameraView } from 'expo-camera';
import { CustomCamera } from './CustomCamera';

jest.mock('expo-camera', () => ({
  Camera: { requestCameraPermissionsAsync: async () => ({ granted: true }) },
  CameraView: jest.fn(() => null),
}));

test('a code goes to the newest handler, though the camera may keep its first one', async () => {
  const [first, second] = [jest.fn(), jest.fn()];
  await render(<CustomCamera onReadCode={first} />);
  const read = jest.mocked(CameraView).mock.calls[0]?.[0].onBarcodeScanned;
  await screen.rerender(<CustomCamera onReadCode={second} />);
  read?.({ data: 'orvia' } as never);
  expect(first).not.toHaveBeenCalled();
  expect(second).toHaveBeenCalledWith('orvia');
});
