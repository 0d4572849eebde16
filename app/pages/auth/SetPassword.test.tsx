/*
 * Walks through the reset of a forgotten password in one test: no code without a phone number,
 * then a code that is sent, then a wrong code that changes nothing.
 */
import { openApp, startFlows, waitForToast } from '../../../test/app';
import { school } from '../../../test/school';

test('a forgotten password: the code needs a phone number, the change needs the right code', async () => {
  await startFlows();
  const { screen, user } = await openApp();
  await user.press(await screen.findByText('忘记密码'));
  const phone = await screen.findByPlaceholderText('请输入手机号');
  await screen.findByPlaceholderText('请输入示范云课堂密码');

  // The phone field is still empty, so the button keeps its text and the code field stays locked.
  await user.press(screen.getByText('获取验证码'));
  await waitForToast('请您按正确的格式输入手机号!');
  expect(screen.getByText('获取验证码')).toBeTruthy();
  expect(screen.getByPlaceholderText('请输入验证码').props.editable).toBe(false);

  // Typed with spaces, which the check of the number has to accept.
  await user.type(phone, '138 0000 0001');
  await user.press(screen.getByText('获取验证码'));
  await waitForToast('获取手机验证码成功');
  expect(screen.getByText('60s')).toBeTruthy();

  await user.type(screen.getByPlaceholderText('请输入验证码'), '000000');
  await user.type(screen.getByPlaceholderText('请输入示范云课堂密码'), 'Neu12345');
  await user.type(screen.getByPlaceholderText('请再次输入示范云课堂密码'), 'Neu12345');
  await user.press(screen.getByText('确定'));
  await waitForToast('验证码不正确或已失效');
  // The wrong code has to end the attempt before either request is made, and the form keeps its
  // input for another try.
  expect(await school.requests('user/currentUserInfo')).toEqual([]);
  expect(await school.requests('user/modifyPasswordNoOld')).toEqual([]);
  expect(screen.getByDisplayValue('138 0000 0001')).toBeTruthy();
});
