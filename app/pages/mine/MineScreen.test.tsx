import { whileUploading } from '#/feedback/uploads';
import { openApp, openScreenNames, startAs, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

test('user data that fails to load can be retried, instead of showing an empty name', async () => {
  await startAs('13800000001');
  await school.fail('currentUserInfo', { drop: true, times: 3 });
  const { screen, user } = await openApp();
  await user.press(await screen.findByText('我的'));
  await user.press(await screen.findByText('重新加载'));
  await screen.findAllByText('王老师');
  expect(screen.queryByText('重新加载')).toBeNull();
});

test('signing out asks first while a file is being uploaded', async () => {
  await startAs('13800000001');
  const { screen, user } = await openApp();
  await user.press(await screen.findByText('我的'));
  void whileUploading('报告.docx', () => new Promise(() => {}));
  for (const answer of ['取消', '离开']) {
    expect(await school.requests('logout')).toEqual([]);
    await user.press(await screen.findByText('退出Orvia'));
    await user.press(await screen.findByText(answer));
  }
  await waitUntil(async () => (await school.requests('logout')).length);
});

test('double tap on an entry opens its page once', async () => {
  await startAs('13800000001');
  const { screen, user } = await openApp();
  await user.press(await screen.findByText('我的'));
  const entry = await screen.findByRole('button', { name: '关于Orvia' });
  await user.press(entry);
  await user.press(entry);
  expect(openScreenNames()).toBe('root,mineAbout');
});
