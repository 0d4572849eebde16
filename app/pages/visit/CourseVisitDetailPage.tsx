import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { AnswerView, PageContainer, useAnswer } from '#/components';
import type { DiscoverCourse } from '#/domain/discover';
import type { Course } from '#/domain/records';
import { TEACHER, VISITOR } from '#/domain/roles';
import type { Answer } from '#/net/answer';
import { HomeApi, QMApi } from '#/net/api';
import { CourseHeader } from '#/parts/course/home/CourseHeader';
import type { Routes } from '#/session/routes';
import { select } from '#/session/session';
import { groupsSelector } from '#/state/selectors';
import { CourseVisit } from './CourseVisit';

/** A course for people who are not in it. */
export default function CourseVisitDetailPage({ route }: NativeStackScreenProps<Routes, 'courseVisitDetail'>) {
  const { params } = route;
  if ('isDiscover' in params) return <DiscoveredCourse found={params.item} />;
  return <CourseVisit item={params.item} isMine={false} />;
}

const isKnownAsOwn = (group_id: string, creator?: string) =>
  select(
    (state) =>
      groupsSelector(state).some(({ id }) => id === group_id) ||
      (creator !== undefined && creator === state.auth.user.id),
  );

type Found = { course: Pick<Course, 'id' | 'enshrine_status'>; isMine: boolean };
/** The platform's lists say neither which course of the school this is, nor what the user has to do with it. */
async function lookUp({ siteId, creator }: { siteId: string; creator?: string }): Promise<Answer<Found>> {
  const site = await HomeApi.groupBySiteId({ site_id: siteId });
  if (!site?.success) return site;
  const { group_id: id } = site.data;
  const own: Answer<Found> = { success: true, data: { course: { id }, isMine: true } };
  if (isKnownAsOwn(id, creator)) return own;
  // The app has the lists of the user's courses only once they were opened.
  const course = await HomeApi.queryGroup({ group_id: id });
  if (!course) return;
  const role = course.success && course.data.role;
  if (role && role !== VISITOR) return own;
  const collected = await QMApi.checkSiteEnshrineSite({ siteId });
  const enshrine_status = Boolean(collected?.success && collected.data);
  return { success: true, data: { course: { id, enshrine_status }, isMine: false } };
}

function DiscoveredCourse({ found }: { found: DiscoverCourse }) {
  const { siteId, creator, teachers } = found;
  const { data, ...answer } = useAnswer(lookUp, { siteId, creator });
  const known = { ...found, site_id: siteId, teachers: [{ role: TEACHER, nickname: teachers }] };
  if (data) return <CourseVisit item={{ ...known, ...data.course }} isMine={data.isMine} />;
  return (
    <PageContainer useSafeAreaView={false}>
      <CourseHeader course={known} />
      <AnswerView {...answer} />
    </PageContainer>
  );
}
