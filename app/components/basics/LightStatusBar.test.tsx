/*
 * Opens the real screens one over another and back again, and follows the style that reaches the
 * native status bar module.
 */
import { NativeModules } from 'react-native';
import { pop, push } from '#/session/navigation';
import { openApp, startAs, waitUntil } from '../../../test/app';

test("the status bar's symbols are light only while a screen with a dark head is on top", async () => {
  const { setStyle } = NativeModules.StatusBarManager;
  // Looks only at the latest call, so each step must wait for its style before the next screen is
  // pushed or popped.
  const becomes = (style: string) => waitUntil(() => setStyle.mock.lastCall?.[0] === style);
  await startAs('13800000001');
  const { screen } = await openApp();
  await screen.findByLabelText('我的');
  await becomes('dark-content');
  push('courseTimingTool', { group_id: 'math', course_id: '1' });
  await becomes('light-content');
  push('courseNotice');
  await becomes('dark-content');
  pop();
  await becomes('light-content');
});
