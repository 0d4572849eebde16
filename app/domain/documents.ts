import { readDate, showDate } from './dates';
import { hasPreview } from './files';
import { latestFirst, type Order, sortedBy } from './order';
import type { DocumentNode, DocumentTag, SharedDocument } from './records';
import type { Entry } from './resourceMenu';
import { ancestorsOf, descendantsOf, NodeType, nodeOf, oncePerTree, rootOf } from './tree';

const { folder, note, mindMap, questions } = NodeType;

/** A document in any list of the disk: one's own, a favourite, or one that somebody else shares. */
export type AnyDocument = Omit<DocumentNode, 'parent_id'> & Pick<SharedDocument, 'parent_id' | 'is_collected'>;
type Test = (node: AnyDocument) => boolean;

export const isFolder: Test = ({ type }) => type === folder;
/** In the bin, by itself or with a folder around it. */
export const isTrashed: Test = ({ state }) => state === 'in_trash' || state === 'parent_in_trash';
const isLive: Test = (node) => !isTrashed(node);

/** All that a disk holds, at any depth: each folder before what lies in it. */
const everything = oncePerTree((disk: DocumentNode[]) => [...descendantsOf(disk, rootOf(disk)?.id ?? '')]);
const among = (keep: Test) => oncePerTree((disk: DocumentNode[]) => everything(disk).filter(keep));
export const trashedDocuments = among(isTrashed);
export const sharedDocuments = among((node) => isLive(node) && node.is_shared === true);
/** What is left without folders and bin. These are counted. */
export const liveDocuments = among((node) => isLive(node) && !isFolder(node));
export const latestDocuments = oncePerTree((disk: DocumentNode[]) =>
  [...liveDocuments(disk)].sort(latestFirst('updated_at')),
);
/** A disk without its bin, or favourites without what was thrown away. */
export const withoutTrashed = oncePerTree((nodes: AnyDocument[]) => nodes.filter(isLive));

/** Whether the user keeps a document, wherever it was found. */
export const isOwnDocument = (user: string | undefined, disk: DocumentNode[], { id, creator = user }: AnyDocument) =>
  nodeOf(disk, id) !== undefined || creator === user;
/**
 * What the user has to give the reading password for before a document of theirs opens: itself, and the folders around
 * it unless they were opened to get there. The disk knows best: it also holds what was given the password already.
 */
export function locksAround(disk: DocumentNode[], node: AnyDocument, isInside: boolean): AnyDocument[] {
  const path = ancestorsOf(disk, node.id);
  const guards = path.length ? path : [node];
  return (isInside ? guards.slice(0, 1) : guards).filter(({ is_locked }) => is_locked);
}

const systemTags: Partial<Record<string, Test>> = {
  笔记: ({ type }) => type === note,
  导图: ({ type }) => type === mindMap,
  文档: ({ name = '', mimetype, property }) => hasPreview(name, property?.mimetype ?? mimetype),
  '作业/测练': ({ type }) => type === questions,
  流媒体: ({ property }) => Boolean(property?.media_id),
};
const SYSTEM = 'sys';
export const isOwnTag = ({ type }: Partial<DocumentTag>) => type !== SYSTEM;
/** The documents of a tag. Only those tags have any that everybody has. */
export function getDocumentResourceByTag<Node extends AnyDocument>(nodes: Node[], tag: Partial<DocumentTag>) {
  const isTagged = isOwnTag(tag) ? undefined : systemTags[tag.name ?? ''];
  return isTagged ? nodes.filter(isTagged) : [];
}

/** When a share ends: the school writes that as a date or as the days until then. Without days it lasts for ever. */
export function shareExpiry({ expired_at = '' }: Pick<AnyDocument, 'expired_at'>): { days?: number; isOver: boolean } {
  const written = Number(expired_at);
  const days = Number.isNaN(written) ? readDate(expired_at).diff(Date.now(), 'day', true) : written;
  return days ? { days: Math.ceil(days), isOver: days < 0 } : { isOver: false };
}
/** Whoever shares a document is not shut out when the time is over. */
export const isOverFor = (user: string | undefined, node: AnyDocument) =>
  shareExpiry(node).isOver && node.creator !== user;

type TimeField = 'created_at' | 'updated_at' | 'shared_at';
const orders = (time: TimeField): [field: TimeField | 'name' | 'type', Order][] => [
  [time, 'asc'],
  [time, 'desc'],
  ['name', 'asc'],
  ['name', 'desc'],
  ['type', 'asc'],
];
/** The choices for a list; `time` says what its times tell. */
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
/** Why somebody chooses a folder. */
export type MoveType = keyof typeof verbs;
export const getMoveTypeName = (type: MoveType) => verbs[type];

