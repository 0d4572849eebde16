/*
 * Opens the app and reads the prop from one input and one text, since these are different
 * components.
 */
import { openApp, startFlows } from '../../test/app';

test("a larger font size in the phone's settings does not scale the app's texts", async () => {
  await startFlows();
  const { screen } = await openApp();
  const field = await screen.findByPlaceholderText('请输入密码');
  const text = screen.getByText('忘记密码');
  for (const { props } of [field, text]) expect(props.allowFontScaling).toBe(false);
});
