import { listedCourses } from './courses';
import type { Course } from './records';

const course = (id: string, created_at: string, ...people: [role: number, nickname: string][]) =>
  ({ id, created_at, teachers: people.map(([role, nickname]) => ({ role, nickname })) }) as Course;

test('courses come latest first, each with its creator and teachers in this order', () => {
  const listed = listedCourses([
    course('old', '2026-01-01 08:00:00', [1, '学生'], [2, '助教']),
    course('first', '2026-03-01 08:00:00', [4, '甲'], [3, '乙'], [2, '丙'], [4, '丁']),
    course('second', '2026-03-01 08:00:00'),
    { id: 'new', created_at: '2026-03-02 08:00:00' } as Course,
  ]);
  expect(listed.map(({ id, teachers }) => [id, teachers?.map(({ nickname }) => nickname).join('')])).toEqual([
    ['new', undefined],
    ['first', '乙甲丁'],
    ['second', ''],
    ['old', ''],
  ]);
});
