/*
 * Tests copying and pasting through the real store against the test school. Each test opens a
 * course, a sub-group and the user's documents, dispatches the actions and then looks at the
 * clipboard, the toasts and the requests that were made. Together they fix when the clipboard is
 * filled, emptied or kept.
 */
import { HomeActions } from '#/actions';
import type { Clipboard } from '#/domain/records';
import { childrenOf, type TreeNode } from '#/domain/tree';
import { dispatch, readState } from '#/session/session';
import { startAs, waitForToast, waitUntil } from '../../test/app';
import { school } from '../../test/school';
import { trees } from './tree';

const held = () => readState(({ home }) => home.clipboard);
/**
 * The type `other` refers to a stored file, so copying this first asks for the status of its
 * `quoteId`. The notebooks below are copied without a request.
 */
const pdf: Clipboard = {
  type: 'other',
  id: 'math-plan',
  quoteId: 'quote-math-plan',
  source: 'group',
  groupId: 'math',
};
const document: Clipboard = { type: 'notebook', id: 'doc-note', quoteId: 'quote-doc-note', source: 'document' };
const ofGroup: Clipboard = { type: 'notebook', id: 'group-plan', source: 'subgroup', groupId: 'math' };
const subgroup = { group_id: 'math', schema_id: 'assigned', subgroup_id: 'assigned-1' };

/** A teacher who has the course, a sub-group and the own documents in the store. */
async function openAll() {
  await startAs('13800000001');
  dispatch(HomeActions.getGroupResources({ group_id: 'math' }));
  dispatch(HomeActions.getResourceInSubgroup(subgroup));
  dispatch(HomeActions.getDocumentList());
  // A successful paste adds the new node to the tree in the store, so all three lists must be
  // loaded before.
  await waitUntil(({ home }) => home.courseResources.length && home.subgroupResources.length && home.documents.length);
}

test('copies a file only while it exists, and keeps what was copied before', async () => {
  await openAll();
  dispatch(HomeActions.clipboardCopy(document));
  await waitForToast('文档已复制');
  expect(await school.requests('queryStatus')).toEqual([]);
  dispatch(HomeActions.clipboardCopy({ ...pdf, quoteId: 'gone' }));
  await waitForToast('该文件已被删除，无法继续复制。');
  // The refused copy stopped before `setClipboard`, so the document copied earlier is still there.
  expect(held()).toEqual(document);
  dispatch(HomeActions.clipboardCopy(pdf));
  await waitUntil(() => held().id === pdf.id);
});

test.each([
  [document, { source: 'group', group_id: 'math', parent_id: 'math-root' }, '教研笔记'],
  [ofGroup, { source: 'group', group_id: 'math', parent_id: 'math-integrals' }, '小组分工'],
  [pdf, { source: 'subgroup', ...subgroup, parent_id: 'assigned-1-root' }, '教学进度.pdf'],
  [pdf, { source: 'document', parent_id: 'doc-exams' }, '教学进度.pdf'],
] as const)('pastes %j into %j', async (copied, to, name) => {
  await openAll();
  dispatch(HomeActions.clipboardCopy(copied));
  await waitUntil(() => held().id === copied.id);
  dispatch(HomeActions.clipboardPaste(to));
  await waitForToast('粘贴成功');
  expect(held()).toEqual({});
  // The pasted node is expected as the last child of its target.
  expect(childrenOf<TreeNode>(trees[to.source].nodes(), to.parent_id).at(-1)).toMatchObject({ name });
});

test('keeps what is copied while something else is being pasted', async () => {
  await openAll();
  dispatch(HomeActions.clipboardCopy(document));
  await waitUntil(() => held().id);
  // Keeps the paste unanswered while the next line but one copies something else.
  await school.delay('ta_node/copy', 100);
  dispatch(HomeActions.clipboardPaste({ source: 'document', parent_id: 'disk-1001' }));
  dispatch(HomeActions.clipboardCopy(ofGroup));
  await waitForToast('粘贴成功');
  // The paste empties the clipboard only if it still holds the object that the paste started with.
  expect(held()).toEqual(ofGroup);
});

test('after a paste that was refused or not answered, the copy can be pasted again', async () => {
  await openAll();
  const paste = () => dispatch(HomeActions.clipboardPaste({ source: 'document', parent_id: 'disk-1001' }));
  // Nothing has been copied yet, so this must end without a request, as checked below.
  paste();
  dispatch(HomeActions.clipboardCopy(document));
  await waitUntil(() => held().id);
  expect(await school.requests('ta_node/copy')).toEqual([]);

  // With another creator the document can't be found for this user, so the server refuses the
  // paste.
  await school.change('documents', 'doc-note', { creator: 'somebody' });
  paste();
  await waitForToast('节点不存在。');
  await school.fail('ta_node/copy', { drop: true });
  paste();
  await waitForToast('网络请求失败，请检查网络！');
  expect(held()).toEqual(document);
  await school.change('documents', 'doc-note', { creator: '1001' });
  // Works without copying again, because neither the refusal nor the lost answer emptied the
  // clipboard.
  paste();
  await waitForToast('粘贴成功');
});
