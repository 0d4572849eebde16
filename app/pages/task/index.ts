export { default as CourseResourceHistoryPage } from './CourseResourceHistoryPage';
export { default as CourseResourceStudyPage } from './CourseResourceStudyPage';
export { default as CourseTaskArchiveDetailPage } from './CourseTaskArchiveDetailPage';
export { default as CourseTaskArchivePage } from './CourseTaskArchivePage';
export { default as CourseTaskPage } from './CourseTaskPage';
export { default as TaskRemindPage } from './TaskRemindPage';
