export { default as CourseSignDetailPage } from './checkIn/CourseSignDetailPage';
export { default as CourseSignPage } from './checkIn/CourseSignPage';
export { default as CourseSignRepairPage } from './checkIn/CourseSignRepairPage';
export { default as PickMenuPage } from './pick/PickMenuPage';
export { default as PickPage } from './pick/PickPage';
export { default as StudentRaiseHandPage } from './raiseHand/StudentRaiseHandPage';
export { default as TeacherRaiseHandPage } from './raiseHand/TeacherRaiseHandPage';
export { default as CourseRushAnsPage } from './rush/CourseRushAnsPage';
