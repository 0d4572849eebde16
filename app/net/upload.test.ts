/*
 * Uploads files and videos to the test school and its store, and checks that they count as stored
 * only once every step has succeeded. Each test signs in anew, then delays or fails one step and
 * looks at the result, the toast and the number of requests that reached the store.
 */
import { readState, session } from '#/session/session';
import { startAs } from '../../test/app';
import { school } from '../../test/school';
import { shortenTimeouts } from '../../test/timers';
import '../../test/xhr';
import { HomeApi } from './api';
import { uploadFileToOss, uploadVod } from './upload';

/**
 * 200,000 characters, or 600,000 bytes in UTF-8.
 */
const text = '教学进度'.repeat(50_000);
const picked = (name = '进度 表.txt', content = text) => {
  // The size is taken from the `File`, since it counts bytes: for Chinese text it is larger than
  // the length of the string.
  const file = new File([content], name, { type: 'text/plain' });
  return { uri: 'blob:', name, type: file.type, size: file.size, file };
};

beforeEach(() => startAs('13800000001'));

test('a large file reaches the store without the tokens of the user, and can be fetched', async () => {
  session.access_group_token = 'visitor';
  // The store answers after 700, later than the shortened limit of `request`. The upload must
  // therefore not depend on that limit.
  shortenTimeouts(10_000, 500);
  await school.delay('store', 700);
  const stored = await uploadFileToOss('upload-1', picked());
  expect(stored).toMatchObject({ data: { filename: '进度 表.txt', mimetype: 'text/plain' } });

  const [form] = await school.requests('store');
  expect(Object.keys(form?.headers ?? {})).not.toContain('authorization');
  // The order counts as well: `file` comes last, because OSS ignores form fields that follow it.
  expect(Object.keys(form?.body as object)).toEqual([
    'x:id',
    'x:user_id',
    'key',
    'OSSAccessKeyId',
    'policy',
    'signature',
    'callback',
    'file',
  ]);
  const address = await HomeApi.sourceInfo({ quote_id: stored?.success ? stored.data.id : '' });
  expect(await (await fetch(address?.success ? address.data.url : '')).text()).toBe(text);
});

// Each row gives the failing path, the trouble and the toast. The store can also answer with a
// refusal by the school, whose code then decides the text instead of the general network message.
test.each([
  ['the school refuses it', 'disk/files', { body: { success: false, code: 70006 } }, '用户磁盘空间大小数量超过上限。'],
  ['the store refuses it', 'store', { status: 403, body: '<Error/>' }, '网络请求失败，请检查网络！'],
  ['a captive portal responds', 'store', { body: '<html>' }, '网络请求失败，请检查网络！'],
  ['the school refuses it once stored', 'store', { body: { success: false, code: 50001 } }, '没有权限。'],
  ['the connection breaks', 'store', { drop: true }, '网络请求失败，请检查网络！'],
])('a file does not count as stored when %s', async (_, path, trouble, shown) => {
  await school.fail(path, trouble);
  expect((await uploadFileToOss('upload-1', picked()))?.success).toBeFalsy();
  expect(readState(({ home }) => home.remindSetting.content)).toBe(shown);
  // A refusal at `disk/files` comes before anything is sent to the store; in the other rows the
  // file is sent once and not repeated.
  expect(await school.requests('store')).toHaveLength(path === 'store' ? 1 : 0);
});

test('an upload without progress times out', async () => {
  // Uploads have a longer limit than requests. Cut from 60,000 to 300, it passes well before the
  // store answers after 3,000.
  shortenTimeouts(60_000, 300);
  await school.delay('store', 3000);
  expect(await uploadFileToOss('upload-1', picked())).toBeUndefined();
  expect(readState(({ home }) => home.remindSetting.content)).toBe('网络连接超时！');
});

test('a video can be played once it has arrived', async () => {
  // The size of 4 matches the content "film" that is uploaded below.
  const permit = await HomeApi.video_auth_vod({ title: 'lesson', file_name: 'lesson.mp4', file_size: 4 });
  if (!permit?.success) throw new Error('no permit');
  const { video_id, upload_auth, upload_address } = permit.data;
  expect(await HomeApi.video_auth({ video_id })).toMatchObject({ data: { video_id } });
  // A forged permit must fail without using up the real one, which the next line needs.
  expect(await uploadVod('forged', upload_address, picked('lesson.mp4', 'film'))).toBe(false);
  expect(await uploadVod(upload_auth, upload_address, picked('lesson.mp4', 'film'))).toBe(true);
  expect(await HomeApi.video_auth({ video_id })).toMatchObject({ data: { play_auth: expect.any(String) } });
});