export type DocumentAction =
  'rename' | 'move' | 'remove' | 'share' | 'lock' | 'copy' | 'report' | 'collect' | 'uncollect' | 'forget' | 'save';
type Line = (node: AnyDocument) => string;
type Menu = (node: AnyDocument, isCollected: boolean) => Entry<DocumentAction>[];

const dated =
  (word: string, field: TimeField): Line =>
  (node) =>
    `${word}: ${showDate(node[field], 'YYYY-MM-DD')}`;
const created = dated('创建时间', 'created_at');
const validity = (node: AnyDocument, forEver: string) => {
  const { days, isOver } = shareExpiry(node);
  return days === undefined ? forEver : `有效时间: ${isOver ? '已过期' : `${days}天`}`;
};
const ends: Line = (node) => {
  if (!node.is_shared) return created(node);
  return `过期时间: ${showDate(node.expired_at, 'YYYY-MM-DD') || '永久分享'}`;
};

const own: Menu = (node) => [
  { does: 'rename', text: '重命名' },
  { does: 'move', text: '移动到' },
  { does: 'remove', text: '删除', destroys: true },
  { does: 'share', text: '分享' },
  { does: 'lock', text: '阅读密码' },
  { does: 'copy', text: '文档复制', when: !isFolder(node) },
  { does: 'report', text: '问题反馈', when: !isFolder(node) },
];
const collecting = (isCollected: boolean): Entry<DocumentAction> =>
  isCollected ? { does: 'uncollect', text: '取消收藏' } : { does: 'collect', text: '收藏' };
const sharing: Menu = (node, isCollected) => [
  { ...collecting(isCollected), when: !isFolder(node) && node.is_shared === true },
  { does: 'share', text: '分享设置' },
];
const none: Menu = () => [];

/** What differs between the lists of the disk. */
type DocumentView = {
  /** stands below each name */
  line: Line;
  menu: Menu;
  /** the rows are the user's own, and show what is shared */
  isOwn?: boolean;
  /** they also show what is locked, and unlock it */
  unlocks?: boolean;
  /** how the list can be sorted; without it, it stays as it is */
  sort?: { time: string; by: TimeField; first: number; reloads: boolean };
  hasSearch?: boolean;
  /** they lie in a folder that the user has opened */
  isInside?: boolean;
  /** whom the end of a share keeps from opening it */
  closes?: 'others' | 'everybody';
};
const byCreation = { time: '创建时间', by: 'created_at', first: 1, reloads: true } as const;
const kept = { isOwn: true, unlocks: true };
const searched = { ...kept, hasSearch: true, sort: byCreation };
const views = {
  /** the disk itself and its folders */
  disk: { ...searched, line: created, menu: own, isInside: true },
  /** a folder among one's shares */
  sharedFolder: { ...searched, line: ends, menu: sharing, isInside: true, closes: 'others' },
  shares: {
    ...searched,
    line: ends,
    menu: sharing,
    closes: 'others',
    sort: { time: '分享时间', by: 'shared_at', first: 2, reloads: true },
  },
  tag: {
    ...searched,
    sort: { ...byCreation, reloads: false },
    line: created,
    menu: (...row) => own(...row).filter(({ does }) => does !== 'move'),
  },
  latest: { ...kept, line: dated('更新时间', 'updated_at'), menu: none },
  collects: {
    hasSearch: true,
    sort: { ...byCreation, time: '收藏时间' },
    line: (node) => validity(node, '永久分享'),
    menu: () => [
      { does: 'forget', text: '取消收藏' },
      { does: 'save', text: '保存到...' },
    ],
    closes: 'everybody',
  },
  trash: {
    isOwn: true,
    sort: { time: '删除时间', by: 'updated_at', first: 1, reloads: true },
    line: dated('删除时间', 'updated_at'),
    menu: none,
  },
  /** what somebody else shares */
  visit: {
    isInside: true,
    line: (node) => validity(node, '有效时间: 永久分享'),
    menu: (node, isCollected) => (isFolder(node) ? [] : [collecting(isCollected)]),
  },
} satisfies Record<string, DocumentView>;
export type ViewName = keyof typeof views;
export const documentViews: Record<ViewName, DocumentView> = views;
