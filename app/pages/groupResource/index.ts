export { default as CourseGroupSharePage } from './CourseGroupSharePage';
export { default as CourseSubResourceFolderPage } from './CourseSubResourceFolderPage';
export { default as CourseSubResourceMovePage } from './CourseSubResourceMovePage';
