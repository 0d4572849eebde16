/*
 * Runs the document flows against the test school: actions are dispatched as screens do it, and
 * the tests wait for the state or a toast to show the outcome. Most start with `openDisk`, since
 * the flows take an empty tree to mean that the disk was left. Some compare the body of the last
 * request with what the action should have produced. Late, refused and dropped answers are
 * arranged with `school` before the dispatch.
 */
import { HomeActions } from '#/actions';
import type { DocumentNode } from '#/domain/records';
import { nodeOf, rootOf, topLevelOf } from '#/domain/tree';
import { getRouter, push } from '#/session/navigation';
import { dispatch, dispatchAsync, readState } from '#/session/session';
import { openApp, startAs, waitForToast, waitUntil } from '../../test/app';
import { school } from '../../test/school';

const TEACHER = '13800000001';
const ASSISTANT = '13800000002';
/**
 * The root node of the teacher's disk. Documents at the top level have it as their `parent_id`.
 */
const ROOT = 'disk-1001';

const all = () => readState(({ home }) => home.documents);
const byId = (id: string) => nodeOf(all(), id);
/** Waits for a document to be as a change should leave it. */
const becomes = (id: string, fields: Partial<DocumentNode>) =>
  waitUntil(() => {
    // A missing document gives undefined, so the wait goes on. Values are compared with `===`, so
    // `fields` can hold text and booleans but no newly built objects.
    const node = byId(id);
    return node && Object.entries(fields).every(([name, value]) => node[name as keyof DocumentNode] === value);
  });

async function openDisk(phone = TEACHER) {
  await startAs(phone);
  dispatch(HomeActions.getDocumentList());
  await waitUntil(({ home }) => home.documents.length);
}
/**
 * The newest request to the path is the last in the list. Without one the result is undefined.
 */
const lastRequest = async (path: string) => (await school.requests(path)).pop()?.body;

test('loads the disk, oldest first, including documents in the bin', async () => {
  await openDisk();
  expect(rootOf(all())?.id).toBe(ROOT);
  expect(topLevelOf(all()).map(({ name }) => name)).toEqual([
    '备课资料',
    '公开课资料',
    '教研笔记',
    '课程导图',
    '题库草稿',
    '校园.png',
    '微课.mp4',
    '公开课设计',
    '教学经验.docx',
    '旧教案.docx',
    '去年',
  ]);
  // A document that was deleted itself and one that is in the bin because of its folder have
  // different states.
  expect(byId('doc-old')).toMatchObject({ state: 'in_trash' });
  expect(byId('doc-old-note')).toMatchObject({ state: 'parent_in_trash' });
});

test('drops documents that arrive after the disk was closed', async () => {
  await startAs(TEACHER);
  // The delay keeps the answer on its way while the next step empties the tree.
  await school.delay('ta_node/nodes', 500);
  const late = dispatchAsync(HomeActions.getDocumentList());
  // The tree was empty before the load too. What marks the disk as left is that the list is now
  // another array, and an empty one.
  dispatch(HomeActions.setDocuments({ method: 'get', data: [] }));
  await late;
  expect(all()).toEqual([]);
  // A new load takes the emptied list as its starting point, so it isn't dropped as stale.
  await dispatchAsync(HomeActions.getDocumentList());
  expect(rootOf(all())?.id).toBe(ROOT);
});

test('keeps a document that was created while the disk was loading', async () => {
  await openDisk();
  // `all()` is read here, before the note exists, so the delayed answer lacks it. The note
  // survives only if the flow notices that the documents changed meanwhile and asks again.
  await school.fail('ta_node/nodes', { ms: 300, body: { success: true, data: all() } });
  const late = dispatchAsync(HomeActions.getDocumentList());
  await dispatchAsync(HomeActions.createDocument({ parent_id: ROOT, node: { name: '新建笔记', type: 2 } }));
  await late;
  expect(topLevelOf(all()).at(-1)).toMatchObject({ name: '新建笔记' });
});

test('the disk of a new user is empty', async () => {
  await startAs('13800000011');
  dispatch(HomeActions.getDocumentList());
  // Even a disk without documents has its root node, so its tree doesn't look like that of a disk
  // that was left.
  await waitUntil(() => rootOf(all()));
  expect(topLevelOf(all())).toEqual([]);
});

