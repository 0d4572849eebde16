import { formatDate, readDate } from './dates';
import type { MenuEntry } from './dialog';
import { hasPreview } from './files';
import { latestFirst, type Order, sortedBy } from './order';
import type { DocumentNode, DocumentTag, SharedDocument } from './records';
import { ancestorsOf, descendantsOf, memoizeByTree, NodeType, nodeOf, rootOf } from './tree';

const { folder, note, mindMap, questions } = NodeType;

/** A document in any list: the user's own, a favourite, or one that somebody else shares. */
export type AnyDocument = Omit<DocumentNode, 'parent_id'> & Pick<SharedDocument, 'parent_id' | 'is_collected'>;
type Predicate = (node: AnyDocument) => boolean;

export const isFolder: Predicate = ({ type }) => type === folder;
/** Whether it is in the bin, itself or inside a folder. */
export const isTrashed: Predicate = ({ state }) => state === 'in_trash' || state === 'parent_in_trash';
const isLive: Predicate = (node) => !isTrashed(node);
/** Whether it opens only with the reading password. */
export const isLocked: Predicate = ({ is_locked, _isUnlocked }) => is_locked === true && !_isUnlocked;

/** All nodes of the user's documents, at any depth: each folder comes before its content. */
const allNodes = memoizeByTree((disk: DocumentNode[]) => [...descendantsOf(disk, rootOf(disk)?.id ?? '')]);
const filteredBy = (keep: Predicate) => memoizeByTree((disk: DocumentNode[]) => allNodes(disk).filter(keep));
export const trashedDocuments = filteredBy(isTrashed);
export const sharedDocuments = filteredBy((node) => isLive(node) && node.is_shared === true);
/** All documents except folders and those in the bin. They count towards the user's limit. */
export const liveDocuments = filteredBy((node) => isLive(node) && !isFolder(node));
export const latestDocuments = memoizeByTree((disk: DocumentNode[]) =>
  [...liveDocuments(disk)].sort(latestFirst('updated_at')),
);
/** The given nodes without those in the bin. */
export const withoutTrashed = memoizeByTree((nodes: AnyDocument[]) => nodes.filter(isLive));

/** Whether a document is the user's own, whichever list it comes from. */
export const isOwnDocument = (user: string | undefined, disk: DocumentNode[], { id, creator = user }: AnyDocument) =>
  nodeOf(disk, id) !== undefined || creator === user;
/**
 * The locked nodes for which the reading password is needed before one of the user's own documents opens: the document,
 * and the folders around it unless the user has opened them to get there. Prefers the nodes of `disk`, which know what
 * has been unlocked already.
 */
export function locksToOpen(disk: DocumentNode[], node: AnyDocument, isInside: boolean): AnyDocument[] {
  const path = ancestorsOf(disk, node.id);
  const guards = path.length ? path : [node];
  return (isInside ? guards.slice(0, 1) : guards).filter(isLocked);
}

const systemTags: Partial<Record<string, Predicate>> = {
  笔记: ({ type }) => type === note,
  导图: ({ type }) => type === mindMap,
  文档: ({ name = '', mimetype, property }) => hasPreview(name, property?.mimetype ?? mimetype),
  '作业/测练': ({ type }) => type === questions,
  流媒体: ({ property }) => Boolean(property?.media_id),
};
const SYSTEM = 'sys';
export const isOwnTag = ({ type }: Partial<DocumentTag>) => type !== SYSTEM;
/** The documents of a built-in tag; other tags have none. */
export function getDocumentResourceByTag<Node extends AnyDocument>(nodes: Node[], tag: Partial<DocumentTag>) {
  const isTagged = isOwnTag(tag) ? undefined : systemTags[tag.name ?? ''];
  return isTagged ? nodes.filter(isTagged) : [];
}

/** When a share expires: the server sends a date or a number of days. Without `days` it never does. */
export function shareExpiry(
  { expired_at = '' }: Pick<AnyDocument, 'expired_at'>,
  now: number,
): { days?: number; isOver: boolean } {
  const written = Number(expired_at);
  const days = Number.isNaN(written) ? readDate(expired_at).diff(now, 'day', true) : written;
  return days ? { days: Math.ceil(days), isOver: days < 0 } : { isOver: false };
}
/** An expired share stays open to its owner. */
export const isExpiredFor = (user: string | undefined, node: AnyDocument, now: number) =>
  shareExpiry(node, now).isOver && node.creator !== user;

type TimeField = 'created_at' | 'updated_at' | 'shared_at';
const orders = (time: TimeField): [field: TimeField | 'name' | 'type', Order][] => [
  [time, 'asc'],
  [time, 'desc'],
  ['name', 'asc'],
  ['name', 'desc'],
  ['type', 'asc'],
];
/** The sort options of a list; `time` is the label of its time field. */
export const sortChoices = (time: string) =>
  [`${time}升序`, `${time}降序`, '文件名升序', '文件名降序', '资源类型排序'].map((label, index) => ({
    label,
    value: index + 1,
  }));

