import { NativeModules } from 'react-native';
import { AuthActions } from '#/actions';
import { HomeApi } from '#/net/api';
import { put, select } from '#/session/session';
import { startAs, until } from '../../test/app';
import { school } from '../../test/school';
import { hurry } from '../../test/timers';
import '../../test/xhr';
import { uploadResource } from './uploadResource';

const MEGABYTE = 1024 * 1024;
const picked = (name: string, type: string, size?: number) => {
  const file = new File(['content'], name, { type });
  return { uri: `file:///cache/${name}`, name, type, size: size ?? file.size, file };
};
const shown = () => select(({ home }) => home.remindSetting.content);

beforeEach(async () => {
  await startAs('13800000001');
  put(AuthActions.setUser({ fileCapacity: { perFileSize: 10, perVideoFileSize: 20 } }));
});

test('a file arrives and becomes a node, however long that takes', async () => {
  // Busy toasts end after six seconds unless they are told otherwise.
  hurry(6000);
  await school.delay('store', 500);
  const upload = uploadResource(picked('报告.docx', 'application/octet-stream', 10 * MEGABYTE - 1));
  await until(async () => (await school.requests('store')).length);
  expect(shown()).toBe('正在创建资源...');
  const node = await upload;
  const mimetype = 'application/vnd.openxmlformats-officedocument.wordprocessingml.document';
  expect(node).toEqual({
    type: 6,
    name: '报告.docx',
    files: [{ id: expect.any(String), filename: '报告.docx', mimetype }],
  });
  const [{ id }] = (node?.files ?? []) as [{ id: string }];
  const address = await HomeApi.sourceInfo({ quote_id: id });
  expect(await (await fetch(address?.success ? address.data.url : '')).text()).toBe('content');
  expect(shown()).toBe('');
});

test('a video arrives at the video service', async () => {
  const node = await uploadResource(picked('实验.mp4', 'video/mp4', 15 * MEGABYTE));
  const { video_id } = (node?.info ?? {}) as { video_id: string };
  expect(node).toMatchObject({ type: 9, name: '实验.mp4' });
  expect(await HomeApi.video_auth({ video_id })).toMatchObject({ data: { play_auth: expect.any(String) } });
});

test.each([
  ['a file as large as the limit', picked('a.pdf', 'application/pdf', 10 * MEGABYTE), '上传文件大小限制为10M'],
  ['a video as large as the limit', picked('a.mp4', 'video/mp4', 20 * MEGABYTE), '上传视频大小限制为20M'],
  ['a file of no known kind', picked('a', ''), '当前设备不支持该类文件的上传'],
])('%s is not sent', async (_, file, told) => {
  expect(await uploadResource(file)).toBeUndefined();
  expect(shown()).toBe(told);
  expect(await school.requests('disk/files')).toHaveLength(0);
});

test('where no limit is known, the school decides', async () => {
  put(AuthActions.setUser({ fileCapacity: undefined }));
  expect(await uploadResource(picked('a.pdf', 'application/pdf', 201 * MEGABYTE))).toBeUndefined();
  expect(shown()).toBe('用户磁盘空间大小数量超过上限。');
});

test.each([
  ['file', 'a.pdf', 'application/pdf', { status: 403 }, ''],
  ['file', 'a.pdf', 'application/pdf', { drop: true }, '网络请求失败，请检查网络！'],
  ['video', 'a.mp4', 'video/mp4', { status: 403 }, ''],
  ['video', 'a.mp4', 'video/mp4', { drop: true }, '网络请求失败，请检查网络！'],
])('of a %s that does not arrive nothing is made', async (_, name, type, trouble, told) => {
  await school.fail('store', trouble);
  expect(await uploadResource(picked(name, type))).toBeUndefined();
  expect(shown()).toBe(told);
});

test.each([
  ['arrives', async () => {}, 9],
  ['is cut off', () => Promise.reject(new Error('cut off')), undefined],
])('phones hand a video to the uploader of the service: it %s', async (_, send, type) => {
  const uploadVod = jest.fn(send);
  NativeModules.AliUploadManager = { uploadVod };
  try {
    expect((await uploadResource(picked('a.mp4', 'video/mp4')))?.type).toBe(type);
  } finally {
    delete NativeModules.AliUploadManager;
  }
  const file = { name: 'a.mp4', uri: '/cache/a.mp4' };
  expect(uploadVod).toHaveBeenCalledWith(expect.any(String), expect.any(String), file);
});
