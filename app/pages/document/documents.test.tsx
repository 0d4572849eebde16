/*
 * Drives the document screens through the whole app, with presses and typed text, against a test
 * school that answers the requests. Most tests prepare the school's data, call open, and then
 * check the screen, the store or the number of requests. Data needed at the first load has to be
 * changed before open. Failures are set up just before the step that should meet them.
 */
import { screen } from '@testing-library/react-native';
import { setStringAsync } from 'expo-clipboard';
import { HomeActions } from '#/actions';
import { nodeOf, topLevelOf } from '#/domain/tree';
import { openScanned } from '#/flows/scan/openLink';
import { markStale } from '#/net/connectivity';
import { md5 } from '#/platform/digest';
import { getRouter, pop } from '#/session/navigation';
import { dispatch, dispatchAsync, readState } from '#/session/session';
import { openApp, startAs, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

// A mock function records what was copied, so a test can also check that nothing was.
jest.mock('expo-clipboard', () => ({ setStringAsync: jest.fn(async () => true) }));

const TEACHER = '13800000001';
/**
 * The password as the user types it. Tests that need an account with a password already set store
 * its md5 digest as node_key.
 */
const READING = 'reading-1';

const documents = () => readState(({ home }) => home.documents);
const document = (id: string) => nodeOf(documents(), id);
const waitForScreen = (name: string) => waitUntil(() => getRouter().name === name);
/**
 * Lets a test prove that an action did, or did not, reach the school.
 */
const count = async (path: string) => (await school.requests(path)).length;

/** Opens the app with the user's documents. */
async function open() {
  await startAs(TEACHER);
  const { user } = await openApp();
  await waitUntil(({ auth }) => auth.user.userId);
  /** Many names begin with an icon. The topmost match comes last. */
  const press = async (text: string, role = 'button') => {
    // The text is used as a pattern, so callers escape special characters, as in '\\+新增'. One
    // leading character from U+E000 upwards is allowed for the icon, and the anchors keep 笔记 from
    // matching 教研笔记.
    const name = new RegExp(`^[\\ue000-\\u{10ffff}]?\\s*${text}$`, 'u');
    await user.press((await screen.findAllByRole(role, { name })).at(-1) as never);
  };
  // The menu button of a row is named after its document, which picks the right row.
  const choose = async (name: string, entry: string) => {
    await press(`${name} 更多`);
    await press(entry);
  };
  // Clearing first lets a second attempt replace the text of a failed one, such as a wrong
  // password.
  const type = async (hint: string, text: string) => {
    const field = await screen.findByPlaceholderText(hint);
    await user.clear(field);
    await user.type(field, text);
  };
  const showTab = (title: string) => press(title, 'tab');
  await press('我的文档');
  // Tests read the store right after open, so the documents have to be there by then.
  await waitUntil(() => documents().length);
  return { user, press, choose, type, showTab };
}

test('new documents appear in the folder in which they were created; folders are not counted', async () => {
  const { press } = await open();
  await screen.findByText('12/50');
  // Both folders are created with the same default name, so the second gets the suffix (1). The
  // parentheses are escaped because the name becomes a pattern below.
  for (const name of ['新建文件夹', '新建文件夹\\(1\\)']) {
    await press('\\+新增');
    await press('文件夹');
    await waitUntil(() => topLevelOf(documents()).some((node) => new RegExp(`^${name}$`).test(node.name ?? '')));
  }
  await press('新建文件夹');
  await waitForScreen('documentFolder');
  await press('\\+新增');
  // The menu for adding to the disk offers no discussion.
  expect(screen.queryByText('讨论')).toBeNull();
  await press('作业/测练');
  await screen.findByText('创建作业/测练后，需要去web端完善作业/测练题目，是否继续创建作业/测练？');
  await press('是');
  await screen.findByRole('button', { name: '作业/测练' });
  await press('返回');
  // Two folders and one exercise were added, yet 12 became 13: only the exercise counts.
  await screen.findByText('13/50');
});

test("the user's own locked document asks for the password in every list", async () => {
  await school.change('accounts', '1001', { node_key: md5(READING) });
  // The three documents are chosen so that every list visited below contains a locked one.
  for (const id of ['doc-note', 'doc-open-notes', 'doc-old']) await school.change('documents', id, { is_locked: true });
  const { press, type, showTab } = await open();
  await dispatch(HomeActions.documentCollect({ node_id: 'doc-open-notes', resource_node_id: 'doc-open-notes' }));
  await waitUntil(({ home }) => home.documentCollects.some(({ id }) => id === 'doc-open-notes'));

  const expectPasswordPrompt = async (name: string) => {
    await press(name);
    await screen.findByText('请输入阅读密码');
    await press('取消');
    // The next press must wait for the dialog to go, or it could meet the old one.
    await waitUntil(() => !screen.queryByText('请输入阅读密码'));
  };
  await type('搜索关键字', '教研');
  await expectPasswordPrompt('教研笔记');
  for (const [tab, name] of [
    ['最新', '教研笔记'],
    ['我的收藏', '评课记录'],
    ['我的分享', '评课记录'],
    ['回收站', '旧教案.docx'],
  ] as const) {
    await showTab(tab);
    await expectPasswordPrompt(name);
  }
  await showTab('标签');
  await press('笔记');
  await expectPasswordPrompt('评课记录');

  await press('评课记录');
  // A wrong password leaves the dialog open, so the right one can be typed without pressing the
  // document again.
  await type('请输入密码', 'wrong-one');
  await press('确定');
  await waitForToast('您输入的密码不对');
  await type('请输入密码', READING);
  await press('确定');
  await waitForScreen('courseNoteWeb');
  // Giving the password to read a document lifts the lock only locally; the school gets no request
  // to remove it.
  expect(await count('ta_node/nodes/lock')).toBe(0);
});

test('a locked folder asks for the password once for all of its documents, in every list', async () => {
  await school.change('accounts', '1001', { node_key: md5(READING) });
  // Only the folder is locked. Its documents carry no lock of their own and are guarded through
  // it.
  await school.change('documents', 'doc-open', { is_locked: true });
  // A fresh date brings both documents of the folder into the 最新 tab.
  const updated_at = new Date().toISOString();
  for (const id of ['doc-open-notes', 'doc-open-slides']) await school.change('documents', id, { updated_at });
  const { press, type, showTab } = await open();
  await showTab('标签');
  await press('笔记');
  await press('评课记录 更多');
  await screen.findByText('请输入阅读密码');
  // The menu stays closed until the password is given, so its actions are guarded as well as
  // opening.
  expect(screen.queryByText('文档复制')).toBeNull();
  await press('取消');
  pop();

  await showTab('最新');
  await press('评课记录');
  await type('请输入密码', READING);
  await press('确定');
  await waitForScreen('courseNoteWeb');
  pop();
  // No password is typed from here on: unlocking the folder through one document also opened its
  // neighbour and the folder itself.
  await press('极限的概念.pptx');
  await waitForScreen('officeWeb');
  pop();
  await showTab('我的文档');
  await press('公开课资料');
  await waitForScreen('documentFolder');
});

test('a document opened with the password stays open until it is locked again or 我的文档 closes', async () => {
  await school.change('accounts', '1001', { node_key: md5(READING) });
  await school.change('documents', 'doc-open-notes', { is_locked: true });
  const { press, choose, type } = await open();
  // Typing waits for the password field, so this helper fails if the document opens without
  // asking. Each later call therefore proves that the lock is back.
  const openWithPassword = async () => {
    await press('评课记录');
    await type('请输入密码', READING);
    await press('确定');
    await waitForScreen('courseNoteWeb');
    pop();
  };
  await press('公开课资料');
  await openWithPassword();
  // Neither a change to the document nor a reload of the list may bring the prompt back.
  await dispatchAsync(HomeActions.updateDocument({ node_id: 'doc-open-notes', name: '评课记录' }));
  await dispatchAsync(HomeActions.getDocumentList());
  await press('评课记录');
  await waitForScreen('courseNoteWeb');
  pop();
  // Choosing the entry again locks the document at once, which also ends the earlier unlocking.
  await choose('评课记录', '阅读密码');
  await screen.findByRole('button', { name: '评课记录 取消阅读密码' });
  await openWithPassword();

  // Two steps back leave the folder and then 我的文档. That empties the documents in the store, and
  // the unlocking goes with them.
  pop(2);
  await waitUntil(() => !documents().length);
  await press('我的文档');
  await press('公开课资料');
  await openWithPassword();
});

test('a locked document does not open if the password can not be checked', async () => {
  await school.change('documents', 'doc-note', { is_locked: true });
  const { press } = await open();
  // With these requests dropped there is nothing to compare a password with. The user gets a
  // network message instead of a prompt, and the document stays shut.
  await school.fail('auth/store', { drop: true, times: 2 });
  await press('教研笔记');
  await waitForToast('网络请求失败，请检查网络！');
  expect(screen.queryByText('请输入阅读密码')).toBeNull();
  expect(getRouter().name).toBe('document');
});

test('the first password has to be typed twice; it locks and unlocks a document in a folder', async () => {
  // This account has no node_key set by the test, so the first locking also has to choose the
  // password, with a confirmation.
  const { press, choose, type } = await open();
  await press('备课资料');
  await choose('plan.docx', '阅读密码');
  await type('请输入密码', READING);
  await type('请输入确认密码', 'another-one');
  await press('确定');
  await waitForToast('两次密码不一致');
  await type('请输入确认密码', READING);
  await press('确定');
  await press('plan.docx 取消阅读密码');
  await type('请输入密码', READING);
  await press('确定');
  await waitForToast('取消阅读密码成功');
  // The password exists by now, so locking a second time asks for nothing.
  await choose('plan.docx', '阅读密码');
  await waitUntil(() => document('doc-plan')?.is_locked);
  // Locking twice and unlocking once set the password a single time.
  expect(await count('auth/user/node_key')).toBe(1);
});

test('the link of a document can be copied only once the server has accepted the share', async () => {
  const { press, choose } = await open();
  await choose('课程导图', '分享');
  await screen.findByRole('button', { name: '有效时间 永久' });
  // The request arrives but is answered with success false, so the dialog must not switch to the
  // shared state.
  await school.fail('ta_node/share', { body: { success: false, code: 30429, message: '' } });
  await press('开始分享');
  await waitForToast('分享失败，请重试。');
  // The link button is still disabled, so this press must have no effect.
  await press('复制链接');
  expect(setStringAsync).not.toHaveBeenCalled();

  await press('有效时间 永久');
  await press('30天', 'radio');
  await press('仅好友可见', 'checkbox');
  await press('开始分享');
  await waitForToast('分享成功');
  // The ticked 仅好友可见 box arrives in the store as share type 1.
  await waitUntil(() => document('doc-map')?.share_type === 1);
  await press('复制链接');
  await waitForToast('复制分享链接成功');
  expect(jest.mocked(setStringAsync).mock.lastCall?.[0]).toMatch(/mynote\/sharing\/doc-map$/);
  await press('取消分享');
  await waitForToast('取消分享成功');
  // One refused start, one accepted start and one cancellation make three.
  expect(await count('ta_node/share')).toBe(3);
});

test('a folder can be moved anywhere but into itself', async () => {
  const { press, choose } = await open();
  await choose('备课资料', '移动到');
  await waitForScreen('documentMove');
  // The move screen starts in the folder's present parent, so confirming at once would change
  // nothing and is refused.
  await press('移动到此');
  await waitForToast('移至目录与源目录相同');
  // Here the target lies two levels down, inside the folder being moved, which would cut it off
  // from the disk.
  await press('备课资料');
  await press('历年试卷');
  await press('移动到此');
  await waitForToast('您不能把文件夹移动到它的子文件夹中');
  await press('上一步');
  await press('上一步');
  // 去年 is in the recycle bin and must not be offered as a target.
  expect(screen.queryByRole('button', { name: '去年' })).toBeNull();
  await press('公开课资料');
  await press('移动到此');
  await waitForScreen('document');
  await waitUntil(() => document('doc-lessons')?.parent_id === 'doc-open');
});

test('deleted documents can be restored, also to another folder, or deleted for good, without a password', async () => {
  await school.change('accounts', '1001', { node_key: md5(READING) });
  await school.change('documents', 'doc-old', { is_locked: true });
  const { press, showTab } = await open();
  await showTab('回收站');
  // With everything ticked, restoring to another folder is not offered. Unticking 去年 and 总结 leaves
  // only 旧教案.docx, for which it is.
  await press('全选', 'checkbox');
  expect(screen.queryByText('恢复至...')).toBeNull();
  await press('选择 去年', 'checkbox');
  await press('选择 总结', 'checkbox');
  await press('恢复至...');
  await waitForScreen('documentMove');
  await press('备课资料');
  await press('恢复到此');
  await waitUntil(() => document('doc-old')?.parent_id === 'doc-lessons');
  await waitUntil(() => !screen.queryByText('恢复资源'));

  await press('选择 去年', 'checkbox');
  // As after a look at another app.
  const before = documents();
  markStale();
  await waitUntil(() => documents() !== before);
  // Nothing is ticked again after the reload, so the selection of 去年 has to survive it.
  await press('永久删除');
  await screen.findByText('是否确认将文件"去年"永久删除？');
  await press('确定');
  // 总结 was listed in the bin too and is not ticked now, yet deleting 去年 leaves the bin empty.
  await screen.findByText('暂无数据');
  expect(document('doc-old-note')).toBeUndefined();
});

test('tags can be created, renamed and deleted; their names are unique', async () => {
  const { press, type, showTab, user } = await open();
  await showTab('标签');
  // Does not open the dialog, so a second call works only if a refused name has left it open.
  const add = async (name: string) => {
    await type('请输入标签名', name);
    await press('完成');
  };
  await press('\\+添加标签');
  await add('笔记');
  await waitForToast('标签名不能重复！');
  await school.fail('ta_node/tag', { body: { success: false, code: 50001 } });
  await add('竞赛');
  await waitForToast('没有权限。');
  // The button is busy until the refusal has been handled; a press before that could be lost.
  await screen.findByRole('button', { name: '完成', busy: false });
  // The name is not typed again, so it has to survive the failed attempt.
  await press('完成');
  await press('竞赛');
  await press('更多');
  await press('编辑标签');
  // Typing without clearing appends to the old name: 竞赛 becomes 竞赛题.
  await user.type(await screen.findByDisplayValue('竞赛'), '题');
  await press('确定');
  await screen.findByText('竞赛题');
  await press('更多');
  await press('删除标签');
  await press('确认');
  await waitForScreen('document');
  // Six tags remain once the added one is gone.
  await waitUntil(({ home }) => home.documentTags.length === 6);
});

test('favourites can be saved until their share expires; those of other users open as shared documents', async () => {
  const { press, choose, showTab } = await open();
  dispatch(HomeActions.documentCollect({ node_id: 'doc-reading', resource_node_id: 'doc-reading' }));
  await showTab('我的收藏');
  await press('往届答疑.pdf');
  await waitForToast('分享已过期，无法进行预览');
  await choose('往届答疑.pdf', '保存到...');
  await waitForToast('分享已过期，无法保存');
  await choose('往届答疑.pdf', '取消收藏');
  await waitUntil(() => !screen.queryByText('往届答疑.pdf'));

  await choose('助教手册.pdf', '保存到...');
  await press('保存到此');
  // Saving puts a copy at the top level of the user's own disk.
  await waitUntil(() => topLevelOf(documents()).some(({ name }) => name === '助教手册.pdf'));
  await press('答疑记录');
  await waitForScreen('courseNoteWeb');
  // A favourite from another user opens as a shared preview rather than as an own note.
  expect(getRouter().params).toMatchObject({ path: expect.stringContaining('type=shared&&mode=preview') });
  pop();
  await press('课外阅读');
  await waitForScreen('shareDocumentFolder');
  await screen.findByText('数学史.pdf');
});

test('documents in a shared folder can be added to the favourites and removed again', async () => {
  const { press, choose } = await open();
  await openScanned('https://school.example/web/mynote/sharing/doc-reading');
  await waitForScreen('shareDocumentFolder');
  await choose('数学史.pdf', '收藏');
  await waitForToast('收藏成功');
  await choose('数学史.pdf', '取消收藏');
  await press('确定');
  await waitForToast('取消收藏成功');
  // Opening the menu again shows that it follows the change, although the route still holds the
  // list from the first load.
  await press('数学史.pdf 更多');
  await screen.findByRole('button', { name: '收藏' });
  await press('取消');
  // The folder 选读 has no menu here; it can only be opened.
  expect(screen.queryByRole('button', { name: '选读 更多' })).toBeNull();
  await press('选读');
  await press('第一章');
  await waitForScreen('courseNoteWeb');
  // The note lies in a subfolder, yet its root is still the shared folder that was scanned.
  expect(getRouter().params).toMatchObject({ item: { from_shared: true, root_node_id: 'doc-reading' } });
});

test('files of a folder that is no longer shared do not open, even if the folder is still on screen', async () => {
  const { press } = await open();
  await openScanned('https://school.example/web/mynote/sharing/doc-reading');
  await waitForScreen('shareDocumentFolder');
  await screen.findByText('数学史.pdf');
  // The share ends after its contents were listed, so opening a file has to ask the school again.
  await school.change('documents', 'doc-reading', { is_shared: false });
  await press('数学史.pdf');
  await waitForToast('分享已失效。');
  expect(getRouter().name).toBe('shareDocumentFolder');
  await school.change('documents', 'doc-reading', { is_shared: true });
  // Only a clear refusal keeps a file shut: when the check itself fails for lack of a connection,
  // the file opens.
  await school.fail('ta_node/shared', { drop: true, times: 2 });
  await press('数学史.pdf');
  await waitForScreen('officeWeb');
});

test('documents that fail to load can be retried', async () => {
  // The helper open is not used here because it waits for documents, which do not arrive until the
  // retry.
  await school.fail('ta_node/nodes', { drop: true, times: 2 });
  await startAs(TEACHER);
  const { user } = await openApp();
  await user.press(await screen.findByRole('button', { name: '我的文档' }));
  await screen.findByText('加载失败');
  await user.press(screen.getByRole('button', { name: /重新加载/ }));
  await screen.findByText('备课资料');
});
