export { default as CourseReviewDetailPage } from './CourseReviewDetailPage';
export { default as CourseReviewPage } from './CourseReviewPage';
export { default as ReviewCoursePage } from './ReviewCoursePage';
export { default as ReviewDetailPage } from './ReviewDetailPage';
