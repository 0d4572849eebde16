export { default as CourseClassPage } from './CourseClassPage';
export { default as CourseMemberAddPage } from './CourseMemberAddPage';
export { default as CourseMemberDetailPage } from './CourseMemberDetailPage';
export { default as CourseMemberPage } from './CourseMemberPage';
export { default as CourseMoocMemberPage } from './CourseMoocMemberPage';
