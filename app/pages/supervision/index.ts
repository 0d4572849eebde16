export { default as CourseSuperIdeaDetailPage } from './CourseSuperIdeaDetailPage';
export { default as CourseSupervisionBuildPage } from './CourseSupervisionBuildPage';
export { default as CourseSupervisionDetailPage } from './CourseSupervisionDetailPage';
export { default as CourseSupervisionIdeaPage } from './CourseSupervisionIdeaPage';
