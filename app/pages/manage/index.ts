export { default as CourseCardThemePage } from './CourseCardThemePage';
export { default as CourseDescriptionPage } from './CourseDescriptionPage';
export { default as CourseManagerPage } from './CourseManagerPage';
export { default as CourseOutlinePage } from './CourseOutlinePage';
export { default as CourseQrcodePage } from './CourseQrcodePage';
export { default as CourseSettingPage } from './CourseSettingPage';
export { default as CourseToolPage } from './CourseToolPage';
