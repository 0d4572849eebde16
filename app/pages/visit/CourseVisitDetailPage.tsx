/*
 * Decides how a course opens for somebody who may not be a member. A course with a known id goes
 * straight to `CourseVisit`. One from the platform's lists is looked up by its site id first: a
 * member is sent to the course's own page, and others get the visitor's page with the id and
 * collected state filled in.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useEffect } from 'react';
import { PageContainer, QueryView, useQuery } from '#/components';
import type { DiscoverCourse } from '#/domain/discover';
import type { Course } from '#/domain/records';
import { isVisitor } from '#/domain/roles';
import { queryCourse } from '#/flows/course/queryCourse';
import { HomeApi, QMApi } from '#/net/api';
import type { ApiResponse } from '#/net/response';
import { CourseHeader } from '#/parts/course/home/CourseHeader';
import { courseHomeRoute, courseParams } from '#/parts/course/showCourse';
import type { Routes } from '#/session/routes';
import { CourseVisit } from './CourseVisit';

type Screen = NativeStackScreenProps<Routes, 'courseVisitDetail'>;

/** A course for users who are not its members. */
export default function CourseVisitDetailPage({ route: { params }, navigation }: Screen) {
  // The presence of the key decides, not its value: `isDiscover: false` would also lead to the
  // lookup.
  if (!('isDiscover' in params)) return <CourseVisit item={params.item} />;
  return <DiscoveredCourse found={params.item} navigation={navigation} />;
}

type Found = { own: Course } | { visited: Pick<Course, 'id' | 'enshrine_status'> };
/** Looks up the course's id and the user's role, which the platform's lists don't contain. */
async function loadCourse({ siteId }: { siteId: string }): Promise<ApiResponse<Found>> {
  const site = await HomeApi.groupBySiteId({ site_id: siteId });
  if (!site?.success) return site;
  const { group_id: id } = site.data;
  const course = await queryCourse({ group_id: id });
  if (!course) return;
  // An unsuccessful answer falls through to the visitor's branch, while a missing one has ended
  // the lookup above.
  if (course.success && !isVisitor(course.data.role)) return { success: true, data: { own: course.data } };
  const collected = await QMApi.checkSiteEnshrineSite({ siteId });
  // If this check fails, the course counts as not collected, and the page still opens.
  const enshrine_status = Boolean(collected?.success && collected.data);
  return { success: true, data: { visited: { id, enshrine_status } } };
}

type DiscoveredCourseProps = Pick<Screen, 'navigation'> & { found: DiscoverCourse };
function DiscoveredCourse({ found, navigation }: DiscoveredCourseProps) {
  const { siteId } = found;
  const { data, ...answer } = useQuery(loadCourse, { siteId }, { once: true });
  const own = data && 'own' in data ? data.own : undefined;
  useEffect(() => {
    // `replace` takes this page off the stack, so going back doesn't lead here and on to the
    // course again.
    if (own) navigation.replace(courseHomeRoute(own), courseParams(own));
  }, [own, navigation]);
  const listedCourse = { ...found, site_id: siteId };
  // `data.visited` is spread last, so its id wins over one in the list's entry.
  if (data && 'visited' in data) return <CourseVisit item={{ ...listedCourse, ...data.visited }} />;
  return (
    <PageContainer useSafeAreaView={false}>
      <CourseHeader course={listedCourse} />
      <QueryView {...answer} />
    </PageContainer>
  );
}
