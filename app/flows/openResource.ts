import { hasEnded, mayWatch, WatchType } from '#/domain/courses';
import { readDate } from '#/domain/dates';
import { hasPreview, isAudioFile, isImageFile, isVideoFile } from '#/domain/files';
import type { Course, ResourceNode, Role } from '#/domain/records';
import { judgeRoleHasCourseOperationWeight, judgeRoleIsPreviewWeight, STUDENT } from '#/domain/roles';
import { isPublished, TaskType } from '#/domain/tasks';
import { NodeType } from '#/domain/tree';
import { askChoice, confirmButton } from '#/feedback/dialog';
import { toastNoViewer } from '#/feedback/resources';
import { HomeApi } from '#/net/api';
import { localPath } from '#/net/localPath';
import { schoolNow } from '#/platform/clock';
import { localPage } from '#/platform/localPage';
import { push } from '#/session/navigation';
import type { OpenedResource, Resource } from '#/session/routes';
import { mobilePage } from './schoolPages';

type Opened = {
  item: Resource;
  loginRole: Role;
  /** it lies in a sub-group */
  isSub: boolean;
  isMooc: boolean;
  /** viewing it is a task, which the student can mark as finished */
  showFinish: boolean;
};
/** The name of the kind in titles, and how its screen is opened. */
type Viewer = { kind: string; open: (resource: OpenedResource, opened: Opened) => void };

function notePath({ item, loginRole, isSub }: Opened) {
  const own = isSub && !item.from_share && !judgeRoleIsPreviewWeight(loginRole);
  return localPath('note', {
    node_id: item.id,
    group_id: item.group_id,
    type: isSub ? 'subgroup' : 'course',
    mode: own || judgeRoleHasCourseOperationWeight(loginRole) ? 'edit' : 'preview',
  });
}

function discussionPage({ item, loginRole, isSub, isMooc }: Opened) {
  const path = [item.group_id, item.id, item.quote_id];
  const page = isMooc
    ? mobilePage('paper_mobile', 'mooc', 'discuss', ...path)
    : mobilePage('paper_mobile', 'discuss', ...path, ...(isSub ? [item.subgroup_id] : []));
  return `${page}?role=${loginRole}`;
}

const study = ({ loginRole, showFinish }: Opened) => ({ loginRole, showFinish });
const player = (kind: string, route: 'audio' | 'img' | 'officeWeb'): Viewer => ({
  kind,
  open: (resource, opened) => push(route, { ...resource, ...study(opened) }),
});
const audio = player('音频', 'audio');
const video: Viewer = {
  kind: '视频',
  open: (resource, { loginRole, showFinish }) => push('video', { ...resource, loginRole, needFinish: showFinish }),
};

const viewers: Partial<Record<number, Viewer>> = {
  [NodeType.note]: {
    kind: '笔记',
    open: (resource, opened) =>
      push('courseNoteWeb', { ...resource, ...study(opened), source_url: localPage(), path: notePath(opened) }),
  },
  [NodeType.mindMap]: {
    kind: '导图',
    open: (resource, opened) => {
      const source_url = mobilePage('mindmap', opened.isSub ? 'subgroup' : 'group', 'preview', opened.item.id);
      push('mindMapWeb', { ...resource, ...study(opened), source_url });
    },
  },
  [NodeType.questions]: {
    kind: '问答',
    open: (resource, { loginRole, isMooc }) => push('courseQAWeb', { ...resource, role: loginRole, isMooc }),
  },
  [NodeType.discussion]: {
    kind: '讨论',
    open: (resource, opened) =>
      push('discussWeb', { ...resource, loginRole: opened.loginRole, source_url: discussionPage(opened) }),
  },
  [NodeType.video]: video,
  [NodeType.audio]: audio,
  [NodeType.teachingDesign]: {
    kind: '教学设计',
    open: (resource, { item, loginRole }) => {
      const source_url = mobilePage('paper_mobile', 'teach_design', item.quote_id);
      push('teachDesignWeb', { ...resource, loginRole, source_url });
    },
  },
};
/** The first match counts. */
const fileViewers: [is: typeof isVideoFile, Viewer][] = [
  [isVideoFile, video],
  [isAudioFile, audio],
  [isImageFile, player('图片', 'img')],
  [hasPreview, player('文件', 'officeWeb')],
];

const viewerOf = ({ type = 0, name = '', mimetype }: Resource) =>
  type === NodeType.file ? fileViewers.find(([is]) => is(name, mimetype))?.[1] : viewers[type];

/** The screens of these types show the start time themselves. */
const SHOW_OWN_START_TIME: number[] = [NodeType.questions, NodeType.discussion];

/** Waits until the user has read the reason: the scanner reads no codes below the dialog. */
async function refuse(title: string, reason: string) {
  await askChoice(title, reason, [[confirmButton('确定'), true]]);
  return false;
}

/**
 * Whether the user may open a resource of a course, or a task on it, now. Students can't before the task begins, nor
 * after the end of a course whose teachers have closed its content: a dialog says so, if `isWanted` is still true.
 */
export async function checkOpenable(
  { type = 0, start_time }: Partial<Pick<ResourceNode, 'type' | 'start_time'>>,
  role: Role,
  course: Partial<Course>,
  isWanted: () => boolean,
) {
  if (role !== STUDENT) return true;
  if (hasEnded(course, schoolNow())) {
    const answer = await HomeApi.groupFiledSetting({ group_id: course.id ?? '' });
    if (!answer?.success || !isWanted()) return false;
    if (!mayWatch(WatchType.content, role, course, answer.data?.end_setting ?? {}, schoolNow()))
      return refuse('无权限', '课程结束后，教师关闭了对课程内容的访问');
  }
  const start = start_time && !SHOW_OWN_START_TIME.includes(type) ? readDate(start_time) : undefined;
  if (!start?.isAfter(schoolNow())) return true;
  return refuse('任务尚未开始', `任务开始时间：${start.format('YYYY-MM-DD HH:mm:ss')}`);
}

type Place = { isSub?: boolean; isMooc?: boolean; course?: Course };

/** Opens a resource in the screen for its kind. Its `course` is the current one by default. Does nothing for folders. */
export function goToGroupFileDesc(
  item: Resource,
  loginRole: Role,
  { isSub = false, isMooc = false, course }: Place = {},
) {
  const viewer = viewerOf(item);
  if (!viewer) {
    if (item.type === NodeType.file) toastNoViewer();
    return;
  }
  const showFinish = loginRole === STUDENT && isPublished(item) && item.task_type === TaskType.watching;
  viewer.open(
    { item, isCourse: true, isSub, course, title: `${viewer.kind}-${item.name ?? ''}` },
    { item, loginRole, isSub, isMooc, showFinish },
  );
}