/** Searches and sorts a list; folders come first. */
export function documentResourceFilter<Node extends AnyDocument>(
  nodes: Node[],
  search: string,
  sort: number,
  time: TimeField = 'created_at',
) {
  const found = search.trim() ? nodes.filter(({ name = '' }) => name.includes(search)) : nodes;
  const order = orders(time)[sort - 1];
  const sorted = order ? sortedBy(found, ...order) : found;
  return [...sorted.filter(isFolder), ...sorted.filter((node) => !isFolder(node))];
}

const verbs = { move: '移动', resume: '恢复', save: '保存' } as const;
/** What a folder is chosen for. */
export type MoveType = keyof typeof verbs;
export const getMoveTypeName = (type: MoveType) => verbs[type];

export type DocumentAction =
  'rename' | 'move' | 'remove' | 'share' | 'lock' | 'copy' | 'report' | 'collect' | 'uncollect' | 'forget' | 'save';
type RowText = (node: AnyDocument, now: number) => string;
type Menu = (node: AnyDocument, isCollected: boolean) => MenuEntry<DocumentAction>[];

const dateText =
  (word: string, field: TimeField): RowText =>
  (node) =>
    `${word}: ${formatDate(node[field], 'YYYY-MM-DD')}`;
const createdText = dateText('创建时间', 'created_at');
const validityText = (node: AnyDocument, now: number, forEver: string) => {
  const { days, isOver } = shareExpiry(node, now);
  return days === undefined ? forEver : `有效时间: ${isOver ? '已过期' : `${days}天`}`;
};
const expiryText: RowText = (node, now) => {
  if (!node.is_shared) return createdText(node, now);
  return `过期时间: ${formatDate(node.expired_at, 'YYYY-MM-DD') || '永久分享'}`;
};

const ownMenu: Menu = (node) => [
  { does: 'rename', text: '重命名' },
  { does: 'move', text: '移动到' },
  { does: 'remove', text: '删除', isDestructive: true },
  { does: 'share', text: '分享' },
  { does: 'lock', text: '阅读密码' },
  { does: 'copy', text: '文档复制', when: !isFolder(node) },
  { does: 'report', text: '问题反馈', when: !isFolder(node) },
];
const collectEntry = (isCollected: boolean): MenuEntry<DocumentAction> =>
  isCollected ? { does: 'uncollect', text: '取消收藏' } : { does: 'collect', text: '收藏' };
const shareMenu: Menu = (node, isCollected) => [
  { ...collectEntry(isCollected), when: !isFolder(node) && node.is_shared === true },
  { does: 'share', text: '分享设置' },
];
const noMenu: Menu = () => [];

/** What differs between the lists of the disk. */
type DocumentView = {
  /** the text below each name */
  line: RowText;
  menu: Menu;
  /** these are the user's own documents, and shared ones are marked */
  isOwn?: boolean;
  /** locked ones are marked and can be unlocked */
  unlocks?: boolean;
  /** sort options; without them the list keeps its order */
  sort?: { time: string; by: TimeField; first: number; reloads: boolean };
  hasSearch?: boolean;
  /** the user has already opened the folder that holds them */
  isInside?: boolean;
  /** who can't open a document once its share has expired */
  closes?: 'others' | 'everybody';
};
const byCreation = { time: '创建时间', by: 'created_at', first: 1, reloads: true } as const;
const ownList = { isOwn: true, unlocks: true };
const searchableList = { ...ownList, hasSearch: true, sort: byCreation };
const views = {
  /** the disk itself and its folders */
  disk: { ...searchableList, line: createdText, menu: ownMenu, isInside: true },
  /** a shared folder of the user's own */
  sharedFolder: { ...searchableList, line: expiryText, menu: shareMenu, isInside: true, closes: 'others' },
  shares: {
    ...searchableList,
    line: expiryText,
    menu: shareMenu,
    closes: 'others',
    sort: { time: '分享时间', by: 'shared_at', first: 2, reloads: true },
  },
  tag: {
    ...searchableList,
    sort: { ...byCreation, reloads: false },
    line: createdText,
    menu: (...row) => ownMenu(...row).filter(({ does }) => does !== 'move'),
  },
  latest: { ...ownList, line: dateText('更新时间', 'updated_at'), menu: noMenu },
  collects: {
    hasSearch: true,
    sort: { ...byCreation, time: '收藏时间' },
    line: (node, now) => validityText(node, now, '永久分享'),
    menu: () => [
      { does: 'forget', text: '取消收藏' },
      { does: 'save', text: '保存到...' },
    ],
    closes: 'everybody',
  },
  trash: {
    isOwn: true,
    sort: { time: '删除时间', by: 'updated_at', first: 1, reloads: true },
    line: dateText('删除时间', 'updated_at'),
    menu: noMenu,
  },
  /** documents that somebody else shares */
  visit: {
    isInside: true,
    line: (node, now) => validityText(node, now, '有效时间: 永久分享'),
    menu: (node, isCollected) => (isFolder(node) ? [] : [collectEntry(isCollected)]),
  },
} satisfies Record<string, DocumentView>;
export type ViewName = keyof typeof views;
export const documentViews: Record<ViewName, DocumentView> = views;
