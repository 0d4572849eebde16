/*
 * Builds the entries of the notice menu and leaves their display to `CourseMenu`. Opening the page
 * also requests the course outline through the store.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useEffect } from 'react';
import { HomeActions } from '#/actions';
import { MOOC } from '#/domain/courses';
import { course_active_point } from '#/domain/trackingPoints';
import { CourseMenu, type MenuPageEntry } from '#/parts/course/CourseMenu';
import { showAnnouncements } from '#/parts/course/showCourse';
import { push } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { dispatch } from '#/session/session';

/** A menu with the announcements and the activity feed of a course. */
export default function CourseNoticeAnnoPage({ route }: NativeStackScreenProps<Routes, 'courseNoticeAnno'>) {
  const course = route.params.item;
  // Depends on the id alone, so a new object for the same course does not load the outline again.
  useEffect(() => dispatch(HomeActions.getCourseOutline({ group_id: course.id })), [course.id]);

  const announcements: MenuPageEntry = {
    title: '课程公告',
    picture: require('#/assets/img/course/course_notice.svg'),
    open: () => showAnnouncements(course.id),
  };
  const feed: MenuPageEntry = {
    title: '课程动态',
    picture: require('#/assets/img/course/course_active.svg'),
    // The tracking point is created on opening, not while the menu renders.
    open: () => push('courseActive', { title: '动态', point: course_active_point() }),
  };
  // A MOOC has no activity feed, so its menu holds the announcements alone.
  const entries = course.course_property === MOOC ? [announcements] : [announcements, feed];
  return <CourseMenu title="通知公告" course={course} entries={entries} />;
}
