/*
 * Shows a single watched course to its reviewer, by configuring the shared WatchedCourse with a
 * kind, a check for problems and a link to the course's reviews.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { PRIVATE } from '#/domain/courses';
import type { Course } from '#/domain/records';
import { course_manager_item_point } from '#/domain/trackingPoints';
import { WatchedCourse, watchedKind } from '#/parts/course/home/WatchedCourse';
import { push } from '#/session/navigation';
import type { Routes } from '#/session/routes';

const kind = watchedKind('courseReviewFolder');
/**
 * A text blocks the review and gives the reason; undefined means that there is no objection.
 */
const problemOf = ({ public_type }: Course) => (public_type === PRIVATE ? '私有课程无法评审' : undefined);
const opinions = {
  text: '评审意见',
  show: (item: Course) =>
    push('courseReview', { item, title: '金课评审', point: course_manager_item_point(item.id, '金课评审') }),
};

/** A course as its reviewer sees it. */
export default function CourseReviewDetailPage({ route }: NativeStackScreenProps<Routes, 'courseReviewDetail'>) {
  // The route names these siteId and siteName, while a list entry has site_id and name, so they
  // are renamed here.
  const { siteId, siteName } = route.params.item;
  return (
    <WatchedCourse
      listEntry={{ site_id: siteId, name: siteName }}
      kind={kind}
      problemOf={problemOf}
      opinions={opinions}
    />
  );
}
