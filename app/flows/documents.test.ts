import { HomeActions } from '#/actions';
import type { DocumentNode } from '#/domain/records';
import { nodeOf, rootOf, topOf } from '#/domain/tree';
import { getRouter, push } from '#/session/navigation';
import { ask, put, select } from '#/session/session';
import { openApp, startAs, toast, until } from '../../test/app';
import { school } from '../../test/school';

const TEACHER = '13800000001';
const ASSISTANT = '13800000002';
const ROOT = 'disk-1001';

const all = () => select(({ home }) => home.documents);
const byId = (id: string) => nodeOf(all(), id);
/** Waits for a document to be as a change should leave it. */
const becomes = (id: string, fields: Partial<DocumentNode>) =>
  until(() => {
    const node = byId(id);
    return node && Object.entries(fields).every(([name, value]) => node[name as keyof DocumentNode] === value);
  });

async function openDisk(phone = TEACHER) {
  await startAs(phone);
  put(HomeActions.getDocumentList());
  await until(({ home }) => home.documents.length);
}
const lastRequest = async (path: string) => (await school.requests(path)).pop()?.body;

test('loads the disk, oldest first, with what lies in the bin', async () => {
  await openDisk();
  expect(rootOf(all())?.id).toBe(ROOT);
  expect(topOf(all()).map(({ name }) => name)).toEqual([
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
  expect(byId('doc-old')).toMatchObject({ state: 'in_trash' });
  expect(byId('doc-old-note')).toMatchObject({ state: 'parent_in_trash' });
});

test('stays closed when its documents arrive late', async () => {
  await startAs(TEACHER);
  await school.delay('ta_node/nodes', 500);
  const late = ask(HomeActions.getDocumentList());
  put(HomeActions.setDocuments({ method: 'get', data: [] }));
  await late;
  expect(all()).toEqual([]);
  await ask(HomeActions.getDocumentList());
  expect(rootOf(all())?.id).toBe(ROOT);
});

test('keeps what was made while the disk was loading', async () => {
  await openDisk();
  await school.fail('ta_node/nodes', { ms: 300, body: { success: true, data: all() } });
  const late = ask(HomeActions.getDocumentList());
  await ask(HomeActions.createDocument({ parent_id: ROOT, node: { name: '新建笔记', type: 2 } }));
  await late;
  expect(topOf(all()).at(-1)).toMatchObject({ name: '新建笔记' });
});

test('finds an empty disk where somebody has kept nothing yet', async () => {
  await startAs('13800000011');
  put(HomeActions.getDocumentList());
  await until(() => rootOf(all()));
  expect(topOf(all())).toEqual([]);
});

test.each([
  [{ name: '教研笔记', type: 2 }, '教研笔记(1)', { info: {}, content: expect.stringContaining('"笔记标题"') }],
  [{ name: '校园.png', type: 6, files: [{ id: 'quote-doc-picture' }] }, '校园(1).png', { files: expect.anything() }],
  [{ name: '新建文件夹', type: 1 }, '新建文件夹', {}],
])('creates %j as %s', async (node, name, content) => {
  await openDisk();
  put(HomeActions.createDocument({ parent_id: ROOT, node }));
  await toast('创建成功');
  expect(await lastRequest('ta_node/addNode')).toEqual({ parent_id: ROOT, name, type: node.type, ...content });
  expect(topOf(all()).at(-1)).toMatchObject({ name, parent_id: ROOT });
});

test('renames and locks a document in a folder', async () => {
  await openDisk();
  put(HomeActions.updateDocument({ node_id: 'doc-plan', name: '教案.docx' }));
  await becomes('doc-plan', { name: '教案.docx' });

  const lock = (is_locked: boolean) => put(HomeActions.lockDocument({ node_id: 'doc-plan', is_locked }));
  lock(true);
  await toast('没有设置阅读密码。');
  expect(byId('doc-plan')?.is_locked).toBe(false);
  await school.change('accounts', '1001', { node_key: 'digest' });
  lock(true);
  await toast('设置阅读密码成功');
  expect(byId('doc-plan')?.is_locked).toBe(true);
  lock(false);
  await toast('取消阅读密码成功');
});

test('puts a document into the bin, back to its place, and away for ever', async () => {
  await openDisk();
  put(HomeActions.deleteDocument({ node_id: 'doc-plan' }));
  await becomes('doc-plan', { state: 'in_trash' });
  put(HomeActions.trashDocument({ node_ids: ['doc-plan'] }));
  await becomes('doc-plan', { state: 'normal', parent_id: 'doc-lessons' });

  put(HomeActions.deleteTrashDocument({ node_ids: ['doc-plan'] }));
  await toast('删除资源节点错误，请重试。');
  put(HomeActions.deleteTrashDocument({ node_ids: ['doc-old-folder'] }));
  await until(() => !byId('doc-old-folder') && !byId('doc-old-note'));
  expect(byId('doc-plan')).toBeDefined();
});

test('closes the screen on which a folder was chosen, once the school has agreed', async () => {
  await startAs(TEACHER);
  const { screen } = await openApp();
  await screen.findByText('我的课程');
  await ask(HomeActions.getDocumentList());
  const choose = async (action: { type: string }) => {
    push('documentMove', { item: { id: 'doc-note' }, type: 'move' });
    await until(() => getRouter().name === 'documentMove');
    put(action);
  };

  await choose(HomeActions.moveDocumentTo({ node_id: 'doc-lessons', from_parent_id: ROOT, parent_id: 'doc-exams' }));
  await toast('父节点不能是自身。');
  expect(getRouter().name).toBe('documentMove');

  put(HomeActions.moveDocumentTo({ node_id: 'doc-note', from_parent_id: ROOT, parent_id: 'doc-exams' }));
  await becomes('doc-note', { parent_id: 'doc-exams' });
  expect(getRouter().name).not.toBe('documentMove');

  await choose(HomeActions.trashDocumentTo({ node_ids: ['doc-old'], parent_id: 'doc-exams' }));
  await becomes('doc-old', { parent_id: 'doc-exams', state: 'normal' });
  expect(getRouter().name).not.toBe('documentMove');

  await choose(HomeActions.copyDocumentTo({ node_id: 'doc-tips', parent_id: ROOT }));
  await until(() => all().some(({ name, parent_id }) => name === '助教手册.pdf' && parent_id === ROOT));
  expect(getRouter().name).not.toBe('documentMove');
});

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
  put(HomeActions.shareDocument({ node_id: 'doc-note', ...choice }));
  await becomes('doc-note', { is_shared: true });
  expect(await lastRequest('ta_node/share')).toEqual({ node_id: 'doc-note', ...sent });
});

