export { default as CourseDetailPage } from './CourseDetailPage';
export { default as CoursePage } from './CoursePage';
