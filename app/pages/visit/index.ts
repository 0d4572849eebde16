export { default as CourseVisitDetailPage } from './CourseVisitDetailPage';
