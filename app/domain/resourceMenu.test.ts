/*
 * Pins down which menu entries each role gets for course and sub-group resources, and who may
 * delete a resource. The menus are compared as their texts joined by spaces, so a changed order
 * fails as well as a missing entry. Deletion is tried both with a member list and with an empty
 * one.
 */
import type { ResourceNode } from './records';
import { mayDeleteResource, resourceMenu, subgroupMenu } from './resourceMenu';
import { NodeType } from './tree';

const node = (fields: Partial<ResourceNode>): ResourceNode => ({
  id: 'it',
  parent_id: 'root',
  group_id: 'math',
  name: '',
  type: NodeType.note,
  ...fields,
});
/**
 * The tested node has the id 'it', and the nodes of `inside` become its children through
 * `parent_id`, which is what a folder's visibility is worked out from. Role 3 is the course's
 * creator.
 */
const offered = (fields: Partial<ResourceNode>, role = 3, inside: Partial<ResourceNode>[] = []) => {
  const it = node(fields);
  const below = inside.map((each, index) => node({ id: `in-${index}`, parent_id: 'it', ...each }));
  return resourceMenu([it, ...below], it, role)
    .map(({ text }) => text)
    .join(' ');
};

const often = '重命名 文档复制 移动到 资源二维码 关联知识点 问题反馈 删除';
const stored = `查看学习时长 设置活动标签 发布任务 设置学生可见 允许学生下载 ${often}`;
test.each([
  ['folder', '设置活动标签 重命名 移动到 关联知识点 删除'],
  ['note', `查看学习时长 设置活动标签 发布任务 设置学生可见 ${often}`],
  ['mindMap', `查看学习时长 设置活动标签 发布任务 设置学生可见 ${often}`],
  ['file', stored],
  ['questions', `查看学习时长 设置活动标签 发布任务 问答编辑 ${often}`],
  ['discussion', `查看学习时长 设置活动标签 发布任务 设置学生可见 ${often.replace('文档复制 ', '')}`],
  ['video', stored],
  ['audio', stored],
  ['teachingDesign', `查看学习时长 设置活动标签 设置学生可见 ${often}`],
] as const)('the menu of a %s, by role', (kind, all) => {
  const type = NodeType[kind];
  for (const staff of [2, 3, 4, 6]) expect(offered({ type }, staff)).toBe(all);
  // A student's menu holds the study time alone, and that entry is hidden for folders, so a folder
  // leaves the menu empty.
  expect(offered({ type }, 1)).toBe(kind === 'folder' ? '' : '查看学习时长');
  for (const onlooker of [5, 7, 8]) expect(offered({ type }, onlooker)).toBe('');
});

test('the menu reflects the current settings', () => {
  const set = { type: NodeType.file, tag: '课前', published: 1, public: 2, download: 2 };
  expect(offered(set)).toBe(`查看学习时长 编辑活动标签 修改发布 取消学生可见 禁止学生下载 ${often}`);
  // The tag is trimmed before it is judged, so a single space counts as no tag.
  expect(offered({ tag: ' ' })).toContain('设置活动标签');
});

// One hidden resource is enough to offer showing the whole folder. Question sets count neither
// way, so a folder with nothing else offers neither entry.
test.each([
  ['nothing', [], false, false],
  ['only question sets', [{ type: NodeType.questions }], false, false],
  ['a hidden resource', [{ public: 2 }, { public: 1 }], true, false],
  ['only visible resources', [{ public: 2 }, { type: NodeType.questions }], false, true],
])('showing or hiding a folder with %s', (_, inside, canShow, canHide) => {
  const menu = offered({ type: NodeType.folder }, 3, inside);
  expect([menu.includes('设置学生可见'), menu.includes('取消学生可见')]).toEqual([canShow, canHide]);
});

test.each<[string, Partial<ResourceNode>, number, string]>([
  ['a teacher', {}, 4, '重命名 公开资源 文档复制 移动到 删除'],
  ['a teacher, once it is shared', { is_shared: true }, 4, '重命名 取消公开 文档复制 移动到 删除'],
  ['a member', { is_shared: true }, 1, '重命名 文档复制 移动到 删除'],
  ['a teacher with a folder', { type: NodeType.folder }, 3, '重命名 移动到 删除'],
  ['a teacher with a discussion', { type: NodeType.discussion }, 3, '重命名 公开资源 移动到 删除'],
  ['a supervisor', {}, 5, ''],
])('what %s can do in a sub-group', (_, fields, role, all) => {
  const texts = (mayDelete: boolean) => subgroupMenu(node(fields), role, mayDelete).map(({ text }) => text);
  expect(texts(true).join(' ')).toBe(all);
  expect(texts(false)).not.toContain('删除');
});

const member = (user_id: string, role: number) => ({ user_id, role, nickname: '' });
const members = [member('creator', 3), member('teacher', 4), member('assistant', 2), member('student', 1)];
// 'office' is in no member list and passes as the course's creator; 'stranger' is in none either
// and fails.
test.each([
  ['assistant', 'assistant', true],
  ['assistant', 'student', true],
  ['assistant', 'teacher', false],
  ['teacher', 'assistant', true],
  ['teacher', 'creator', false],
  ['office', 'creator', true],
  ['stranger', 'student', false],
  [undefined, undefined, false],
])('may %s delete what %s has made?', (user, creator, may) => {
  expect(mayDeleteResource(node({ creator }), { user, role: 4, members, course: { creator: 'office' } })).toBe(may);
  // With no members the role alone decides, and role 1 is refused, so being the resource's creator
  // is the one way left. `Boolean(user)` covers the last row, where both ids are missing and would
  // otherwise match.
  expect(mayDeleteResource(node({ creator }), { user, role: 1, members: [], course: {} })).toBe(
    Boolean(user) && user === creator,
  );
});
