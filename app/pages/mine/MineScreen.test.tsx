import { openApp, openScreens, startAs } from '../../../test/app';
import { school } from '../../../test/school';

test('a user who could not be loaded is not somebody without a name, and can be loaded again', async () => {
  await startAs('13800000001');
  await school.fail('currentUserInfo', { drop: true, times: 3 });
  const { screen, user } = await openApp();
  await user.press(await screen.findByText('我的'));
  await user.press(await screen.findByText('重新加载'));
  await screen.findAllByText('王老师');
  expect(screen.queryByText('重新加载')).toBeNull();
});

test('an entry that is tapped twice opens once', async () => {
  await startAs('13800000001');
  const { screen, user } = await openApp();
  await user.press(await screen.findByText('我的'));
  const entry = await screen.findByRole('button', { name: '关于Orvia' });
  await user.press(entry);
  await user.press(entry);
  expect(openScreens()).toBe('root,mineAbout');
});
