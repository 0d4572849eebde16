export { default as CourseSubgroupAddPage } from './CourseSubgroupAddPage';
export { default as CourseSubgroupDetailPage } from './CourseSubgroupDetailPage';
export { default as CourseSubgroupMemberPage } from './CourseSubgroupMemberPage';
export { default as CourseSubgroupPage } from './CourseSubgroupPage';
export { default as CourseSubMemberAddPage } from './CourseSubMemberAddPage';
export { default as CourseSubgroupSharePage } from './resources/CourseSubgroupSharePage';
export { default as CourseSubResourceFolderPage } from './resources/CourseSubResourceFolderPage';
export { default as CourseSubResourceMovePage } from './resources/CourseSubResourceMovePage';
