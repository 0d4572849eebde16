export { default as CourseCreatePage } from './CourseCreatePage';
export { default as CourseJoinPage } from './CourseJoinPage';
export { default as CoursePage } from './CoursePage';
export { default as CourseSearchPage } from './CourseSearchPage';
