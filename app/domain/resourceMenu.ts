import type { MenuEntry } from './dialog';
import type { Course, Member, ResourceNode, Role } from './records';
import { judgeMemberRoleWeight, judgeRoleIsPreviewWeight, STUDENT } from './roles';
import { isPublished } from './tasks';
import { canBePublic, NodeType } from './tree';
import { getFolderPublicStatus } from './treeStatus';
import { NO, YES } from './yesNo';

const { folder, file, questions, discussion, video, audio, teachingDesign } = NodeType;

/** Whether students see a resource, or everything in a folder. */
export const isVisible = (tree: ResourceNode[], node: ResourceNode) =>
  node.type === folder ? getFolderPublicStatus(tree, node.id) === YES : node.public === YES;
const canBeShown = (tree: ResourceNode[], node: ResourceNode) =>
  node.type === folder ? getFolderPublicStatus(tree, node.id) > 0 : canBePublic(node);

const STORED: number[] = [file, video, audio];
export const isDownloadable = ({ type, download }: ResourceNode) => STORED.includes(type) && download === YES;
/** The value to send when the user toggles it. */
export const toggledDownload = (node: ResourceNode) => (isDownloadable(node) ? NO : YES);

/** The tag, or an empty text if it is blank. */
export const tagOf = ({ tag }: Pick<ResourceNode, 'tag'>) => (tag?.trim() ? tag : '');

export type ResourceAction =
  | 'showTime'
  | 'setTag'
  | 'setTask'
  | 'editQuestions'
  | 'setPublic'
  | 'setDownload'
  | 'rename'
  | 'copy'
  | 'move'
  | 'showCode'
  | 'bindKnowledge'
  | 'report'
  | 'remove';
const visibleEntries = <Action extends string>(entries: MenuEntry<Action>[]) =>
  entries.filter(({ when = true }) => when);

/** The menu of a course resource for a role. If it is empty, the row has no menu button. */
export function resourceMenu(tree: ResourceNode[], node: ResourceNode, role: Role): MenuEntry<ResourceAction>[] {
  const is = (...types: number[]) => types.includes(node.type);
  const time: MenuEntry<ResourceAction> = { does: 'showTime', text: '查看学习时长', when: !is(folder) };
  const all: MenuEntry<ResourceAction>[] = [
    time,
    { does: 'setTag', text: tagOf(node) ? '编辑活动标签' : '设置活动标签' },
    {
      does: 'setTask',
      text: isPublished(node) ? '修改发布' : '发布任务',
      when: !is(folder, teachingDesign),
    },
    { does: 'editQuestions', text: '问答编辑', when: is(questions) },
    {
      does: 'setPublic',
      text: isVisible(tree, node) ? '取消学生可见' : '设置学生可见',
      when: canBeShown(tree, node),
    },
    { does: 'setDownload', text: isDownloadable(node) ? '禁止学生下载' : '允许学生下载', when: is(...STORED) },
    { does: 'rename', text: '重命名' },
    { does: 'copy', text: '文档复制', when: !is(folder, discussion) },
    { does: 'move', text: '移动到' },
    { does: 'showCode', text: '资源二维码', when: !is(folder) },
    { does: 'bindKnowledge', text: '关联知识点' },
    { does: 'report', text: '问题反馈', when: !is(folder) },
    { does: 'remove', text: '删除', isDestructive: true },
  ];
  return visibleEntries(judgeRoleIsPreviewWeight(role) ? [] : role === STUDENT ? [time] : all);
}

type SubgroupAction = 'rename' | 'share' | 'copy' | 'move' | 'remove';

/** The menu of a sub-group's resource, where members may do what teachers do in the course. */
export function subgroupMenu({ type, is_shared }: ResourceNode, role: Role, mayDelete: boolean) {
  if (judgeRoleIsPreviewWeight(role)) return [];
  const isFolder = type === folder;
  return visibleEntries<SubgroupAction>([
    { does: 'rename', text: '重命名' },
    { does: 'share', text: is_shared ? '取消公开' : '公开资源', when: !isFolder && role !== STUDENT },
    { does: 'copy', text: '文档复制', when: !isFolder && type !== discussion },
    { does: 'move', text: '移动到' },
    { does: 'remove', text: '删除', isDestructive: true, when: mayDelete },
  ]);
}

type DeleteContext = { user?: string; role: Role; members: Member[]; course: Partial<Course> };

/**
 * The creators of the resource and of the course may delete it, and so may members with a higher role than its creator.
 */
export function mayDeleteResource({ creator = '' }: ResourceNode, { user = '', role, members, course }: DeleteContext) {
  if (user && (user === creator || user === course.creator)) return true;
  return judgeMemberRoleWeight(user, creator, members, role);
}
