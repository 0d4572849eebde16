/*
 * Runs the document lists on small hand-made nodes: searching and sorting, share expiry,
 * collecting nodes from the tree, built-in tags, reading passwords, and the text and menu of each
 * row. Results are compared as joined names, so order counts as much as content. Expiry and row
 * texts get a fixed `now` instead of the clock, which keeps the expected days stable.
 */
import {
  type AnyDocument,
  documentResourceFilter,
  documentViews,
  getDocumentResourceByTag,
  latestDocuments,
  liveDocuments,
  locksToOpen,
  sharedDocuments,
  shareExpiry,
  trashedDocuments,
  type ViewName,
} from './documents';
import type { DocumentNode } from './records';

const names = (nodes: AnyDocument[]) => nodes.map(({ name }) => name).join();
/**
 * The name doubles as the id, so a `parent_id` in the tests below is simply the name of the
 * folder.
 */
const node = (name: string, more: Partial<DocumentNode> = {}): DocumentNode => ({
  id: name,
  parent_id: 'root',
  name,
  type: 6,
  ...more,
});

const list = [
  node('b a', { type: 9, created_at: '2026-09-01 08:00:00' }),
  node('folder', { type: 1, created_at: '2026-09-03 08:00:00' }),
  node('a', { type: 2, created_at: '2026-09-02 08:00:00' }),
  node('A', { type: 2, created_at: '2026-09-04 08:00:00' }),
  node('another', { type: 1, created_at: '2026-09-01 08:00:00' }),
];
// Folders lead in every order, even when names descend. Order 5 compares types only, so "a" and
// "A" keep their list order, and the unknown order 9 leaves the list as it is. A blank search
// finds everything, but otherwise spaces count: " a" matches "b a" and not "a". Case counts too,
// so "a" misses "A".
test.each([
  ['', 1, 'another,folder,b a,a,A'],
  ['', 2, 'folder,another,A,a,b a'],
  ['', 3, 'another,folder,A,a,b a'],
  ['', 4, 'folder,another,b a,a,A'],
  ['', 5, 'folder,another,a,A,b a'],
  ['  ', 9, 'folder,another,b a,a,A'],
  [' a', 1, 'b a'],
  ['a', 3, 'another,a,b a'],
])('a search for "%s" in order %d finds %s', (search, sort, found) => {
  expect(names(documentResourceFilter(list, search, sort))).toBe(found);
});

/**
 * Local midnight, because the dates in the tables have no zone and are read as local too.
 */
const now = Date.parse('2026-10-01T00:00:00');
// A plain number is taken as days left, and 0 means that the share never ends. Dates are rounded
// up: 2.5 days ahead gives 3, and 1.5 days ago gives -1, which is still over.
test.each([
  [undefined, { isOver: false }],
  ['0', { isOver: false }],
  ['27', { days: 27, isOver: false }],
  ['-1', { days: -1, isOver: true }],
  ['2026-10-03 12:00:00', { days: 3, isOver: false }],
  ['2026-09-29 12:00:00', { days: -1, isOver: true }],
])('a share that ends at %s', (expired_at, expiry) => {
  expect(shareExpiry({ expired_at }, now)).toEqual(expiry);
});

/**
 * "deep" lies two folders down and "with it" is in the bin only through its folder, so a search of
 * the top level alone would miss both.
 */
const disk = [
  node('root', { parent_id: '1', type: 1 }),
  node('folder', { type: 1, is_shared: true }),
  node('inner', { parent_id: 'folder', type: 1 }),
  node('deep', { parent_id: 'inner', type: 2, is_shared: true, updated_at: '2026-09-02 08:00:00' }),
  node('top', { updated_at: '2026-09-03 08:00:00', is_locked: true }),
  node('gone', { type: 1, state: 'in_trash' }),
  node('with it', { parent_id: 'gone', type: 2, state: 'parent_in_trash', is_shared: true }),
  node('early', { updated_at: '2026-09-01 08:00:00' }),
];
// "deep" comes before "top" because a folder's content follows it directly; only the latest
// documents are ordered by time. "with it" is shared, but being in the bin keeps it out of the
// shared ones.
test.each([
  [liveDocuments, 'deep,top,early'],
  [latestDocuments, 'top,deep,early'],
  [sharedDocuments, 'folder,deep'],
  [trashedDocuments, 'gone,with it'],
])('finds documents at any depth %#', (find, found) => {
  expect(names(find(disk))).toBe(found);
});

