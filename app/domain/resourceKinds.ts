/*
 * Turns node types and statistics labels into the words, colours and icons that stand for them.
 * The clipboard word comes from the numeric node type, while colours and category settings are
 * looked up by Chinese label. The tables are fixed, and a key missing from them gets a default.
 */
import type { IconName } from '#/assets/icons';
import { colors } from '#/assets/theme';
import { NodeType } from './tree';

const clipboardWords: Record<number, string> = {
  [NodeType.note]: 'notebook',
  [NodeType.mindMap]: 'mindmap',
  [NodeType.questions]: 'survey',
  [NodeType.video]: 'video',
  [NodeType.teachingDesign]: 'teach_design',
};
type Kind = { type?: number; mimetype?: string; property?: { mimetype?: string } };
/** What the clipboard calls a resource or document. */
export function getResourceTypeByNode({ type = 0, mimetype, property }: Kind) {
  // An empty `mimetype` falls through to the one in `property`. With neither, the result is
  // undefined, which the next line treats as no image.
  const isImage = type === NodeType.file && (mimetype || property?.mimetype)?.includes('image');
  return isImage ? 'image' : (clipboardWords[type] ?? 'other');
}

const kindColors: Record<string, string> = {
  PDF: colors.PINK,
  PPT: colors.MIDDLEYELLOW,
  Word: colors.GREEN,
  Excel: colors.LIGHT_RED,
  视频: colors.LIGHTGREEN,
  音频: colors.ORANGE,
  图片: colors.RED,
  笔记: colors.LIGHT2BLUE,
  思维导图: colors.PURPLE,
  讨论: colors.LIGHT3BLUE,
  '作业/测练': colors.BLUE,
  教学设计: colors.DEEPGREEN,
};
/** The colour of a kind of resource, as the statistics name it. */
export const getResourceColorByType = (label: string) => kindColors[label] ?? colors.YELLOW;

type Category = { name: string; color: string; icon: IconName };
const others: Category = { name: '其他资源', color: colors.YELLOW, icon: 'other_file' };
/**
 * The key is the label looked up and `name` is what gets shown, so they may differ: '作业/测练资源'
 * shows as '作业/测练'.
 */
const categories: Record<string, Category> = {
  文档资源: { name: '文档资源', color: colors.PINK, icon: 'document_file' },
  视频资源: { name: '视频资源', color: colors.LIGHTGREEN, icon: 'video_file' },
  音频资源: { name: '音频资源', color: colors.ORANGE, icon: 'audio_file' },
  图片资源: { name: '图片资源', color: colors.RED, icon: 'image_file' },
  笔记资源: { name: '笔记资源', color: colors.LIGHT2BLUE, icon: 'note_file' },
  导图资源: { name: '导图资源', color: colors.PURPLE, icon: 'mind_map_file' },
  讨论资源: { name: '讨论资源', color: colors.LIGHT3BLUE, icon: 'discuss_file2' },
  '作业/测练资源': { name: '作业/测练', color: colors.BLUE, icon: 'qa_file' },
  教学设计: { name: '教学设计', color: colors.DEEPGREEN, icon: 'teach_design' },
};
/** How the statistics of a course show one of their categories. */
export const getResourceSettingByType = (label: string) => categories[label] ?? others;
