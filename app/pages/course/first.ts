/** Each page runs when it opens: who wants the courses need not wait for the home of one. */
export const coursePage = () => (require('./CoursePage') as typeof import('./CoursePage')).default;
export const courseDetailPage = () => (require('./CourseDetailPage') as typeof import('./CourseDetailPage')).default;
