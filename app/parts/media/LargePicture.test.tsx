/*
 * Renders the viewer with a hand-made file query and checks when a failure replaces the picture
 * with the message 加载失败.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { createRef } from 'react';
import { LargePicture, type LargePictureRef } from './LargePicture';

test('a picture that failed to load is tried again on refresh', async () => {
  const page = createRef<LargePictureRef>();
  const file = { busy: false, failed: false, retry: jest.fn(), refresh: jest.fn() };
  await render(<LargePicture ref={page} file={file} address="https://school.example/board.png" />);
  // Without a layout event the box keeps width 0, and the viewer goes on showing its loading
  // state.
  await fireEvent(screen.root as never, 'layout', { nativeEvent: { layout: { width: 300, height: 400 } } });
  await fireEvent(screen.getByLabelText('图片'), 'error', { nativeEvent: { error: 'no line' } });
  expect(screen.getByText('加载失败')).toBeTruthy();
  await act(async () => page.current?.refresh());
  expect(screen.getByLabelText('图片')).toBeTruthy();
});

test('a visible picture stays when a refresh fails', async () => {
  // The query has failed but its data still holds a URL, and then only an error of the picture
  // itself counts.
  const file = { busy: false, failed: true, retry: jest.fn(), refresh: jest.fn() };
  await render(<LargePicture file={{ ...file, data: { url: 'https://school.example/board.png' } }} />);
  await fireEvent(screen.root as never, 'layout', { nativeEvent: { layout: { width: 300, height: 400 } } });
  expect(screen.getByLabelText('图片')).toBeTruthy();
});
