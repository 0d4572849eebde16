export { default as CourseClassOpenPage } from './CourseClassOpenPage';
export { default as CourseClassPage } from './CourseClassPage';
export { default as CourseGroupAddPage } from './CourseGroupAddPage';
export { default as CourseGroupDetailPage } from './CourseGroupDetailPage';
export { default as CourseGroupMemberPage } from './CourseGroupMemberPage';
export { default as CourseGroupPage } from './CourseGroupPage';
export { default as CourseSubMemberAddPage } from './CourseSubMemberAddPage';
