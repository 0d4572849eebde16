import { openApp, startFlows } from '../../test/app';

test('large letters in the settings of the phone leave the texts of the app as they are', async () => {
  await startFlows();
  const { screen } = await openApp();
  const field = await screen.findByPlaceholderText('请输入密码');
  const text = screen.getByText('忘记密码');
  for (const { props } of [field, text]) expect(props.allowFontScaling).toBe(false);
});
