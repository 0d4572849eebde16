/*
 * Checks the joined menu titles, and so their order, for students and staff in two kinds of
 * course.
 */
import { studyEntries } from './studyMenu';

test.each([
  [1, '1', '我的画像,课程任务,学习时长,签到记录,课堂表现,评价活动,错题本'],
  [1, '2', '课程任务,学习时长'],
  [4, '1', '排行榜,课程任务,学习时长,签到,课堂表现,评价活动,总评成绩'],
  [5, '2', '课程任务,学习时长,总评成绩'],
])('role %s in a course of kind %s', (role, course_property, titles) => {
  const entries = studyEntries(role, { course_property });
  expect(entries.map(({ title }) => title).join()).toBe(titles);
});
