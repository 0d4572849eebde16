/** Each module is evaluated when its page opens, so that the course list doesn't wait for the home of a course. */
export const coursePage = () => (require('./CoursePage') as typeof import('./CoursePage')).default;
export const courseDetailPage = () => (require('./CourseDetailPage') as typeof import('./CourseDetailPage')).default;