// Each row has the node, the name it should get and the other fields of the request. A name that
// is taken gets a number before its extension, as in 校园(1).png, while a free one stays as it is.
test.each([
  [{ name: '教研笔记', type: 2 }, '教研笔记(1)', { info: {}, content: expect.stringContaining('"笔记标题"') }],
  [{ name: '校园.png', type: 6, files: [{ id: 'quote-doc-picture' }] }, '校园(1).png', { files: expect.anything() }],
  [{ name: '新建文件夹', type: 1 }, '新建文件夹', {}],
])('creates %j as %s', async (node, name, content) => {
  await openDisk();
  dispatch(HomeActions.createDocument({ parent_id: ROOT, node }));
  await waitForToast('创建成功');
  expect(await lastRequest('ta_node/addNode')).toEqual({ parent_id: ROOT, name, type: node.type, ...content });
  expect(topLevelOf(all()).at(-1)).toMatchObject({ name, parent_id: ROOT });
});

test('renames and locks a document in a folder', async () => {
  await openDisk();
  dispatch(HomeActions.updateDocument({ node_id: 'doc-plan', name: '教案.docx' }));
  await becomes('doc-plan', { name: '教案.docx' });

  const lock = (is_locked: boolean) => dispatch(HomeActions.lockDocument({ node_id: 'doc-plan', is_locked }));
  lock(true);
  // The account has no reading password yet, so the server refuses, and the document has to stay
  // unlocked.
  await waitForToast('没有设置阅读密码。');
  expect(byId('doc-plan')?.is_locked).toBe(false);
  // Gives the account a reading password directly in the school's data, after which the same
  // action succeeds.
  await school.change('accounts', '1001', { node_key: 'digest' });
  lock(true);
  await waitForToast('设置阅读密码成功');
  expect(byId('doc-plan')?.is_locked).toBe(true);
  lock(false);
  await waitForToast('取消阅读密码成功');
});

test('moves a document to the bin, restores it, and deletes it for good', async () => {
  await openDisk();
  dispatch(HomeActions.deleteDocument({ node_id: 'doc-plan' }));
  await becomes('doc-plan', { state: 'in_trash' });
  dispatch(HomeActions.trashDocument({ node_ids: ['doc-plan'] }));
  // Restoring without a chosen folder puts the document back into the one it came from.
  await becomes('doc-plan', { state: 'normal', parent_id: 'doc-lessons' });

  // The document was restored just before, and only those in the bin can be deleted for good.
  dispatch(HomeActions.deleteTrashDocument({ node_ids: ['doc-plan'] }));
  await waitForToast('删除资源节点错误，请重试。');
  dispatch(HomeActions.deleteTrashDocument({ node_ids: ['doc-old-folder'] }));
  // Deleting a folder for good also removes the note inside it.
  await waitUntil(() => !byId('doc-old-folder') && !byId('doc-old-note'));
  expect(byId('doc-plan')).toBeDefined();
});

test('closes the screen on which a folder was chosen, once the server has accepted the change', async () => {
  await startAs(TEACHER);
  const { screen } = await openApp();
  await screen.findByText('我的课程');
  // The tree has to be loaded, since the flows reload it after a change only if it isn't empty.
  await dispatchAsync(HomeActions.getDocumentList());
  const choose = async (action: { type: string }) => {
    push('documentMove', { item: { id: 'doc-note' }, type: 'move' });
    // The action is sent only once the screen is open, so that there is one for the flow to close.
    await waitUntil(() => getRouter().name === 'documentMove');
    dispatch(action);
  };

  await choose(HomeActions.moveDocumentTo({ node_id: 'doc-lessons', from_parent_id: ROOT, parent_id: 'doc-exams' }));
  await waitForToast('父节点不能是自身。');
  // After a refusal the screen stays, so the user can choose another folder. The next move is sent
  // from this same screen.
  expect(getRouter().name).toBe('documentMove');

  dispatch(HomeActions.moveDocumentTo({ node_id: 'doc-note', from_parent_id: ROOT, parent_id: 'doc-exams' }));
  await becomes('doc-note', { parent_id: 'doc-exams' });
  expect(getRouter().name).not.toBe('documentMove');

  await choose(HomeActions.trashDocumentTo({ node_ids: ['doc-old'], parent_id: 'doc-exams' }));
  await becomes('doc-old', { parent_id: 'doc-exams', state: 'normal' });
  expect(getRouter().name).not.toBe('documentMove');

  await choose(HomeActions.copyDocumentTo({ node_id: 'doc-tips', parent_id: ROOT }));
  // The copy gets a new id that the test can't know, so it is found by its name and folder.
  await waitUntil(() => all().some(({ name, parent_id }) => name === '助教手册.pdf' && parent_id === ROOT));
  expect(getRouter().name).not.toBe('documentMove');
});

