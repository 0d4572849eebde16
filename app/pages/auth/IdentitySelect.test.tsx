/*
 * Tests the choice of a space after sign-in by driving the whole app: each test signs a user in,
 * prepares the storage, opens the app and checks what it shows and keeps.
 */
import { storage } from '#/platform/storage';
import { readState } from '#/session/session';
import { openApp, startAs, waitForToast, waitUntil } from '../../../test/app';

/** Opens the app for a user who has signed in, but has not chosen a role yet. */
async function openUndecided(phone: string) {
  await startAs(phone);
  // Set before `openApp`, so that the app finds the pending choice when it starts.
  await storage.set({ need_select_space: '1' });
  return openApp();
}

test('a user with several roles can choose only one that the app supports', async () => {
  const { screen, user } = await openUndecided('13800000003');
  // The refused space must leave the choice open, as the next press picks another one from the
  // same page.
  await user.press(await screen.findByText('教务管理空间'));
  await waitForToast('移动端暂未开放教务管理空间，请去web端查看。');
  expect(screen.queryByRole('button', { name: '返回' })).toBeNull();

  await user.press(screen.getByText('督导空间'));
  await screen.findByText('我的');
  expect(readState(({ home }) => home.selectSpace.type)).toBe('supervision');
  // Checked besides the state, because the choice has to outlast a restart.
  expect(await storage.get('select_space')).toMatch('supervision');
});

test('a user whose other roles have ended skips the choice', async () => {
  const { screen } = await openUndecided('13800000001');
  await screen.findByText('我的');
  expect(await waitUntil(({ home }) => home.selectSpace)).toEqual({ type: 'teaching', title: '教学空间' });
});

test('a user whose role has ended returns from its space to the teaching one', async () => {
  await startAs('13800000001');
  // A choice kept from earlier, which the app has to replace in the storage too.
  const select_space = JSON.stringify({ type: 'review', title: '评审空间' });
  await storage.set({ need_select_space: '1', select_space });
  const { screen } = await openApp();
  await screen.findByText('授课课程');
  expect(await storage.get('select_space')).toMatch('teaching');
});
