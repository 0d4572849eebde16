export { default as PickMenuPage } from './pick/PickMenuPage';
export { default as PickPage } from './pick/PickPage';
export { default as StudentRaiseHandPage } from './raiseHand/StudentRaiseHandPage';
export { default as TeacherRaiseHandPage } from './raiseHand/TeacherRaiseHandPage';
export { default as CourseRushAnsPage } from './rush/CourseRushAnsPage';
export { default as CourseSignDetailPage } from './signIn/CourseSignDetailPage';
export { default as CourseSignPage } from './signIn/CourseSignPage';
export { default as CourseSignRepairPage } from './signIn/CourseSignRepairPage';
