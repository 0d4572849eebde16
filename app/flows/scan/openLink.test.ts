/*
 * Opens links through `openScanned` in a test app and checks what the user gets: a pushed route, a
 * toast or a dialog. `scan` signs in, puts a mock in place of the navigator and starts the opening
 * without awaiting it, so each test waits for the outcome itself. Changed records and failing
 * requests are set up before `scan`, because the link is read at once. The last test needs no
 * link: it covers the notices shown before the camera is used.
 */
import { storage } from '#/platform/storage';
import { startAs, startFlows, waitForToast, waitUntil } from '../../../test/app';
import { mockNavigator } from '../../../test/mockNavigator';
import { school } from '../../../test/school';
import { cameraAlbumDialog, cameraScanDialog } from './notices';
import { openScanned } from './openLink';

const TEACHER = '13800000001';
const ASSISTANT = '13800000002';
/**
 * A negative count lies in the past: `days(-1)` is exactly 24 hours ago.
 */
const days = (count: number) => new Date(Date.now() + count * 24 * 60 * 60 * 1000).toISOString();

async function scan(phone: string, link: string) {
  await startAs(phone);
  const pushed = mockNavigator();
  void openScanned(`https://school.example/web/${link}`);
  // `pushed` waits for a route, but `opensNothing` looks only once. Call it after the toast or
  // dialog has appeared; before that it is true for a link that is still opening, too.
  return { pushed: () => waitUntil(() => Boolean(pushed().route)).then(pushed), opensNothing: () => !pushed().route };
}

test('a shared folder opens without documents that are in the bin', async () => {
  // `segmentsAfter` cuts off `?from=code`, so the id that is looked up is `doc-reading`.
  const { pushed } = await scan(TEACHER, 'mynote/sharing/doc-reading?from=code');
  const { documents, ...params } = await pushed();
  const item = { id: 'doc-reading', from_shared: true, root_node_id: 'doc-reading' };
  expect(params).toMatchObject({ route: 'shareDocumentFolder', title: '文件夹-课外阅读', item, root: item });
  expect((documents as { id: string }[]).map(({ id }) => id)).toEqual(['doc-history', 'doc-chapters', 'doc-chapter']);
});

// `whyNotShared` gives the first three texts. A document with `is_shared: false` would get the
// second one there, so the flow has to end earlier when `shared_at` is null.
test.each([
  ['is in the bin', { in_trash: true }, '资源已删除，无法进行预览'],
  ['is no longer shared', { is_shared: false }, '分享已失效，无法进行预览'],
  ['was shared until yesterday', { expired_at: days(-1) }, '分享已过期，无法进行预览'],
  ['was never shared', { is_shared: false, shared_at: null }, '没有权限访问此资源'],
  ['is for friends only', { share_type: 1 }, '没有权限访问此资源'],
])('a document that %s does not open', async (_, change, text) => {
  await school.change('documents', 'doc-list', change);
  const { opensNothing } = await scan(TEACHER, 'mynote/sharing/doc-list');
  await waitForToast(text);
  expect(opensNothing()).toBe(true);
});

test('the owner can open a shared document even after it has expired', async () => {
  // The same change stops the teacher in the table above. `isExpiredFor` also gets the user's id,
  // which lets the owner through.
  await school.change('documents', 'doc-list', { expired_at: days(-1) });
  const { pushed } = await scan(ASSISTANT, 'mynote/sharing/doc-list');
  expect(await pushed()).toMatchObject({ route: 'courseNoteWeb' });
});

test("one's own locked document stands in a list, which asks for the password", async () => {
  await school.change('documents', 'doc-list', { is_locked: true });
  const { pushed } = await scan(ASSISTANT, 'mynote/sharing/doc-list');
  const { item, documents } = (await pushed()) as { item: object; documents: object[] };
  expect(documents).toMatchObject([{ id: 'doc-list', parent_id: (item as { id: string }).id, is_locked: true }]);
});

test("a link opens no document out of a locked folder of one's own", async () => {
  await school.change('documents', 'doc-open', { is_locked: true });
  const { pushed } = await scan(TEACHER, 'mynote/sharing/doc-open-notes');
  expect(await pushed()).toMatchObject({ route: 'shareDocumentFolder', documents: [{ id: 'doc-open-notes' }] });
});

test('a resource opens in the role that the user has in its course, and with that course', async () => {
  const { pushed } = await scan(ASSISTANT, 'mycourse/math/resource/math-root/math-quiz');
  // The first segment after `/mycourse` is the course and the last one the resource; `math-root`
  // between them is not used. `paper_id` is a copy of the resource's `quote_id`.
  const item = { id: 'math-quiz', paper_id: 'quote-math-quiz' };
  expect(await pushed()).toMatchObject({
    route: 'courseQAWeb',
    role: 2,
    item,
    course: { id: 'math', site_id: 'site-math' },
  });
});

test.each<[string, object, object, string]>([
  ['of a course that is over and closed', { end_time: days(-1) }, {}, '课程结束后，教师关闭了对课程内容的访问'],
  ['of a task that has not begun', {}, { start_time: days(1) }, '任务开始时间：'],
])('a student can not open the resource %s by its link', async (_, course, task, reason) => {
  // With a `body`, `fail` makes the request answer with just this content. In the second row the
  // course has no `end_time`, so only the task can be the reason.
  await school.fail('group/queryGroup/math', { body: { success: true, data: { id: 'math', ...course } } });
  await school.fail('group/filed/setting', { body: { success: true, data: { end_setting: {} } } });
  await school.change('resources', 'math-film', task);
  const { opensNothing } = await scan('13800000011', 'mycourse/math/resource/math-root/math-film');
  const { content } = await waitUntil(({ home }) => home.alertDialog.visible && home.alertDialog);
  // The second reason is only the beginning of a message, hence `toContain`.
  expect(content).toContain(reason);
  expect(opensNothing()).toBe(true);
});

test.each([
  ['mynote/sharing/doc-list', 'ta_node/queryNodeAnyway'],
  ['mynote/sharing/doc-reading', 'ta_node/shared'],
  ['mycourse/math/resource/math-root/math-quiz', 'resource/qrcode/permission'],
  ['mycourse/math/resource/math-root/math-quiz', 'resource/queryResource'],
  ['mycourse/math/resource/math-root/math-quiz', 'group/queryGroup/math'],
])('scanning %s shows an error when %s does not answer', async (link, path) => {
  // Two requests are dropped, so a second attempt fails as well. Both opening functions just
  // return when an answer is missing; the toast has to come from elsewhere.
  await school.fail(path, { drop: true, times: 2 });
  await scan(ASSISTANT, link);
  await waitForToast('网络请求失败，请检查网络！');
});

test('each notice shows once on a device', async () => {
  await startFlows();
  const next = jest.fn();
  await cameraScanDialog(next);
  const { actions, hideClose } = await waitUntil(({ home }) => home.alertDialog.visible && home.alertDialog);
  expect([next.mock.calls.length, hideClose, actions.map(({ text }) => text)]).toEqual([0, true, ['知道了']]);
  actions[0]?.onPress?.();
  // The first `next` call came from the button. This time no dialog is in the way, and `next` is
  // called directly: two calls in all.
  await cameraScanDialog(next);
  expect(next).toHaveBeenCalledTimes(2);
  await cameraAlbumDialog(next);
  expect(next).toHaveBeenCalledTimes(2);
  // The album notice was shown but not confirmed, so nothing is stored for it.
  expect([await storage.get('SCAN_REMIND'), await storage.get('ALBUM_REMIND')]).toEqual(['1', null]);
});
