export { default as CourseCheckInDetailPage } from './checkIn/CourseCheckInDetailPage';
export { default as CourseCheckInPage } from './checkIn/CourseCheckInPage';
export { default as CourseCheckInRepairPage } from './checkIn/CourseCheckInRepairPage';
export { default as PickMenuPage } from './pick/PickMenuPage';
export { default as PickPage } from './pick/PickPage';
export { default as StudentRaiseHandPage } from './raiseHand/StudentRaiseHandPage';
export { default as TeacherRaiseHandPage } from './raiseHand/TeacherRaiseHandPage';
export { default as CourseRushAnsPage } from './rush/CourseRushAnsPage';
