/*
 * Opens the app with a sign-in and follows the tab labels and the unread badge as the focus and
 * the count change.
 */
import { screen } from '@testing-library/react-native';
import { MessageActions } from '#/actions';
import { dispatch } from '#/session/session';
import { openApp, startAs, waitUntil } from '../../../test/app';

test('the focused tab shows only its icon, and the badge stops counting at 99', async () => {
  await startAs('13800000001');
  const { user } = await openApp();
  await screen.findByText('我的');
  expect(screen.queryByText('首页')).toBeNull();
  await user.press(screen.getByRole('tab', { name: '我的' }));
  await screen.findByText('首页');
  expect(screen.queryByText('我的')).toBeNull();

  // The count from the server has to arrive first, or it could overwrite the counts dispatched
  // below.
  await waitUntil(({ message }) => message.msgCountInfo.msg_total_count);
  dispatch(MessageActions.setMsgCount({ msg_total_count: 99 }));
  await screen.findByText('99');
  dispatch(MessageActions.setMsgCount({ msg_total_count: 100 }));
  await screen.findByText('99+');
  expect(screen.getByRole('tab', { name: '消息 99+条未读' })).toBeTruthy();
});
