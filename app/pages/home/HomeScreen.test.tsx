/*
 * Runs the app against a simulated school server and checks what the home tab loads at the start,
 * on a pull, on a return to the foreground, and after requests or the network have failed. Several
 * tests count the requests for a path, because what matters there is what is asked for and how
 * often.
 */
import { waitFor } from '@testing-library/react-native';
import { AppState, type AppStateStatus } from 'react-native';
import { readState } from '#/session/session';
import { openApp, pullToRefresh, startAs, waitForIdle, waitUntil } from '../../../test/app';
import { setNetwork } from '../../../test/native';
import { school } from '../../../test/school';

/** The app's listeners for moving between background and foreground. */
const appStateListeners = new Set<(state: AppStateStatus) => void>();
// Collects the listeners in the set instead of registering them, so a test can play a change of
// the app's state by calling them. The set is emptied first, or listeners of an earlier test would
// be called as well.
beforeEach(() => {
  appStateListeners.clear();
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_, listener) => {
    appStateListeners.add(listener as never);
    return { remove: () => appStateListeners.delete(listener as never) } as never;
  });
});

/**
 * Gives the requests for a path once there are at least the given number. The list is read again
 * after the check, so a length test on the result also notices extra requests that have arrived by
 * then.
 */
const waitForRequests = (path: string, times: number) =>
  waitUntil(async () => (await school.requests(path)).length >= times && (await school.requests(path)));

test('teachers see how many courses they teach before those they study', async () => {
  // The numbers for t are added up, 2 + 1 = 3, and s3 alone gives the 5.
  await school.fail('mySiteCountNum', { body: { code: 0, result: { t1: 2, t2: 1, s3: 5 } } });
  await startAs('13800000001');
  const { screen } = await openApp();
  await screen.findByText('3');
  // The tabs come after them, with the number of messages.
  const figures = screen.getAllByText(/^(\d+|授课课程|学习课程)$/).map(({ children }) => children.join());
  expect(figures.slice(0, 4)).toEqual(['3', '授课课程', '5', '学习课程']);
});

test('a user without a name and a school is called 自由用户 and has no choice of spaces', async () => {
  await startAs('13800000041');
  await school.change('accounts', '1008', { nickname: '' });
  const { screen } = await openApp();
  await waitUntil(({ auth }) => auth.user.userId);
  await screen.findByText('自由用户');
  expect(screen.getByRole('button', { name: '扫一扫' })).toBeTruthy();
  expect(screen.queryByRole('button', { name: '我的Orvia空间' })).toBeNull();
  // The figure can stand there as a placeholder until the counts arrive, so its absence has to be
  // waited for.
  await waitFor(() => expect(screen.queryByText('授课课程')).toBeNull());
});

test('pull to refresh reloads all but the urgent notice; returning to the foreground refreshes the token once', async () => {
  await startAs('13800000011');
  const { screen } = await openApp();
  // A refresh counts the messages only after the request for the user has ended, so the number of
  // these requests tells how many refreshes have come that far.
  await waitForRequests('un_read_count', 1);
  pullToRefresh(await screen.findByText('发现'));
  await waitForRequests('un_read_count', 2);
  // The notice was answered at the start and is no longer due, so the pull does not ask for it
  // again.
  expect(await school.requests('lastestUrgentNotice')).toHaveLength(1);
  expect(await school.requests('mySiteCountNum')).toHaveLength(2);

  // Plays a trip to the background and back. Of the two changes, only the second may ask for a
  // token.
  for (const state of ['background', 'active'] as const) for (const notify of appStateListeners) notify(state);
  expect(await waitForRequests('oauth2/token', 1)).toHaveLength(1);
});

test('the unread messages are counted when the app returns to the foreground, on any tab', async () => {
  await startAs('13800000011');
  const { screen, user } = await openApp();
  await waitForRequests('un_read_count', 1);
  await user.press(await screen.findByText('我的'));
  // The user has left the home tab by now, so the count has to come from a listener that outlives
  // the switch of tabs.
  for (const notify of appStateListeners) notify('active');
  await waitForRequests('un_read_count', 2);
});

test('what the app asks for by itself, at first and when it returns to the foreground, fails without a toast', async () => {
  await startAs('13800000011');
  const refusal = { success: false, code: 400999, message: '服务异常' };
  for (const path of ['oauth2/info', 'auth/store', 'iresource/config', 'usersig'])
    await school.fail(path, { body: refusal });
  await openApp();
  await waitForRequests('un_read_count', 1);
  // A toast could come late, so its text is read only when the app has nothing left to do.
  await waitForIdle();
  expect(readState(({ home }) => home.remindSetting.content)).toBe('');
  const paths = ['oauth2/token', 'ta_node/version', 'un_read_count'];
  // These paths may have been asked for at the start already. Waiting for one more than before
  // proves that the return to the foreground sent the request, and so met the refusal.
  const before = await Promise.all(paths.map(async (path) => (await school.requests(path)).length));
  for (const path of paths) await school.fail(path, { body: refusal, times: 9 });
  for (const notify of appStateListeners) notify('active');
  for (const [index, path] of paths.entries()) await waitForRequests(path, (before[index] ?? 0) + 1);
  await waitForIdle();
  expect(readState(({ home }) => home.remindSetting.content)).toBe('');
});

test('if the course counts fail to load, a press retries, and no 0 is shown', async () => {
  await startAs('13800000001');
  await school.fail('mySiteCountNum', { drop: true });
  const { screen, user } = await openApp();
  const retry = await screen.findByText('课程数量加载失败，重新加载');
  // A count that could not be loaded must not look like a user without courses.
  expect(screen.queryByText('0')).toBeNull();
  await user.press(retry);
  await screen.findAllByText(/^\d+$/);
});

test('a request that fails does not prevent the others', async () => {
  await startAs('13800000011');
  await school.fail('currentUserInfo', { drop: true });
  await school.fail('lastestUrgentNotice', { drop: true });
  const { screen } = await openApp();
  // The unread messages are counted although the request for the user was dropped.
  await waitForRequests('un_read_count', 1);
  const discover = await screen.findByText('发现');
  pullToRefresh(discover);
  // The start skipped the notice because it had no answer for the user. The first pull therefore
  // sends the first request for it; that one is dropped, the notice stays due, and the second pull
  // asks again.
  await waitForRequests('lastestUrgentNotice', 1);
  pullToRefresh(discover);
  await waitForRequests('lastestUrgentNotice', 2);
});

test('an app that was started offline loads everything once the network is back', async () => {
  await startAs('13800000001');
  await school.fail('mySiteCountNum', { drop: true });
  await school.fail('currentUserInfo', { drop: true });
  const { screen } = await openApp();
  await screen.findByText('课程数量加载失败，重新加载');
  setNetwork(false);
  // Neither a press nor a pull follows, so the change of the network alone has to bring back the
  // counts, the user and the notice.
  setNetwork(true);
  await screen.findAllByText(/^\d+$/);
  await waitForRequests('un_read_count', 1);
  // One request is right here: the start asked for no notice without the user, and the
  // reconnection must not ask twice.
  expect(await waitForRequests('lastestUrgentNotice', 1)).toHaveLength(1);
});
