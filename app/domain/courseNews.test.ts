import { getMemberInviteAlertMsg, transformMessage } from './courseNews';
import type { CourseEvent } from './records';

type Body = CourseEvent['msgBody'];
const wang = { operator: { id: '1', nickname: '王老师' } };
const zhang = { id: '4', nickname: '张同学' };
const group = { id: 'math', name: '高数' };
const subgroup = { id: 'a', name: '甲组' };
const told = (msgCode: number, content: Body['content'] = {}, rest: Body = {}, reader = '9') =>
  transformMessage({ msgCode, msgBody: { ...wang, group, subgroup, content, ...rest } }, { id: reader });

test.each<[string, number, Body['content']?]>([
  ['对话--//暂未实现', 10001],
  ['课程《高数》已被王老师删除', 10002],
  ['张同学已被移出课程《高数》', 10003, zhang],
  ['王老师邀请你加入课程《高数》', 10004],
  ['王老师申请加入课程《高数》- 班级《一班》', 10005, { class_name: '一班' }],
  ['王老师已同意你加入课程《高数》- 班级《一班》', 10006, { class_name: '一班', verify: 1 }],
  ['王老师已拒绝你加入课程《高数》', 10006, { verify: 2 }],
  ['王老师已加入课程《高数》', 20004, { class_name: ' ' }],
  ['王老师已加入课程《高数》- 班级《一班》', 20004, { class_name: '一班' }],
  ['王老师已退出课程《高数》', 20005],
  ['王老师将张同学移出 - 课程《高数》', 20006, zhang],
  ['王老师 将 张同学 设置为教师', 20007, { ...zhang, new_role: 4 }],
  ['王老师 将 张同学 设置为', 20007, { ...zhang, new_role: 9 }],
  ['王老师发布新任务 - 《作业》', 20008, { name: '作业' }],
  ['王老师撤销了任务 - 《作业》', 20009, { name: '作业' }],
  ['王老师修改了任务 - 《作业》', 20010, { name: '作业' }],
  ['王老师将张同学的帖子置顶', 20012, { ...zhang, is_top: 2 }],
  ['王老师将您的帖子取消置顶', 20012, { is_top: 1 }],
  ['王老师将张同学的帖子设置精华', 20013, { ...zhang, is_best: 2 }],
  ['王老师将张同学的帖子取消精华', 20013, zhang],
  ['发帖 - 《极限》 已被王老师删除', 20014, { point_title: '极限' }],
  ['课程《高数》起止时间已改变', 20016],
  ['张同学 的帖子被王老师点赞', 20023, { ...zhang, like: 1 }],
  ['张同学 的帖子点赞被王老师撤消', 20023, { ...zhang, like: -1 }],
  ['', 20023, zhang],
  ['张同学 的回帖被王老师点赞', 20024, { ...zhang, like: 1 }],
  ['张同学 的回帖点赞被王老师撤消', 20024, { ...zhang, like: -1 }],
  ['王老师回复了张同学的回帖', 20025, zhang],
  ['王老师回复了李同学的帖子', 20026, { point_creator_user_id: '5', point_creator_nickname: '李同学' }],
  ['王老师回复了您的帖子', 20026, { point_creator_user_id: '9', point_creator_nickname: '赵同学' }],
  ['王老师回复了您的帖子', 20026],
  ['张同学已被王老师添加到小组甲组', 30001, zhang],
  ['张同学已被王老师移出小组甲组', 30003, zhang],
  ['小组甲组已被王老师删除', 30004],
  ['分组方案期中已被王老师删除', 30005, { schemas_name: '期中' }],
  ['王老师在小组甲组中添加了新资源笔记', 30007, { name: '笔记' }],
  ['[20099]', 20099],
])('%s (%d)', (sentence, code, content = {}) => {
  expect(told(code, content)).toBe(sentence);
});

test('the reader is 您, by either id; missing ids are nobody’s', () => {
  expect(told(20006, zhang, {}, '1')).toBe('您将张同学移出 - 课程《高数》');
  expect(told(20006, zhang, {}, '4')).toBe('王老师将您移出 - 课程《高数》');
  expect(told(30001, { user_id: '4', nickname: '张同学' }, {}, '4')).toBe('您已被王老师添加到小组甲组');
  expect(transformMessage({ msgCode: 20006, msgBody: {} }, {})).toBe('将移出 - 课程《》');
});

test('an applicant whose class is gone', () => {
  expect(getMemberInviteAlertMsg('张同学', '一班')).toBe(
    '"张同学"申请的《一班》已被删除，请邀请加入或通知学生重新加入。',
  );
  expect(getMemberInviteAlertMsg('张同学', '')).toContain('申请的班级已被删除');
});
