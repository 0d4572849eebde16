export { default as CourseClassOpenPage } from './CourseClassOpenPage';
export { default as CourseStudentClassPage } from './CourseStudentClassPage';
export { default as CourseTeacherClassPage } from './CourseTeacherClassPage';
