import dayjs from 'dayjs';
import { SystemActions } from '#/actions';
import { put, select } from '#/session/session';
import { quiet, startAs, until } from '../../../test/app';
import { school } from '../../../test/school';

jest.mock('expo-application', () => ({ ...jest.requireActual('expo-application'), nativeBuildVersion: '7' }));

beforeEach(() => startAs('13800000001'));
const settled = (path: string) => until(async () => (await school.requests(path)).length > 0);

test('only a higher build number is a newer version', async () => {
  await school.change('versions', 'android', { version_code: 7 });
  put(SystemActions.checkVersionUpdate(true));
  await until(({ home }) => home.alertDialog.content === '已经是最新版本了');
  expect(select(({ mine }) => mine.checkVersionInfo)).toEqual({});

  await school.change('versions', 'android', { version_code: 10 });
  put(SystemActions.checkVersionUpdate(false));
  expect(await until(({ mine }) => mine.checkVersionInfo.version_code)).toBe(10);
});

test('a notice counts until its end', async () => {
  const end = (minutes: number) => ({ endTime: dayjs().add(minutes, 'minute').format('YYYY-MM-DD HH:mm:ss') });
  await school.change('notices', 'notice', end(-1));
  put(SystemActions.systemNotice());
  await settled('lastestUrgentNotice');
  await quiet();
  expect(select(({ mine }) => mine.systemNotice)).toEqual({});

  await school.change('notices', 'notice', end(1));
  put(SystemActions.systemNotice());
  expect(await until(({ mine }) => mine.systemNotice.title)).toBe('教学平台停机维护通知');
});
