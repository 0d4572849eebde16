/*
 * Runs the whole app against the test school and checks the notice dialog in it: the order of
 * attachments, saving and failing downloads, links, closing, and a notice that can't be rendered.
 * Most of it starts with `open`, which changes the school's notice before signing in and then
 * requests it.
 */
import { screen } from '@testing-library/react-native';
import { Linking } from 'react-native';
import { SystemActions } from '#/actions';
import { dispatch } from '#/session/session';
import { openApp, startAs, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

/**
 * Waits for the home tab before asking for the notice, and for its title before returning, so the
 * dialog is on the screen when a test goes on.
 */
const open = async (notice = {}) => {
  jest.mocked(Linking.openURL).mockResolvedValue(true);
  await school.change('notices', 'notice', { endTime: '2099-01-01 00:00:00', ...notice });
  await startAs('13800000001');
  const { user } = await openApp();
  await screen.findByRole('tab', { name: '首页' });
  dispatch(SystemActions.systemNotice());
  await screen.findByText('教学平台停机维护通知');
  return user;
};

test('attachments are sorted latest first, and a picture is saved to the album', async () => {
  const user = await open();
  const names = screen.getAllByText(/\.(png|pdf)$/).map(({ props }) => props.children);
  expect(names).toEqual(['通知海报.png', '维护安排.pdf']);
  await user.press(screen.getByText('通知海报.png'));
  await waitForToast('已保存至相册');
});

test('a refused attachment shows the message of the server', async () => {
  const user = await open();
  await school.fail('oss/downloadByAttachId', { body: { code: 500, msg: '附件已删除' } });
  await user.press(screen.getByText('维护安排.pdf'));
  await waitForToast('附件已删除');
});

test('times of attachments may be numbers', async () => {
  // The keys are listed latest first, and the list is reversed before it is sent, so the expected
  // order can only come from sorting. A missing time counts as the oldest.
  const sent = { 新: '2026-01-02 00:00:00', 旧: Date.UTC(2020, 0), 无: null };
  const attachmentInfoList = Object.entries(sent).map(([filename, addtime]) => ({ id: filename, filename, addtime }));
  await open({ attachmentInfoList: attachmentInfoList.reverse() });
  expect(screen.getAllByText(/^[新旧无]$/).map(({ props }) => props.children)).toEqual(['新', '旧', '无']);
});

test('links of the notice open outside the app', async () => {
  const user = await open();
  await user.press(screen.getByRole('link', { name: '维护公告' }));
  expect(Linking.openURL).toHaveBeenCalledWith('https://example.com/notice');
});

test('a notice that has only a title can be closed', async () => {
  const user = await open({ content: null, attachmentInfoList: null });
  await user.press(screen.getByText('关闭'));
  expect(screen.queryByText('教学平台停机维护通知')).toBeNull();
});

test('a notice that throws while rendering does not crash the app', async () => {
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  await startAs('13800000001');
  await openApp();
  await screen.findByRole('tab', { name: '首页' });
  // The dialog compares times with `localeCompare`, which a number doesn't have. It takes two
  // attachments to throw, since a list of one is never compared.
  const attachment = { filename: '名单.pdf', addtime: 1 };
  const attachmentInfoList = [attachment, attachment].map((record, index) => ({ ...record, id: `${index}` }));
  dispatch(SystemActions.setSystemNotice({ title: '通知', attachmentInfoList } as never));
  await waitUntil(({ mine }) => mine.systemNotice.title);
  expect(screen.getByRole('tab', { name: '首页' })).toBeTruthy();
  // The failed notice must not block the next one, which has to appear without a restart.
  dispatch(SystemActions.setSystemNotice({ title: '下一条通知' }));
  await screen.findByText('下一条通知');
});
