import { waitFor } from '@testing-library/react-native';
import { AppState, type AppStateStatus } from 'react-native';
import { openApp, pullDown, startAs, waitUntil } from '../../../test/app';
import { setNetwork } from '../../../test/native';
import { school } from '../../../test/school';

/** The phone tells the app that it comes to the front. */
const phone = new Set<(state: AppStateStatus) => void>();
beforeEach(() => {
  phone.clear();
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => {
    phone.add(listener as never);
    return { remove: () => phone.delete(listener as never) } as never;
  });
});

const asked = (path: string, times: number) =>
  waitUntil(async () => (await school.requests(path)).length >= times && (await school.requests(path)));

test('teachers see how many courses they teach before those they study', async () => {
  await school.fail('mySiteCountNum', { body: { code: 0, result: { t1: 2, t2: 1, s3: 5 } } });
  await startAs('13800000001');
  const { screen } = await openApp();
  await screen.findByText('3');
  // What follows are the tabs, with the number of messages.
  const figures = screen.getAllByText(/^(\d+|授课课程|学习课程)$/).map(({ children }) => children.join());
  expect(figures.slice(0, 4)).toEqual(['3', '授课课程', '5', '学习课程']);
});

test('somebody without a name and a school is a free user with one space', async () => {
  await startAs('13800000041');
  await school.change('accounts', '1008', { nickname: '' });
  const { screen } = await openApp();
  await waitUntil(({ auth }) => auth.user.userId);
  await screen.findByText('自由用户');
  expect(screen.getByRole('button', { name: '扫一扫' })).toBeTruthy();
  expect(screen.queryByRole('button', { name: '我的Orvia空间' })).toBeNull();
  await waitFor(() => expect(screen.queryByText('授课课程')).toBeNull());
});

test('pulling loads everything anew but the urgent notice; coming back renews the sign-in once', async () => {
  await startAs('13800000011');
  const { screen } = await openApp();
  await asked('un_read_count', 1);
  pullDown(await screen.findByText('发现'));
  await asked('un_read_count', 2);
  expect(await school.requests('lastestUrgentNotice')).toHaveLength(1);
  expect(await school.requests('mySiteCountNum')).toHaveLength(2);

  for (const state of ['background', 'active'] as const) for (const tell of phone) tell(state);
  expect(await asked('oauth2/token', 1)).toHaveLength(1);
});

test('messages that came while the app was away are counted when it comes back, on any tab', async () => {
  await startAs('13800000011');
  const { screen, user } = await openApp();
  await asked('un_read_count', 1);
  await user.press(await screen.findByText('我的'));
  for (const tell of phone) tell('active');
  await asked('un_read_count', 2);
});

test('courses that could not be counted are not none, and a press counts them again', async () => {
  await startAs('13800000001');
  await school.fail('mySiteCountNum', { drop: true });
  const { screen, user } = await openApp();
  const retry = await screen.findByText('课程数量加载失败，重新加载');
  expect(screen.queryByText('0')).toBeNull();
  await user.press(retry);
  await screen.findAllByText(/^\d+$/);
});

test('one answer that does not come costs nobody the others', async () => {
  await startAs('13800000011');
  await school.fail('currentUserInfo', { drop: true });
  await school.fail('lastestUrgentNotice', { drop: true });
  const { screen } = await openApp();
  await asked('un_read_count', 1);
  const discover = await screen.findByText('发现');
  pullDown(discover);
  await asked('lastestUrgentNotice', 1);
  pullDown(discover);
  await asked('lastestUrgentNotice', 2);
});

test('an app that was started without its school loads everything once that answers', async () => {
  await startAs('13800000001');
  await school.fail('mySiteCountNum', { drop: true });
  await school.fail('currentUserInfo', { drop: true });
  const { screen } = await openApp();
  await screen.findByText('课程数量加载失败，重新加载');
  setNetwork(false);
  setNetwork(true);
  await screen.findAllByText(/^\d+$/);
  await asked('un_read_count', 1);
  expect(await asked('lastestUrgentNotice', 1)).toHaveLength(1);
});
