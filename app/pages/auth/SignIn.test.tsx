import { openApp } from '../../../test/app';
import { school } from '../../../test/school';

test('a newcomer chooses the school, signs in and reaches the courses', async () => {
  const { screen, user } = await openApp();
  await user.press(await screen.findByText('示范大学'));
  await user.type(await screen.findByPlaceholderText('请输入手机号/邮箱'), '13800000001');
  await user.type(screen.getByPlaceholderText('请输入密码'), 'Orvia2026');
  await user.press(screen.getByRole('button', { name: '登录' }));
  await screen.findByText('高等数学');

  const [login] = await school.requests('user/phoneEmailCheckLogin');
  expect(login?.headers).toMatchObject({ 'mobile-device-id': expect.any(String) });
  expect(JSON.stringify(login?.body)).not.toMatch(/13800000001|Orvia2026|email/);
});
