/*
 * Pairs each label that a picker shows with the value kept in the settings. The MOOC lists are
 * filtered from the full ones, so a changed label reaches both, and aboutSetting can look up a
 * MOOC choice in the full list.
 */
import { isMarkedByStudents, TaskType } from '#/domain/tasks';

/** The options of the settings, in the order shown. */

export const TaskTypePicker = [
  { label: '作业', value: 2 },
  { label: '课堂练习', value: 3 },
  { label: '测验', value: 4 },
  { label: '问卷', value: 5 },
];
/** MOOC courses have no exercises in class. */
export const TaskTypeMoocPicker = TaskTypePicker.filter(({ value }) => value !== TaskType.practice);
/**
 * The values run 1, 3, 4, 2, so the position of an option can't stand for its value.
 */
export const ReviewTypePicker = [
  { label: '不公布', value: 1 },
  { label: '定时公布', value: 3 },
  { label: '批阅后公布', value: 4 },
  { label: '提交后公布', value: 2 },
];
export const DistributeTypePicker = [
  { label: '全体', value: 3 },
  { label: '班级', value: 4 },
  { label: '小组', value: 2 },
  { label: '个人', value: 1 },
];
export const MarkModePicker = [
  { label: '教师常规批阅', value: 1 },
  { label: '教师多人批阅', value: 2 },
  { label: '学生自评', value: 3 },
  { label: '学生互评', value: 4 },
];
export const MarkModeMoocPicker = MarkModePicker.filter(({ value }) => !isMarkedByStudents(value));
export const MarkScoreTypePicker = [
  { label: '平均分', value: 1 },
  { label: '去掉最低最高分后平均分', value: 2 },
];
export const YesNoPicker = [
  { label: '是', value: true },
  { label: '否', value: false },
];
