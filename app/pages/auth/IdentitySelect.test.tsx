import { storage } from '#/platform/storage';
import { readState } from '#/session/session';
import { openApp, startAs, waitForToast, waitUntil } from '../../../test/app';

/** The app of somebody who has signed in, but has not chosen where to work yet. */
async function openUndecided(phone: string) {
  await startAs(phone);
  await storage.set({ need_select_space: '1' });
  return openApp();
}

test('somebody with several roles chooses one that phones have', async () => {
  const { screen, user } = await openUndecided('13800000003');
  await user.press(await screen.findByText('教务管理空间'));
  await waitForToast('移动端暂未开放教务管理空间，请去web端查看。');
  expect(screen.queryByRole('button', { name: '返回' })).toBeNull();

  await user.press(screen.getByText('督导空间'));
  await screen.findByText('我的');
  expect(readState(({ home }) => home.selectSpace.type)).toBe('supervision');
  expect(await storage.get('select_space')).toMatch('supervision');
});

test('somebody whose other roles have ended goes on without a choice', async () => {
  const { screen } = await openUndecided('13800000001');
  await screen.findByText('我的');
  expect(await waitUntil(({ home }) => home.selectSpace)).toEqual({ type: 'teaching', title: '教学空间' });
});
