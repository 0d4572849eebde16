export { default as CourseRushAnsPage } from './rush/CourseRushAnsPage';
