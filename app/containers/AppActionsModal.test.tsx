/*
 * Runs the whole app against a test school and checks what appears above its screens: dialogs for
 * versions, patches and notices, and warnings about the network and orientation. A test usually
 * sets the school's records, failures or delays first, then calls `open`, which signs in and
 * returns a function that presses a button by its name. Further checks are set off from outside,
 * by `returnToApp` for the foreground and `setNetwork` for the connection.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { reloadAppAsync } from 'expo';
import { AppState, type AppStateStatus, Dimensions, Linking } from 'react-native';
import { AuthActions, SystemActions } from '#/actions';
import type { SchoolRecord } from '#/domain/school';
import { storage } from '#/platform/storage';
import { wait } from '#/platform/wait';
import { push } from '#/session/navigation';
import { dispatch, readState } from '#/session/session';
import { openApp, startAs, waitForIdle, waitForToast, waitUntil } from '../../test/app';
import { setNetwork } from '../../test/native';
import { school } from '../../test/school';

// Patches come from the local school, as they do in a browser.
jest.mock('#/platform/updates', () => jest.requireActual('#/platform/updates.web'));
// A copy, which a test can change.
jest.mock('#/platform/hardware', () => ({ ...jest.requireActual('#/platform/hardware') }));
// The installed build is 1, so a `version_code` of 2 is offered as an update and 1 is not.
jest.mock('expo-application', () => ({ ...jest.requireActual('expo-application'), nativeBuildVersion: '1' }));

const foregroundHandlers = new Set<(state: AppStateStatus) => void>();
// Set once for all tests, so mocks may be cleared between them, but not reset. The event's name is
// ignored: whatever is registered gets `active`.
jest.mocked(AppState.addEventListener).mockImplementation((_, handler) => {
  foregroundHandlers.add(handler);
  return { remove: () => foregroundHandlers.delete(handler) };
});
const returnToApp = () => {
  for (const handler of foregroundHandlers) handler('active');
};

const open = async () => {
  await startAs('13800000001');
  const { user } = await openApp();
  await screen.findByRole('tab', { name: '首页', includeHiddenElements: true });
  // Dialogs are mounted a moment after the first screen.
  await waitForIdle();
  // The button is looked up at the time of the press. `getByRole` throws unless exactly one
  // matches, so pressing 关闭 also proves that no second dialog with such a button is open.
  return (name: string) => user.press(screen.getByRole('button', { name }));
};

test('dialogs for a version, a patch and a notice show one at a time', async () => {
  await school.change('versions', 'android', { version_code: 2 });
  await school.change('patches', 'patch', { offered: true });
  await school.change('notices', 'notice', { endTime: '2099-01-01 00:00:00' });
  const press = await open();
  await screen.findByText('发现新版本1.1.0');
  dispatch(SystemActions.systemNotice());
  // The notice has to be in the store first. Otherwise its absence from the screen could just mean
  // that it hasn't arrived yet.
  await waitUntil(({ mine }) => mine.systemNotice.title);
  expect(screen.queryByText('教学平台停机维护通知')).toBeNull();
  await press('关闭');
  await screen.findByText('教学平台停机维护通知');

  // Returning checks for versions again. With 2 still on offer, the version dialog would come back
  // and keep the patch from showing.
  await school.change('versions', 'android', { version_code: 1 });
  returnToApp();
  await screen.findByText('发现新的补丁1.0.1');
  expect(screen.queryByText('教学平台停机维护通知')).toBeNull();
  await press('关闭');
  await screen.findByText('教学平台停机维护通知');
  await press('关闭');
  // Closing has to empty the record itself, since the dialog is rendered from it.
  expect(readState(({ mine }) => mine.systemNotice)).toEqual({});
});

test('the dialog of a forced version can not be closed', async () => {
  await school.change('versions', 'android', { version_code: 2, is_forced: true, update_log: null });
  jest.mocked(Linking.openURL).mockResolvedValue(true);
  const press = await open();
  await screen.findByText('发现新版本1.1.0');
  expect(screen.queryByText('关闭')).toBeNull();
  await press('前往更新');
  expect(Linking.openURL).toHaveBeenCalledWith('https://example.com/orvia.apk');
  // Leaving for the download proves no update, so the dialog must still be there when the user
  // comes back.
  expect(screen.getByText('发现新版本1.1.0')).toBeTruthy();
});

describe('a patch', () => {
  // The columns are the name, the changes to the patch, the dialog's title and whether it can be
  // closed. The second row's `metaInfo` is broken JSON, so its `is_silent` must have no effect and
  // the dialog still shows.
  test.each([
    ['is optional by default', {}, '发现新的补丁1.0.1', true],
    ['with invalid meta data is optional', { metaInfo: '{is_silent: true' }, '发现新的补丁1.0.1', true],
    ['that is forced can not be closed', { metaInfo: '{"is_force": true}' }, '发现新的补丁1.0.1', false],
    ['for a newer app can not be closed', { expired: true }, '温馨提示', false],
  ])('%s', async (_, patch, title, closable) => {
    await school.change('patches', 'patch', { offered: true, ...patch });
    await open();
    returnToApp();
    await screen.findByText(title);
    expect(screen.queryAllByText('关闭')).toHaveLength(closable ? 1 : 0);
    expect(screen.getByText('在线更新')).toBeTruthy();
  });

  test('that is silent installs without a dialog', async () => {
    await school.change('patches', 'patch', { offered: true, metaInfo: '{"is_silent": true}' });
    await open();
    returnToApp();
    // Waits for the patch to be stored, as a dialog could still appear before that.
    await waitUntil(async () => (await storage.get('PATCH')) === 'patch');
    expect(screen.queryByText('在线更新')).toBeNull();
  });

  test('can be downloaded again after a failure', async () => {
    await school.change('patches', 'patch', { offered: true, metaInfo: '{"is_force": true}' });
    // Drops just the first download, so the second press of 在线更新 succeeds.
    await school.fail('patches/code', { drop: true, times: 1 });
    const press = await open();
    returnToApp();
    await screen.findByText('在线更新');
    // The next check gets no response: the patch stays on offer.
    await school.fail('patches/latest', { drop: true, times: 1 });
    returnToApp();
    // The failed check must have reached the school before the button is pressed, or the test
    // would say nothing about what it leaves behind.
    await waitUntil(async () => (await school.requests('patches/latest')).length === 2);
    await waitForIdle();
    await press('在线更新');
    await waitForToast('下载失败');
    await press('在线更新');
    await screen.findByText('下载完毕，是否重新启动应用完成更新？');
    await press('立即更新');
    expect(reloadAppAsync).toHaveBeenCalled();
  });

  test('asks before it ends a form, which can be finished first', async () => {
    await school.change('patches', 'patch', { offered: true, metaInfo: '{"is_force": true}' });
    const press = await open();
    push('userReflect');
    // The typed title is what makes the form unfinished, and so brings up the question before the
    // restart.
    await fireEvent.changeText(await screen.findByPlaceholderText('请输入标题'), '打不开');
    // The counts are totals for the test: staying leaves 0 restarts, and leaving in the second
    // pass makes it 1.
    for (const [answer, restarts] of [
      ['继续填写', 0],
      ['离开', 1],
    ] as const) {
      returnToApp();
      await screen.findByText('在线更新');
      await press('在线更新');
      await screen.findByText('下载完毕，是否重新启动应用完成更新？');
      await press('立即更新');
      await screen.findByText('填写的内容还没有提交，离开后会丢失。是否离开？');
      await press(answer);
      expect(screen.queryByText('在线更新')).toBeNull();
      expect(reloadAppAsync).toHaveBeenCalledTimes(restarts);
      // Forgets the downloaded patch, so that the next pass is offered it again.
      await storage.remove('PATCH');
    }
  });

  test('whose dialog was closed during the download is offered again', async () => {
    await school.change('patches', 'patch', { offered: true });
    // Keeps the download running long enough to close the dialog and return to the app meanwhile.
    await school.delay('patches/code', 500);
    const press = await open();
    returnToApp();
    await screen.findByText('在线更新');
    await press('在线更新');
    expect(screen.queryByText('在线更新')).toBeNull();
    await press('关闭');
    returnToApp();
    await screen.findByText('发现新的补丁1.0.1');
    expect(screen.getByText('在线更新')).toBeTruthy();
    // 在线更新 was pressed once, so this question comes from the first download, which closing the
    // dialog did not stop.
    await screen.findByText('下载完毕，是否重新启动应用完成更新？');
  });
});

describe('versions and the network', () => {
  /** How often the app has checked for a new version. The connection check uses the same path without a device. */
  const checks = async () => (await school.requests('ta_node/version')).filter(({ query }) => query.device).length;
  // Passes as soon as the count fits. A test that expects no further check therefore waits for
  // idle first.
  const expectChecks = (times: number) => waitFor(async () => expect(await checks()).toBe(times));

  test('the app checks for a new version at each school, and whenever it returns to the foreground', async () => {
    await open();
    await expectChecks(1);
    const config = readState(({ auth }) => auth.schoolConfig) as SchoolRecord;
    // A new object with the same content: the effect runs again, but the serialized record equals
    // the last one checked.
    dispatch(AuthActions.schoolConfig(structuredClone(config)));
    await waitForIdle();
    await expectChecks(1);
    dispatch(AuthActions.schoolConfig({ ...config, school: { code: 'other', name: '其他机构' } }));
    await expectChecks(2);
    returnToApp();
    await expectChecks(3);
  });

  test('a lost network shows a notice, and its return triggers a single version check', async () => {
    await open();
    await expectChecks(1);
    for (const connected of [false, true, false, true, false]) {
      setNetwork(connected);
      await waitForIdle();
    }
    await screen.findByText('检测到当前网络不可用！');
    setNetwork(true);
    await waitFor(() => expect(screen.queryByText('检测到当前网络不可用！')).toBeNull());
    // A returning network starts a timer of 1000 ms and clears the one before, so quick changes
    // end in one check. After 1200 ms it has run: one check from the start and one from here make
    // 2.
    await wait(1200);
    await expectChecks(2);
  });

  test('an unreachable server shows a notice', async () => {
    await open();
    await expectChecks(1);
    // One path may fail alone.
    await school.fail('ta_node/version', { drop: true });
    setNetwork(true);
    await wait(1200);
    await waitForIdle();
    expect(screen.queryByText('连接到Orvia服务器失败！')).toBeNull();
    // Now the second path fails as well, which makes the server count as unreachable. After two
    // drops it answers again, so the last `setNetwork` can clear the notice.
    await school.fail('jx-iresource', { drop: true, times: 2 });
    setNetwork(true);
    await screen.findByText('连接到Orvia服务器失败！', {}, { timeout: 3000 });
    setNetwork(true);
    await waitFor(() => expect(screen.queryByText('连接到Orvia服务器失败！')).toBeNull());
  });
});

test.each(['isPhone', 'isTablet'])('a start in landscape shows a warning (%s)', async (device) => {
  // Both flags are set to false first, so that the named device alone brings up the warning.
  Object.assign(jest.requireMock('#/platform/hardware'), { isPhone: false, isTablet: false, [device]: true });
  const window = { width: 900, height: 600, scale: 1, fontScale: 1 };
  // Must come before `open`: the app compares width and height once, when it mounts, and 900 > 600
  // counts as landscape.
  const spy = jest.spyOn(Dimensions, 'get').mockReturnValue(window);
  await open();
  await screen.findByText(/^检测到App进入时为横屏访问/);
  spy.mockRestore();
});
