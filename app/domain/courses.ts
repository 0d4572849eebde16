import { latestFirst } from './order';
import type { Course, Role } from './records';

/** In which order people stand in a list: creators before teachers, teachers before assistants. */
export const roleSortMeta: Record<Role, number> = { 3: 1, 4: 2, 2: 4, 5: 4, 1: 5 };
const TAUGHT_BY: Role[] = [3, 4];

/** The courses as lists show them: latest first, each with its creator and teachers alone. */
export const listedCourses = (courses: Course[]) =>
  courses
    .map((course) => {
      const teachers = course.teachers
        ?.filter(({ role }) => TAUGHT_BY.includes(role))
        .sort((a, b) => (roleSortMeta[a.role] ?? 9) - (roleSortMeta[b.role] ?? 9));
      return teachers ? { ...course, teachers } : course;
    })
    .sort(latestFirst('created_at'));

/** A changed course as lists keep it: the server leaves out its people, who are the same as before. */
export const withPeople = (changed: Course, before?: Course): Course => ({
  ...changed,
  teachers: changed.teachers ?? before?.teachers,
  member_count: changed.member_count ?? before?.member_count,
});