test('collects what others share, until they stop', async () => {
  await openDisk(ASSISTANT);
  put(HomeActions.getDocumentCollects());
  put(HomeActions.documentCollect({ node_id: 'doc-note', resource_node_id: 'doc-note' }));
  await toast('分享已失效。');
  put(HomeActions.documentCollect({ node_id: 'doc-shared', resource_node_id: 'doc-shared' }));
  const { collection_id } = await until(({ home }) => home.documentCollects[0]);
  put(HomeActions.deleteDocumentCollect({ collection_id }));
  await until(({ home }) => !home.documentCollects.length);

  put(HomeActions.documentCollect({ node_id: 'doc-list', resource_node_id: 'doc-list' }));
  await until(({ home }) => home.documentCollects.length);
  const isInBin = () => select(({ home }) => home.documentCollects)[0]?.state === 'in_trash';
  put(HomeActions.deleteDocument({ node_id: 'doc-list' }));
  await until(isInBin);
  put(HomeActions.trashDocumentTo({ node_ids: ['doc-list'], parent_id: rootOf(all())?.id ?? '' }));
  await until(() => !isInBin());

  put(HomeActions.deleteShareDocument({ node_id: 'doc-list' }));
  await toast('取消分享成功');
  expect(select(({ home }) => home.documentCollects)).toEqual([]);
  await becomes('doc-list', { is_shared: false });
});

test("keeps the user's own tags after those that everybody has", async () => {
  await startAs(TEACHER);
  const names = () => select(({ home }) => home.documentTags).map(({ name }) => name);
  const system = ['笔记', '导图', '文档', '作业/测练', '流媒体'];
  put(HomeActions.getDocumentTags());
  await until(({ home }) => home.documentTags.length);
  expect(names()).toEqual([...system, '公开课']);

  put(HomeActions.createDocumentTag({ name: '公开课' }));
  await toast('标签名称不能重复。');
  put(HomeActions.createDocumentTag({ name: '竞赛' }));
  const { id } = await until(({ home }) => home.documentTags[6]);
  put(HomeActions.updateDocumentTag({ id, name: '数学竞赛' }));
  await until(() => names()[6] === '数学竞赛');
  put(HomeActions.deleteDocumentTag({ id: 'tag-1' }));
  await until(() => names().length === 6);

  put(HomeActions.getDocumentTags());
  await toast('删除成功');
  expect(names()).toEqual([...system, '数学竞赛']);
});

test('changes nothing when no answer comes', async () => {
  await openDisk();
  const before = all();
  await school.fail('ta_node/updateNode', { drop: true });
  put(HomeActions.updateDocument({ node_id: 'doc-note', name: '别的' }));
  await toast('网络请求失败，请检查网络！');
  expect(all()).toEqual(before);
});
