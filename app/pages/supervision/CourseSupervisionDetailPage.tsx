/*
 * Turns the course entry from the route into the shape WatchedCourse expects and adds an entry
 * that opens the list of supervision opinions.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { WatchedCourse, watchedKind } from '#/parts/course/home/WatchedCourse';
import { push } from '#/session/navigation';
import type { Routes } from '#/session/routes';

/**
 * Worked out once when the module loads, as is `opinions` below, so both keep the same identity
 * across renders.
 */
const kind = watchedKind('courseSupervisionFolder');
const opinions = {
  text: '督导意见',
  show: () => push('courseSupervisionIdea', { title: '督导过的建议和意见' }),
};

/** A course as its supervisor sees it. */
export default function CourseSupervisionDetailPage({
  route,
}: NativeStackScreenProps<Routes, 'courseSupervisionDetail'>) {
  const { siteId, siteName, teacherName, coverImg } = route.params.item;
  // Just a renaming of fields: siteId becomes site_id, coverImg becomes cover_img, and teacherName
  // goes into `teachers`.
  const listedCourse = { site_id: siteId, name: siteName, cover_img: coverImg, teachers: teacherName };
  return <WatchedCourse listEntry={listedCourse} kind={kind} opinions={opinions} />;
}
