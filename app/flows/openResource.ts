import { hasPreview, isAudioFile, isImageFile, isVideoFile } from '#/domain/files';
import type { ResourceNode, Role } from '#/domain/records';
import { judgeRoleHasCourseOperationWeight, STUDENT } from '#/domain/roles';
import { TaskType } from '#/domain/tasks';
import { NodeType } from '#/domain/tree';
import { toast_fail } from '#/feedback/toast';
import { getApiPrefix, isTest } from '#/net/prefix';
import { localPage } from '#/platform/localPage';
import { push } from '#/session/navigation';
import { select } from '#/session/session';

/** A node of a course or sub-group, or a task on one. */
type Resource = Pick<ResourceNode, 'id' | 'name' | 'type' | 'group_id'> &
  Partial<
    Pick<ResourceNode, 'quote_id' | 'paper_id' | 'mimetype' | 'published' | 'task_type' | 'subgroup_id' | 'from_share'>
  >;
type Opened = {
  item: Resource;
  loginRole: Role;
  /** it lies in a sub-group */
  isSub: boolean;
  isMooc: boolean;
  /** a student has to look at it as a task, and may say when that is done */
  showFinish: boolean;
};
type Viewer = {
  route:
    | 'courseNoteWeb'
    | 'mindMapWeb'
    | 'courseQAWeb'
    | 'discussWeb'
    | 'teachDesignWeb'
    | 'officeWeb'
    | 'video'
    | 'audio'
    | 'img';
  kind: string;
  params: (opened: Opened) => object;
};

/** The address of one of the school's pages for phones. */
const mobilePage = (...path: (string | undefined)[]) =>
  (getApiPrefix('base_mobilepage') ?? '') + path.map((piece) => encodeURIComponent(piece ?? '')).join('/');

/** Notes open in a page that travels inside the app. It wants its fields apart by two ampersands. */
function notePath({ item, loginRole, isSub }: Opened) {
  const own = isSub && !item.from_share;
  const fields = {
    node_id: item.id,
    group_id: item.group_id,
    type: isSub ? 'subgroup' : 'course',
    mode: own || judgeRoleHasCourseOperationWeight(loginRole) ? 'edit' : 'preview',
    ...(!isTest() && { school_code: select(({ auth }) => auth.schoolConfig.school?.code) ?? '' }),
  };
  return `#/note?${Object.entries(fields)
    .map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
    .join('&&')}`;
}

function discussionPage({ item, loginRole, isSub, isMooc }: Opened) {
  const path = [item.group_id, item.id, item.quote_id];
  const page = isMooc
    ? mobilePage('paper_mobile', 'mooc', 'discuss', ...path)
    : mobilePage('paper_mobile', 'discuss', ...path, ...(isSub ? [item.subgroup_id] : []));
  return `${page}?role=${loginRole}`;
}

const study = ({ loginRole, showFinish }: Opened) => ({ loginRole, showFinish });
const video: Viewer = {
  route: 'video',
  kind: '视频',
  params: ({ loginRole, showFinish }) => ({ loginRole, needFinish: showFinish }),
};
const audio: Viewer = { route: 'audio', kind: '音频', params: study };

const viewers: Partial<Record<number, Viewer>> = {
  [NodeType.note]: {
    route: 'courseNoteWeb',
    kind: '笔记',
    params: (opened) => ({ ...study(opened), source_url: localPage(), path: notePath(opened) }),
  },
  [NodeType.mindMap]: {
    route: 'mindMapWeb',
    kind: '导图',
    params: (opened) => ({
      ...study(opened),
      source_url: mobilePage('mindmap', opened.isSub ? 'subgroup' : 'group', 'preview', opened.item.id),
    }),
  },
  [NodeType.questions]: {
    route: 'courseQAWeb',
    kind: '问答',
    params: ({ loginRole, isMooc }) => ({ role: loginRole, isMooc }),
  },
  [NodeType.discussion]: {
    route: 'discussWeb',
    kind: '讨论',
    params: (opened) => ({ loginRole: opened.loginRole, source_url: discussionPage(opened) }),
  },
  [NodeType.video]: video,
  [NodeType.audio]: audio,
  [NodeType.teachingDesign]: {
    route: 'teachDesignWeb',
    kind: '教学设计',
    params: ({ item, loginRole }) => ({
      loginRole,
      source_url: mobilePage('paper_mobile', 'teach_design', item.quote_id),
    }),
  },
};
/** The first kind that a file is of counts. */
const fileViewers: [is: typeof isVideoFile, Viewer][] = [
  [isVideoFile, video],
  [isAudioFile, audio],
  [isImageFile, { route: 'img', kind: '图片', params: study }],
  [hasPreview, { route: 'officeWeb', kind: '文件', params: study }],
];

const viewerOf = ({ type, name, mimetype }: Resource) =>
  type === NodeType.file ? fileViewers.find(([is]) => is(name, mimetype))?.[1] : viewers[type];

/** Opens a resource of a course in the screen for its kind. Folders open nothing here. */
export function goToGroupFileDesc(item: Resource, loginRole: Role, { isSub = false, isMooc = false } = {}) {
  const viewer = viewerOf(item);
  if (!viewer) {
    if (item.type === NodeType.file) toast_fail('移动客户端暂不支持打开此类型文件');
    return;
  }
  const showFinish = loginRole === STUDENT && item.published === 1 && item.task_type === TaskType.watching;
  push(viewer.route, {
    item,
    isCourse: true,
    isSub,
    title: `${viewer.kind}-${item.name}`,
    ...viewer.params({ item, loginRole, isSub, isMooc, showFinish }),
  });
}
