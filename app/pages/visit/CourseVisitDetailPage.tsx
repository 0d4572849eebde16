import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useSelector } from 'react-redux';
import { FailedView, LoadingView, PageContainer, useAnswer } from '#/components';
import type { DiscoverCourse } from '#/domain/discover';
import type { Course } from '#/domain/records';
import { TEACHER } from '#/domain/roles';
import type { Answer } from '#/net/answer';
import { HomeApi, QMApi } from '#/net/api';
import { CourseHeader } from '#/parts/course/home/CourseHeader';
import type { Routes } from '#/session/routes';
import { select } from '#/session/session';
import type { RootState } from '#/state';
import { groupsSelector } from '#/state/selectors';
import { CourseVisit } from './CourseVisit';

/** A course for people who are not in it. */
export default function CourseVisitDetailPage({ route }: NativeStackScreenProps<Routes, 'courseVisitDetail'>) {
  const { params } = route;
  if ('isDiscover' in params) return <DiscoveredCourse found={params.item} />;
  return <CourseVisit item={params.item} isMine={false} />;
}

const isOwn = (state: RootState, group_id: string, creator?: string) =>
  groupsSelector(state).some(({ id }) => id === group_id) || (creator !== undefined && creator === state.auth.user.id);

type Found = Pick<Course, 'id' | 'enshrine_status'>;
/** The platform's lists say neither which course of the school this is, nor what the user has to do with it. */
async function lookUp({ siteId, creator }: { siteId: string; creator?: string }): Promise<Answer<Found>> {
  const site = await HomeApi.groupBySiteId({ site_id: siteId });
  if (!site?.success) return site;
  const { group_id: id } = site.data;
  if (select((state) => isOwn(state, id, creator))) return { success: true, data: { id } };
  const collected = await QMApi.checkSiteEnshrineSite({ siteId });
  return { success: true, data: { id, enshrine_status: Boolean(collected?.success && collected.data) } };
}

function DiscoveredCourse({ found }: { found: DiscoverCourse }) {
  const { siteId, creator, teachers } = found;
  const { data, failed, retry } = useAnswer(lookUp, { siteId, creator });
  const isMine = useSelector((state: RootState) => data !== undefined && isOwn(state, data.id, creator));
  const known = { ...found, site_id: siteId, teachers: [{ role: TEACHER, nickname: teachers }] };
  if (data) return <CourseVisit item={{ ...known, ...data }} isMine={isMine} />;
  return (
    <PageContainer useSafeAreaView={false}>
      <CourseHeader course={known} />
      {failed ? <FailedView onRetry={retry} /> : <LoadingView />}
    </PageContainer>
  );
}
