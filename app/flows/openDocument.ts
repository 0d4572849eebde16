import { type AnyDocument, isFolder, isOwnDocument, isTrashed, locksToOpen } from '#/domain/documents';
import { hasPreview } from '#/domain/files';
import type { SharedDocument } from '#/domain/records';
import { NodeType, nodeOf, rootOf } from '#/domain/tree';
import { toastDeleted, toastNoViewer } from '#/feedback/resources';
import { toast_info, withSpinner } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { localPath } from '#/net/localPath';
import { isExplicitRefusal } from '#/net/response';
import { localPage } from '#/platform/localPage';
import { currentScreen, push } from '#/session/navigation';
import type { OpenableDocument } from '#/session/routes';
import { readState } from '#/session/session';
import { mobilePage } from './schoolPages';

type Open = (item: OpenableDocument) => void;
const opened = (kind: string, item: OpenableDocument) =>
  ({ item, isDocument: true, title: `${kind}-${item.name ?? ''}` }) as const;

const video: Open = (item) => push('video', opened('视频', item));
const audio: Open = (item) => push('audio', opened('音频', item));

const userId = () => readState(({ auth }) => auth.user.id);

function note(item: OpenableDocument) {
  const { id: node_id, root_node_id, from_shared } = item;
  const way = from_shared ? { type: 'shared', mode: 'preview', user_id: userId() } : { type: 'document', mode: 'edit' };
  const path = localPath('note', { node_id, root_node_id, group_id: 'null', ...way });
  push('courseNoteWeb', { ...opened('笔记', item), source_url: localPage(), path });
}

function mindMap(item: OpenableDocument) {
  const { id, from_shared } = item;
  const path = from_shared ? ['share', 'preview', id, id, userId()] : ['mynote', 'preview', id];
  push('mindMapWeb', { ...opened('导图', item), source_url: mobilePage('mindmap', ...path) });
}

/** The MIME type alone decides how a stored file is opened, not its name. */
function file(item: OpenableDocument) {
  const { name = '', property } = item;
  const mimetype = property?.mimetype;
  if (mimetype?.includes('video/')) video(item);
  else if (mimetype?.includes('audio/')) audio(item);
  else if (mimetype?.includes('image/')) push('img', opened('图片', item));
  else if (mimetype && hasPreview(name, mimetype)) push('officeWeb', opened('文件', { ...item, mimetype }));
  else toastNoViewer();
}

const openers: Partial<Record<number, Open>> = {
  [NodeType.note]: note,
  [NodeType.mindMap]: mindMap,
  [NodeType.file]: file,
  [NodeType.questions]: () => toast_info('作业/测练暂未开放，请前往web端进行操作！'),
  [NodeType.video]: video,
  [NodeType.audio]: audio,
  [NodeType.teachingDesign]: (item) =>
    push('teachDesignWeb', {
      ...opened('教学设计', item),
      source_url: mobilePage('paper_mobile', 'teach_design', item.quote_id),
    }),
};

const disk = () => readState(({ home }) => home.documents);
const asShared = (item: OpenableDocument) => ({
  ...item,
  from_shared: true,
  root_node_id: item.root_node_id ?? item.id,
});

/**
 * Opens a document of the user's own, or one that somebody shares, in the screen for its kind. Does nothing for
 * folders.
 */
export const goToDocumentDesc = (item: OpenableDocument) =>
  openers[item.type ?? 0]?.(isOwnDocument(userId(), disk(), item) ? item : asShared(item));

/** The same for a list that may be stale: checks first whether the document is still shared. */
export async function openListed(item: OpenableDocument) {
  const { id, root_node_id = id } = item;
  if (isOwnDocument(userId(), disk(), item)) return goToDocumentDesc(item);
  const screen = currentScreen();
  const answer = await withSpinner(() => HomeApi.sharedNodeInfo({ node_id: root_node_id, user_id: userId() ?? '' }));
  if (isExplicitRefusal(answer)) return;
  const sharedNodes = answer?.success && id !== root_node_id ? answer.data : undefined;
  if (sharedNodes && !sharedNodes.some((node) => node.id === id && !isTrashed(node))) return toastDeleted();
  if (screen.isOnTop()) goToDocumentDesc(item);
}

/**
 * The locked documents and folders for which the user has to enter the reading password before these documents open. It
 * applies only to the user's own ones. Returns undefined if their folders could not be loaded.
 */
export async function findLocks(nodes: AnyDocument[], isInside = false) {
  const own = nodes.filter(({ id, creator }) => nodeOf(disk(), id) || creator === userId());
  let tree = disk();
  if (own.length && !isInside && !rootOf(tree)) {
    const answer = await HomeApi.documentsOperation();
    if (!answer?.success) return;
    tree = answer.data;
  }
  return own.flatMap((node) => locksToOpen(tree, node, isInside));
}

/** Everything in a shared folder, at any depth, or undefined without an answer. */
async function contentsOf(item: OpenableDocument) {
  if (!isFolder(item)) return [];
  const answer = await HomeApi.sharedNodeInfo({ node_id: item.id, user_id: userId() ?? '' });
  return answer?.success ? answer.data.filter((node) => !isTrashed(node)) : undefined;
}

/** Opens a document or folder that is shared. */
export async function openShared(shared: OpenableDocument) {
  const item = asShared(shared);
  const locks = await withSpinner(() => findLocks([item]));
  if (!locks) return;
  const isLocked = locks.length > 0;
  if (!isLocked && !isFolder(item)) return goToDocumentDesc(item);
  const inside = await withSpinner(() => contentsOf(item));
  if (!inside) return;
  const show = (folder: OpenableDocument, documents: SharedDocument[]) =>
    push('shareDocumentFolder', { item: folder, root: item, documents, title: `文件夹-${folder.name ?? ''}` });
  // The user's own lock applies to links, too: locked documents are shown in a list, which asks for the password.
  if (isLocked) show({ id: item.parent_id ?? '', name: '我的分享' }, [item, ...inside]);
  else show(item, inside);
}
