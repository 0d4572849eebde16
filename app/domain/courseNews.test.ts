/*
 * Pins the exact Chinese sentences that course events turn into. The `told` helper wraps a code
 * and its content in an event by teacher 王老师 and has `transformMessage` render it for a chosen
 * reader; the table goes through the codes for a reader who isn't involved, and later tests switch
 * the reader to see names give way to 您. The notice about a deleted class is checked separately,
 * as it needs no event.
 */
import { EventCode } from '#/domain/records';
import { getMemberInviteAlertMsg, transformMessage } from './courseNews';
import type { CourseEvent } from './records';

type Body = CourseEvent['msgBody'];
const wang = { operator: { id: '1', nickname: '王老师' } };
const zhang = { id: '4', nickname: '张同学' };
const group = { id: 'math', name: '高数' };
const subgroup = { id: 'a', name: '甲组' };
/**
 * `rest` is spread last, so it can replace the operator, group or content. The default reader '9'
 * is neither 王老师 ('1') nor 张同学 ('4'), so both appear by name unless a test passes another reader.
 */
const told = (msgCode: number, content: Body['content'] = {}, rest: Body = {}, reader = '9') =>
  transformMessage({ msgCode, msgBody: { ...wang, group, subgroup, content, ...rest } }, { id: reader });

// Rows hold the sentence, the code and optional content. Several pin fallbacks: a blank class name
// adds no class, a like without a value gives an empty text, and 20099, which has no sentence,
// comes out as its number in brackets.
test.each<[string, number, Body['content']?]>([
  ['对话--//暂未实现', EventCode.dialogue],
  ['课程《高数》已被王老师删除', EventCode.courseDeleted],
  ['张同学已被移出课程《高数》', EventCode.removedFromCourse, zhang],
  ['王老师邀请你加入课程《高数》', EventCode.invitation],
  ['王老师申请加入课程《高数》- 班级《一班》', EventCode.application, { class_name: '一班' }],
  ['王老师已同意你加入课程《高数》- 班级《一班》', EventCode.applicationAnswered, { class_name: '一班', verify: 1 }],
  ['王老师已拒绝你加入课程《高数》', EventCode.applicationAnswered, { verify: 2 }],
  ['王老师已加入课程《高数》', EventCode.memberJoined, { class_name: ' ' }],
  ['王老师已加入课程《高数》- 班级《一班》', EventCode.memberJoined, { class_name: '一班' }],
  ['王老师已退出课程《高数》', EventCode.memberLeft],
  ['王老师将张同学移出 - 课程《高数》', EventCode.memberRemoved, zhang],
  ['王老师 将 张同学 设置为教师', EventCode.roleChanged, { ...zhang, new_role: 4 }],
  ['王老师 将 张同学 设置为', EventCode.roleChanged, { ...zhang, new_role: 9 }],
  ['王老师发布新任务 - 《作业》', EventCode.taskPublished, { name: '作业' }],
  ['王老师撤销了任务 - 《作业》', EventCode.taskRevoked, { name: '作业' }],
  ['王老师修改了任务 - 《作业》', EventCode.taskChanged, { name: '作业' }],
  ['王老师将张同学的帖子置顶', EventCode.postPinned, { ...zhang, is_top: 2 }],
  ['王老师将您的帖子取消置顶', EventCode.postPinned, { is_top: 1 }],
  ['王老师将张同学的帖子设置精华', EventCode.postCommended, { ...zhang, is_best: 2 }],
  ['王老师将张同学的帖子取消精华', EventCode.postCommended, zhang],
  ['发帖 - 《极限》 已被王老师删除', EventCode.postDeleted, { point_title: '极限' }],
  ['课程《高数》起止时间已改变', EventCode.courseTimesChanged],
  ['张同学 的帖子被王老师点赞', EventCode.postLiked, { ...zhang, like: 1 }],
  ['张同学 的帖子点赞被王老师撤消', EventCode.postLiked, { ...zhang, like: -1 }],
  ['', EventCode.postLiked, zhang],
  ['张同学 的回帖被王老师点赞', EventCode.replyLiked, { ...zhang, like: 1 }],
  ['张同学 的回帖点赞被王老师撤消', EventCode.replyLiked, { ...zhang, like: -1 }],
  ['王老师回复了张同学的回帖', EventCode.replyAnswered, zhang],
  [
    '王老师回复了李同学的帖子',
    EventCode.postAnswered,
    { point_creator_user_id: '5', point_creator_nickname: '李同学' },
  ],
  ['王老师回复了您的帖子', EventCode.postAnswered, { point_creator_user_id: '9', point_creator_nickname: '赵同学' }],
  ['王老师回复了您的帖子', EventCode.postAnswered],
  ['张同学已被王老师添加到小组甲组', EventCode.subgroupJoined, zhang],
  ['张同学已被王老师移出小组甲组', EventCode.subgroupLeft, zhang],
  ['小组甲组已被王老师删除', EventCode.subgroupDeleted],
  ['分组方案期中已被王老师删除', EventCode.schemaDeleted, { schemas_name: '期中' }],
  ['王老师在小组甲组中添加了新资源笔记', EventCode.subgroupResourceAdded, { name: '笔记' }],
  ['[20099]', 20099],
])('%s (%d)', (sentence, code, content = {}) => {
  expect(told(code, content)).toBe(sentence);
});

test('the reader is addressed as 您 by either id; a missing id matches nobody', () => {
  // The same event read from both sides: reader '1' is the operator, reader '4' the member who was
  // removed.
  expect(told(EventCode.memberRemoved, zhang, {}, '1')).toBe('您将张同学移出 - 课程《高数》');
  expect(told(EventCode.memberRemoved, zhang, {}, '4')).toBe('王老师将您移出 - 课程《高数》');
  // Here the member is identified by `user_id` instead of `id`.
  expect(told(EventCode.subgroupJoined, { user_id: '4', nickname: '张同学' }, {}, '4')).toBe(
    '您已被王老师添加到小组甲组',
  );
  // Both the operator's id and the reader's id are undefined here. They must not count as equal,
  // or the sentence would begin with 您.
  expect(transformMessage({ msgCode: EventCode.memberRemoved, msgBody: {} }, {})).toBe('将移出 - 课程《》');
});

test('message for an application to a deleted class', () => {
  expect(getMemberInviteAlertMsg('张同学', '一班')).toBe(
    '"张同学"申请的《一班》已被删除，请邀请加入或通知学生重新加入。',
  );
  // An empty class name yields the general word 班级 without brackets.
  expect(getMemberInviteAlertMsg('张同学', '')).toContain('申请的班级已被删除');
});
