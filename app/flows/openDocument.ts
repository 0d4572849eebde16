import { hasPreview } from '#/domain/files';
import { NodeType } from '#/domain/tree';
import { tellNoViewer } from '#/feedback/resources';
import { toast_info } from '#/feedback/toast';
import { localPath } from '#/net/localPath';
import { localPage } from '#/platform/localPage';
import { push } from '#/session/navigation';
import type { OpenableDocument } from '#/session/routes';
import { select } from '#/session/session';
import { mobilePage } from './schoolPages';

type Open = (item: OpenableDocument) => void;
const opened = (kind: string, item: OpenableDocument) =>
  ({ item, isDocument: true, title: `${kind}-${item.name ?? ''}` }) as const;

const video: Open = (item) => push('video', opened('视频', item));
const audio: Open = (item) => push('audio', opened('音频', item));

const userId = () => select(({ auth }) => auth.user.id);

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

/** Stored files are known by their MIME type alone. */
function file(item: OpenableDocument) {
  const { name = '', property } = item;
  const mimetype = property?.mimetype;
  if (mimetype?.includes('video/')) video(item);
  else if (mimetype?.includes('audio/')) audio(item);
  else if (mimetype?.includes('image/')) push('img', opened('图片', item));
  else if (mimetype && hasPreview(name, mimetype)) push('officeWeb', opened('文件', { ...item, mimetype }));
  else tellNoViewer();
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

/** Opens a document of the user's own, or one that somebody shares, in the screen for its kind. Folders open nothing here. */
export const goToDocumentDesc = (item: OpenableDocument) => openers[item.type ?? 0]?.(item);
