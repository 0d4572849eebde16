import type { Course, Role } from './records';

/** In which order people stand in a list: creators before teachers, teachers before assistants. */
export const roleSortMeta: Record<Role, number> = { 3: 1, 4: 2, 2: 4, 5: 4, 1: 5 };
const TAUGHT_BY: Role[] = [3, 4];

const latestFirst = (a: Course, b: Course) => (a.created_at < b.created_at ? 1 : a.created_at > b.created_at ? -1 : 0);

/** The courses as lists show them: latest first, each with its creator and teachers alone. */
export const listedCourses = (courses: Course[]) =>
  courses
    .map((course) => {
      const teachers = course.teachers
        ?.filter(({ role }) => TAUGHT_BY.includes(role))
        .sort((a, b) => (roleSortMeta[a.role] ?? 9) - (roleSortMeta[b.role] ?? 9));
      return teachers ? { ...course, teachers } : course;
    })
    .sort(latestFirst);
