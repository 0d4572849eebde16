/*
 * Checks when the app reports a newer version and when it shows a notice. Both tests change a
 * record of the test school, dispatch the action and look at what reaches the state, first for the
 * case that must leave it empty.
 */
import dayjs from 'dayjs';
import { SystemActions } from '#/actions';
import { dispatch, readState } from '#/session/session';
import { startAs, waitForIdle, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

// Fixes the installed build at 7, so the versions below can be equal or higher.
jest.mock('expo-application', () => ({ ...jest.requireActual('expo-application'), nativeBuildVersion: '7' }));

beforeEach(() => startAs('13800000001'));
const settled = (path: string) => waitUntil(async () => (await school.requests(path)).length > 0);

test('only a higher build number is a newer version', async () => {
  await school.change('versions', 'android', { version_code: 7 });
  dispatch(SystemActions.checkVersionUpdate(true));
  await waitUntil(({ home }) => home.alertDialog.content === '已经是最新版本了');
  expect(readState(({ mine }) => mine.checkVersionInfo)).toEqual({});

  // As text, "10" would sort before "7"; only a comparison of numbers finds it newer.
  await school.change('versions', 'android', { version_code: 10 });
  dispatch(SystemActions.checkVersionUpdate(false));
  expect(await waitUntil(({ mine }) => mine.checkVersionInfo.version_code)).toBe(10);
});

test('a notice counts until its end', async () => {
  const end = (minutes: number) => ({ endTime: dayjs().add(minutes, 'minute').format('YYYY-MM-DD HH:mm:ss') });
  await school.change('notices', 'notice', end(-1));
  dispatch(SystemActions.systemNotice());
  await settled('lastestUrgentNotice');
  // The request has arrived, but its answer may not have been handled yet. Checking at once would
  // find the state empty in any case.
  await waitForIdle();
  expect(readState(({ mine }) => mine.systemNotice)).toEqual({});

  await school.change('notices', 'notice', end(1));
  dispatch(SystemActions.systemNotice());
  expect(await waitUntil(({ mine }) => mine.systemNotice.title)).toBe('教学平台停机维护通知');
});
