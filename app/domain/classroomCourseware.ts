import { readDate } from './dates';
import { hasPreview, isAudioFile, isImageFile, isVideoFile } from './files';
import type { Courseware, ResourceNode } from './records';
import { isPublished, TaskType } from './tasks';
import { NodeType } from './tree';

type Published = Partial<Pick<ResourceNode, 'type' | 'published' | 'task_type' | 'end_time'>>;

/** Label of the button that publishes, changes or extends the task on a courseware. */
export function getTaskStatusName(node: Published = {}, now: number) {
  if (!isPublished(node)) return '立即发布';
  const { end_time } = node;
  return end_time && readDate(end_time).isBefore(now) ? '延长任务' : '修改任务';
}

/** The short word for the task on a courseware, or for the one that it would get. */
export function getSimpleTaskTypeName(node: Published = {}) {
  const { type, task_type } = node;
  if (isPublished(node))
    return { [TaskType.watching]: '任务', [TaskType.discussion]: '讨论' }[task_type ?? 0] ?? '答题';
  return { [NodeType.discussion]: '讨论', [NodeType.questions]: '课堂练习' }[type ?? 0] ?? '观看任务';
}

type Step = { node: ResourceNode } | { remind: string };

/** The courseware before (-1) or after (1) the one that plays, in the folder that the teacher has chosen. */
export function adjacentCourseware(rows: ResourceNode[], playing: string | undefined, direction: 1 | -1): Step {
  if (!playing) return { remind: '请先选择一个课堂课件' };
  const playable = rows.filter(({ type }) => type !== NodeType.folder);
  const place = playable.findIndex(({ id }) => id === playing);
  if (place < 0) return { remind: '请在所选课件目录下选择一个课件' };
  const node = playable[place + direction];
  return node ? { node } : { remind: direction < 0 ? '当前是第一个活动' : '当前是最后一个活动' };
}

export type PreviewKind =
  'note' | 'mindMap' | 'video' | 'audio' | 'image' | 'office' | 'questions' | 'discussion' | 'teachingDesign';

const kinds: Partial<Record<number, PreviewKind>> = {
  [NodeType.note]: 'note',
  [NodeType.mindMap]: 'mindMap',
  [NodeType.questions]: 'questions',
  [NodeType.discussion]: 'discussion',
  [NodeType.video]: 'video',
  [NodeType.audio]: 'audio',
  [NodeType.teachingDesign]: 'teachingDesign',
};
/** The first match counts, since a file may match two kinds. */
const fileKinds: [is: typeof isVideoFile, PreviewKind][] = [
  [isVideoFile, 'video'],
  [isAudioFile, 'audio'],
  [isImageFile, 'image'],
  [hasPreview, 'office'],
];

/** Which viewer shows a courseware; undefined if there is none. */
export const previewKindOf = ({ courseware_type = 0, courseware_name = '', mimetype }: Partial<Courseware>) =>
  courseware_type === NodeType.file
    ? fileKinds.find(([is]) => is(courseware_name, mimetype))?.[1]
    : kinds[courseware_type];