// "notes.txt" qualifies by its name and "paper" by its MIME type. A custom tag stays empty even if
// it is named like a built-in one.
test.each([
  ['笔记', 'sys', 'note'],
  ['导图', 'sys', 'map'],
  ['文档', 'sys', 'notes.txt,paper'],
  ['作业/测练', 'sys', 'quiz'],
  ['流媒体', 'sys', 'film'],
  ['笔记', 'custom', ''],
])('the tag %s (%s) holds %s', (name, type, found) => {
  const nodes = [
    node('note', { type: 2 }),
    node('map', { type: 3 }),
    node('notes.txt'),
    node('paper', { property: { mimetype: 'application/pdf' } }),
    node('quiz', { type: 7 }),
    node('film', { type: 9, property: { media_id: 'm' } }),
  ];
  expect(names(getDocumentResourceByTag(nodes, { name, type }))).toBe(found);
});

// The node in `disk` wins over the one passed in, which counts only if its id is not there. With
// `isInside` true, just the document's own lock is checked, since the folders around it have been
// opened.
test.each([
  ['a locked document, even if the list is stale', { id: 'top', is_locked: false }, false, 'top'],
  ['no document that has been unlocked, even if the list is stale', { id: 'early', is_locked: true }, false, ''],
  ['a locked document that only the list has', { id: 'else', name: 'else', is_locked: true }, false, 'else'],
  ['a document inside a locked folder, at any depth', { id: 'deep' }, false, 'folder'],
  ['no document whose locked folder is already open', { id: 'deep' }, true, ''],
  ['a document with its own lock in an open folder', { id: 'top' }, true, 'top'],
])('the reading password is needed for %s', (_, document, isInside, locks) => {
  // Locks the folder in a copy, so that `disk` stays unchanged for the other tests.
  const locked = disk.map((kept) => (kept.id === 'folder' ? { ...kept, is_locked: true } : kept));
  expect(names(locksToOpen(locked, document, isInside))).toBe(locks);
});

const ended = '2026-09-30 12:00:00';
const shared = { is_shared: true, expired_at: ended };
// An expired share of the user's own still shows its date, while a favourite shows days or 已过期.
// Sharing and being a folder decide which entries remain: only a shared document can be collected
// from `shares` or `sharedFolder`, and folders can't be copied or reported.
test.each<[ViewName, Partial<DocumentNode>, line: string, menu: string]>([
  ['disk', { type: 1 }, '创建时间: 2026-09-01', '重命名,移动到,删除,分享,阅读密码'],
  ['tag', {}, '创建时间: 2026-09-01', '重命名,删除,分享,阅读密码,文档复制,问题反馈'],
  ['latest', {}, '更新时间: 2026-09-05', ''],
  ['shares', shared, '过期时间: 2026-09-30', '收藏,分享设置'],
  ['sharedFolder', { is_shared: true, type: 1 }, '过期时间: 永久分享', '分享设置'],
  ['sharedFolder', {}, '创建时间: 2026-09-01', '分享设置'],
  ['collects', { expired_at: '3' }, '有效时间: 3天', '取消收藏,保存到...'],
  ['collects', { expired_at: '-1' }, '有效时间: 已过期', '取消收藏,保存到...'],
  ['collects', { expired_at: '0' }, '永久分享', '取消收藏,保存到...'],
  ['visit', {}, '有效时间: 永久分享', '收藏'],
  ['visit', { type: 1, expired_at: '30' }, '有效时间: 30天', ''],
  ['trash', {}, '删除时间: 2026-09-05', ''],
])('the list "%s" shows %j', (view, more, line, entries) => {
  const row = node('a', { created_at: '2026-09-01 08:00:00', updated_at: '2026-09-05 08:00:00', ...more });
  const { menu, line: lineOf } = documentViews[view];
  // An entry without `when` is shown, so only an explicit false hides it.
  const offered = menu(row, false).filter(({ when = true }) => when);
  expect([lineOf(row, now), offered.map(({ text }) => text).join()]).toEqual([line, entries]);
});
