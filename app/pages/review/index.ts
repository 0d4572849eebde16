export { default as ReviewCoursePage } from './ReviewCoursePage';
export { default as ReviewDetailPage } from './ReviewDetailPage';
