/*
 * Loads two lists, the activities where the student judges and those where the student is judged,
 * and shows each in tabs by phase. A press first asks the domain rules for a problem: if there is
 * one it becomes a toast, otherwise a local web page opens. Opened from a message, the page also
 * reports when the activity of that message is gone.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useEffect, useState } from 'react';
import { CustomTabs, Header, PageContainer, type Pager, useNow, useQuery } from '#/components';
import {
  type Appraisal,
  groupByPhase,
  initialPhase,
  joinProblem,
  type ListKind,
  Phase,
  resultProblem,
} from '#/domain/appraise';
import { STUDENT } from '#/domain/roles';
import { toast_info } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { useCourseId } from '#/parts/course/useCourseId';
import type { Routes } from '#/session/routes';
import { showLocalPage } from '../showLocalPage';
import { AppraisePhases } from './AppraisePhases';
import { APPRAISAL_POLL_MS } from './useAppraisals';

/**
 * Without the revoked phase, which only the staff's page has a tab for.
 */
const PHASES = [Phase.running, Phase.upcoming, Phase.over];

/** The activities in which a student appraises others, and those in which others appraise the student. */
export default function CourseStudentAppraisePage({ route }: NativeStackScreenProps<Routes, 'courseStudentAppraise'>) {
  const { fromMessage = false, activity_id } = route.params;
  const currentId = useCourseId();
  // The course of the route counts only for a message, which may concern another course than the
  // current one. If the message names none, the current course is used.
  const group_id = (fromMessage && route.params.group_id) || currentId;
  const course = group_id ? { group_id } : undefined;
  // Both lists reload when the user returns, so that they include an appraisal that was just submitted.
  const byMe = useQuery(HomeApi.queryEvaJudgedByMe, course, { pollMs: APPRAISAL_POLL_MS });
  const toMe = useQuery(HomeApi.queryEvaJudgedToMe, course, { pollMs: APPRAISAL_POLL_MS });
  // Stays undefined until the list has loaded, so a failed first request does not count as a
  // deletion. An empty list does, because `every` is true for it.
  const isGone = fromMessage && byMe.data?.every(({ id }) => id !== activity_id);
  // Depends on the verdict and not on the list, so polling does not repeat the toast.
  useEffect(() => {
    if (isGone) toast_info('评价活动已被撤销或删除');
  }, [isGone]);

  const open = (problem: string | undefined, title: string, page: string, fields: { activity_id: string }) =>
    problem ? toast_info(problem) : showLocalPage({ title }, page, { group_id, ...fields });
  const handlers = {
    onJoinAppraise: (activity: Appraisal, phase: Phase) =>
      open(joinProblem(activity, phase), '参与评价', 'appraiseActive', { activity_id: activity.id }),
    onShowDetail: (activity: Appraisal, phase: Phase) => {
      // In the list of activities that judge the student, `player_id` selects whose results are
      // shown. It is sent as empty text if the activity has none.
      const place = { activity_id: activity.id, player_id: activity.player_id ?? '' };
      open(resultProblem(activity, phase), '评价详情', 'appraisePlayerDetail', place);
    },
  };
  return (
    <PageContainer>
      <Header title="评价活动" />
      <CustomTabs source={['我参与的', '评价我的']}>
        <AppraiseTabView kind="byMe" rows={byMe.data} pager={byMe} activity_id={activity_id} {...handlers} />
        <AppraiseTabView kind="toMe" rows={toMe.data} pager={toMe} {...handlers} />
      </CustomTabs>
    </PageContainer>
  );
}

type Handler = (activity: Appraisal, phase: Phase) => void;
type AppraiseTabViewProps = {
  kind: ListKind;
  rows?: Appraisal[];
  pager: Pager;
  activity_id?: string;
  onJoinAppraise: Handler;
  onShowDetail: Handler;
};

/** One of the two lists. Whenever an activity has been added or removed, it returns to the initial tab. */
function AppraiseTabView({ rows, activity_id, ...rest }: AppraiseTabViewProps) {
  const now = useNow();
  const groups = groupByPhase(rows, PHASES, now);
  // Identifies the set of activities regardless of order: rows b, a and rows a, b both give "a,b".
  // `map` creates a new array, so sorting does not reorder the data of the query.
  const ids = rows
    ?.map(({ id }) => id)
    .sort()
    .join();
  // The phase is stored with the ids for which it was chosen, so a choice lasts while activities
  // merely change phase.
  const [view, setView] = useState(() => ({ ids, phase: initialPhase(rows, activity_id, now) }));
  // Setting state during rendering makes React render again before the children show a stale tab.
  // The comparison ends this after one round, since the new state holds the current ids. The first
  // load counts as a change too, from undefined to the loaded ids.
  if (view.ids !== ids) setView({ ids, phase: initialPhase(rows, activity_id, now) });
  return (
    <AppraisePhases
      groups={groups}
      phase={view.phase}
      onSelect={(phase) => setView({ ids, phase })}
      role={STUDENT}
      activity_id={activity_id}
      {...rest}
    />
  );
}
