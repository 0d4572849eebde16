/*
 * Drives `uploadResource` from a picked file to a created node against a simulated school. Before
 * a test, a user signs in with limits of 10 MB for files and 20 MB for videos; many tests then
 * delay or break requests to the store, which receives the contents. Results are read from the
 * calls to `create`, the names in `home.uploads` and the toast text in `home.remindSetting`.
 */
import { NativeModules } from 'react-native';
import { AuthActions, HomeActions } from '#/actions';
import type { Course, NewNode } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { dispatch, dispatchAsync, readState } from '#/session/session';
import { loginOut } from '#/session/signOut';
import { startAs, waitForToast, waitUntil } from '../../test/app';
import { school } from '../../test/school';
import '../../test/xhr';
import { uploadResource } from './uploadResource';

const MEGABYTE = 1024 * 1024;
/**
 * The claimed size may differ from the seven bytes in the file, so limits can be tried without
 * large files; `uploadResource` compares only this number.
 */
const picked = (name: string, type: string, size?: number) => {
  const file = new File(['content'], name, { type });
  return { uri: `file:///cache/${name}`, name, type, size: size ?? file.size, file };
};
const shown = () => readState(({ home }) => home.remindSetting.content);
const uploads = () => readState(({ home }) => home.uploads.map(({ name }) => name));
const create = jest.fn(async (_: NewNode) => ({ success: true as const, data: undefined }));

beforeEach(async () => {
  create.mockClear();
  await startAs('13800000001');
  dispatch(AuthActions.setUser({ fileCapacity: { perFileSize: 10, perVideoFileSize: 20 } }));
});

test('two files upload in parallel and become nodes; the indicator shows both, and there is no toast', async () => {
  await school.delay('store', 500);
  const slow = uploadResource(picked('报告.docx', 'application/octet-stream', 10 * MEGABYTE - 1), create);
  // The document has to reach the store before the video starts, so that the delay holds up the
  // document and the video overtakes it.
  await waitUntil(async () => (await school.requests('store')).length);
  // 15 MB is too much for a file but not for a video, so this passes only if `video/mp4` selects
  // the video limit.
  const film = uploadResource(picked('实验.mp4', 'video/mp4', 15 * MEGABYTE), create);
  // Nothing is awaited between the second call and this check, so a name has to be listed before
  // `uploadResource` first yields.
  expect(uploads()).toEqual(['报告.docx', '实验.mp4']);
  await film;
  expect(uploads()).toEqual(['报告.docx']);
  await slow;
  expect(uploads()).toEqual([]);
  expect(shown()).toBe('');

  // `create` is called in the order in which uploads end, so the video comes first.
  const [[video], [node]] = create.mock.calls as [[NewNode], [NewNode]];
  expect(video).toMatchObject({ type: 9, name: '实验.mp4' });
  const { video_id } = (video.info ?? {}) as { video_id: string };
  expect(await HomeApi.video_auth({ video_id })).toMatchObject({ data: { play_auth: expect.any(String) } });
  const mimetype = 'application/vnd.openxmlformats-officedocument.wordprocessingml.document';
  const files = [{ id: expect.any(String), filename: '报告.docx', mimetype }];
  expect(node).toEqual({ type: 6, name: '报告.docx', files });
  const [{ id }] = node.files as [{ id: string }];
  const address = await HomeApi.sourceInfo({ quote_id: id });
  expect(await (await fetch(address?.success ? address.data.url : '')).text()).toBe('content');
});

test('a file is added to the course where its upload began, under a free name, even if another one is open by then', async () => {
  const open = async (id: string) => {
    dispatch(HomeActions.setCourse({ id, role: 3 } as Course));
    await dispatchAsync(HomeActions.getGroupResources({ group_id: id }));
  };
  const upload = async () => {
    await open('math');
    const place = { group_id: 'math', parent_id: 'math-root' };
    // Keeps the upload running while art is opened below; `place` is fixed already, so the node
    // still belongs to math.
    await school.delay('store', 300);
    const end = uploadResource(picked('教学进度.pdf', 'application/pdf'), (node) =>
      dispatchAsync(HomeActions.createGroupResource({ ...place, node })),
    );
    await open('art');
    await end;
  };
  // The answer to the creation is lost, too.
  await school.fail('resource/addResource', { unheard: true });
  await upload();
  await waitForToast('资源创建成功');
  expect(readState(({ home }) => home.courseResources.filter(({ name }) => name.startsWith('教学进度')))).toEqual([]);
  const listed = await HomeApi.queryCourseResources({ group_id: 'math' });
  const names = listed?.success && listed.data.map(({ name }) => name).filter((name) => name.startsWith('教学进度'));
  // Math had a file of this name before, hence the (1). Creating the node again after the lost
  // answer would show as a third entry.
  expect(names).toEqual(['教学进度.pdf', '教学进度(1).pdf']);
});