// The first row shows the defaults. In the second, '0' makes the share perpetual, and `is_note`
// isn't sent itself but adds `property`, which repeats that choice.
test.each([
  [{}, { expired_long: '30', is_copyable: false, perpetual: false }],
  [
    { expired_long: '0', is_copyable: true, is_note: true, share_type: 1 },
    {
      expired_long: '0',
      is_copyable: true,
      perpetual: true,
      share_type: 1,
      property: { edit_note: false, perpetual: true, show_note: false },
    },
  ],
])('shares a note with %j', async (choice, sent) => {
  await openDisk();
  dispatch(HomeActions.shareDocument({ node_id: 'doc-note', ...choice }));
  await becomes('doc-note', { is_shared: true });
  expect(await lastRequest('ta_node/share')).toEqual({ node_id: 'doc-note', ...sent });
});

test('collects documents of others, as long as these are shared', async () => {
  await openDisk(ASSISTANT);
  dispatch(HomeActions.getDocumentCollects());
  dispatch(HomeActions.documentCollect({ node_id: 'doc-note', resource_node_id: 'doc-note' }));
  // The teacher's note isn't shared at this point, so it can't be collected.
  await waitForToast('分享已失效。');
  dispatch(HomeActions.documentCollect({ node_id: 'doc-shared', resource_node_id: 'doc-shared' }));
  // A collected document is removed by the id of its collection, which is known only once the list
  // contains it.
  const { collection_id } = await waitUntil(({ home }) => home.documentCollects[0]);
  dispatch(HomeActions.deleteDocumentCollect({ collection_id }));
  await waitUntil(({ home }) => !home.documentCollects.length);

  dispatch(HomeActions.documentCollect({ node_id: 'doc-list', resource_node_id: 'doc-list' }));
  await waitUntil(({ home }) => home.documentCollects.length);
  // Reads the state from the list of collected documents, not from the tree, so it changes only if
  // the flow reloads that list too.
  const isInBin = () => readState(({ home }) => home.documentCollects)[0]?.state === 'in_trash';
  dispatch(HomeActions.deleteDocument({ node_id: 'doc-list' }));
  await waitUntil(isInBin);
  dispatch(HomeActions.trashDocumentTo({ node_ids: ['doc-list'], parent_id: rootOf(all())?.id ?? '' }));
  await waitUntil(() => !isInBin());

  dispatch(HomeActions.deleteShareDocument({ node_id: 'doc-list' }));
  await waitForToast('取消分享成功');
  // No wait is needed: the flow removes the entry before it shows the toast. The tree is reloaded
  // by a request, so the next check has to wait.
  expect(readState(({ home }) => home.documentCollects)).toEqual([]);
  await becomes('doc-list', { is_shared: false });
});

test("lists the user's own tags after the system tags", async () => {
  await startAs(TEACHER);
  const names = () => readState(({ home }) => home.documentTags).map(({ name }) => name);
  const system = ['笔记', '导图', '文档', '作业/测练', '流媒体'];
  dispatch(HomeActions.getDocumentTags());
  await waitUntil(({ home }) => home.documentTags.length);
  expect(names()).toEqual([...system, '公开课']);

  dispatch(HomeActions.createDocumentTag({ name: '公开课' }));
  await waitForToast('标签名称不能重复。');
  dispatch(HomeActions.createDocumentTag({ name: '竞赛' }));
  // Five system tags and the user's first tag take the places 0 to 5, so the new one is at 6.
  const { id } = await waitUntil(({ home }) => home.documentTags[6]);
  dispatch(HomeActions.updateDocumentTag({ id, name: '数学竞赛' }));
  await waitUntil(() => names()[6] === '数学竞赛');
  dispatch(HomeActions.deleteDocumentTag({ id: 'tag-1' }));
  // Seven tags were listed, and one own tag is gone.
  await waitUntil(() => names().length === 6);

  dispatch(HomeActions.getDocumentTags());
  await waitForToast('删除成功');
  expect(names()).toEqual([...system, '数学竞赛']);
});

test('changes nothing when no answer comes', async () => {
  await openDisk();
  // The tree is changed only by an accepted answer, so there is nothing to undo when the request
  // gets no response.
  const before = all();
  await school.fail('ta_node/updateNode', { drop: true });
  dispatch(HomeActions.updateDocument({ node_id: 'doc-note', name: '别的' }));
  await waitForToast('网络请求失败，请检查网络！');
  expect(all()).toEqual(before);
});
