/*
 * Runs the choice of a school through the whole app against a test server: a failed list, two
 * presses in a row and a storage that refuses a write.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { storedSchool } from '#/session/records';
import { openApp, waitForIdle, waitForToast } from '../../../test/app';
import { school } from '../../../test/school';

test('a list that failed to load can be retried', async () => {
  // Set up before `openApp`, since the list is requested as soon as the page opens.
  await school.fail('app-college-list', { status: 500 });
  const { screen, user } = await openApp();
  await user.press(await screen.findByText('重新加载'));
  await screen.findByText('示范大学');
});

// The delay makes the answer for the first school arrive after the second press. `waitForIdle`
// lets that late answer come in before the stored school is checked.
test('of two quick choices the last one counts', async () => {
  const { screen, user } = await openApp();
  await school.delay('app-context/demo', 400);
  await user.press(await screen.findByText('示范大学'));
  await user.press(screen.getByText('其他机构'));
  await screen.findByPlaceholderText('请输入密码');
  await waitForIdle();
  expect((await storedSchool.read())?.school.code).toBe('other');
});

// Just one write is rejected, so the same press succeeds the second time. The console is silenced
// because the page logs the error.
test('a choice that could not be stored can be made again', async () => {
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  const { screen, user } = await openApp();
  const choice = await screen.findByText('示范大学');
  jest.mocked(AsyncStorage.setItem).mockRejectedValueOnce(new Error('full'));
  await user.press(choice);
  await waitForToast('存储空间不足，请清理后重新选择');
  await user.press(choice);
  await screen.findByPlaceholderText('请输入密码');
});