test('an upload that ends after the user has signed out creates nothing, and shows no toast', async () => {
  await school.delay('store', 300);
  const upload = uploadResource(picked('a.pdf', 'application/pdf'), create);
  // The contents must be on their way before the user signs out. The upload then still ends, and
  // comparing `user()` with `sender` keeps `create` from being called.
  await waitUntil(async () => (await school.requests('store')).length);
  loginOut();
  await upload;
  expect(create).not.toHaveBeenCalled();
  expect(shown()).toBe('');
});

// The limit itself is already too much: 10 * 1048576 = 10485760 bytes are refused, one byte less
// would pass.
test.each([
  ['a file as large as the limit', picked('a.pdf', 'application/pdf', 10 * MEGABYTE), '上传文件大小限制为10M'],
  ['a video as large as the limit', picked('a.mp4', 'video/mp4', 20 * MEGABYTE), '上传视频大小限制为20M'],
])('%s is not sent', async (_, file, told) => {
  await uploadResource(file, create);
  expect(shown()).toBe(told);
  expect(await school.requests('disk/files')).toHaveLength(0);
});

test('a file of an unknown type is uploaded, too; Android needs to be given one', async () => {
  await uploadResource(picked('实验数据', ''), create);
  expect(create).toHaveBeenCalledTimes(1);

  // A standard `FormData` throws when a file name comes with anything but a Blob, while React
  // Native takes a plain object with uri, name and type. Replacing `append` shows what a phone
  // would pass.
  const append = jest.spyOn(FormData.prototype, 'append').mockImplementation(() => undefined);
  await uploadResource({ ...picked('实验数据', ''), file: undefined }, create);
  const type = 'application/octet-stream';
  expect(append).toHaveBeenLastCalledWith('file', expect.objectContaining({ type }), '实验数据');
});

test('without a known limit, the server decides', async () => {
  dispatch(AuthActions.setUser({ fileCapacity: undefined }));
  await uploadResource(picked('a.pdf', 'application/pdf', 201 * MEGABYTE), create);
  expect(shown()).toBe('a.pdf上传失败：用户磁盘空间大小数量超过上限。');
});

test.each([
  ['a.pdf', 'application/pdf', { status: 403 }],
  ['a.pdf', 'application/pdf', { drop: true }],
  ['a.mp4', 'video/mp4', { status: 403 }],
  ['a.mp4', 'video/mp4', { body: '<html>' }],
])('a failed upload of %s creates nothing, and the toast names the file', async (name, type, trouble) => {
  await school.fail('store', trouble);
  await uploadResource(picked(name, type), create);
  expect(create).not.toHaveBeenCalled();
  // For a video, a failed `uploadVod` leaves no answer at all, and `toastFailure` then gives
  // `UNREACHABLE` as the reason.
  expect(shown()).toBe(`${name}上传失败：网络请求失败，请检查网络！`);
});

test.each([
  ['arrives', async () => {}, 1],
  ['is cut off', () => Promise.reject(new Error('cut off')), 0],
])('phones upload a video with the native uploader: it %s', async (_, send, made) => {
  const uploadVod = jest.fn(send);
  NativeModules.AliUploadManager = { uploadVod };
  try {
    await uploadResource(picked('a.mp4', 'video/mp4'), create);
  } finally {
    delete NativeModules.AliUploadManager;
  }
  expect(create).toHaveBeenCalledTimes(made);
  const file = { name: 'a.mp4', uri: '/cache/a.mp4' };
  expect(uploadVod).toHaveBeenCalledWith(expect.any(String), expect.any(String), file);
});
