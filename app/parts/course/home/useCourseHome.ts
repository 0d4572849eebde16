import { useEffect } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { useLatestCallback, useQuery } from '#/components';
import { OUTSIDE } from '#/domain/classroom';
import { courseScale, getCourseScaleRemind, hasEnded } from '#/domain/courses';
import type { Course, ResourceNode, Role } from '#/domain/records';
import { judgeRoleHasCourseOperationWeight, STUDENT } from '#/domain/roles';
import { confirmButton, showAlertDialog } from '#/feedback/dialog';
import { syncOwnMembership, syncOwnSubgroup } from '#/flows/channel/missedCourse';
import { changeCourse } from '#/flows/course/currentCourse';
import { getGroupInfoBySiteId } from '#/flows/course/queryCourse';
import { onStale } from '#/net/connectivity';
import type { ApiResponse } from '#/net/response';
import { schoolNow } from '#/platform/clock';
import { isInClass } from '#/session/navigation';
import { dispatch, dispatchAsync, readState } from '#/session/session';
import type { RootState } from '#/state';
import { groupsSelector, userRoleSelector } from '#/state/selectors';
import { type Entry, useAsCurrentCourse } from './useAsCurrentCourse';

/** The current state of a course. Non-members, and members who come from a message, may not have it in their lists. */
export function latestCourse(state: RootState, group_id: string, isMember: boolean) {
  const isThisCourse = ({ id }: Partial<Course>) => id === group_id;
  const { course } = state.home;
  const listed = isMember ? groupsSelector(state).find(isThisCourse) : undefined;
  return listed ?? (isThisCourse(course) ? (course as Course) : undefined);
}

type HomeQuery = { group_id: string; site_id: string; role: Role; isOver: boolean; hasClasses: boolean };
/**
 * Loads everything that a course's screens need, and returns the resources, which the home waits for. Members and
 * groups are loaded only for courses with live classes.
 */
async function loadHome(
  { group_id, site_id, role, isOver, hasClasses }: HomeQuery,
  course: Course,
): Promise<ApiResponse<ResourceNode[]>> {
  // The resources come first, since the rows wait for them.
  const initAction = hasClasses ? HomeActions.initCourseData : HomeActions.getGroupResources;
  const tree = isOver ? { success: true as const, data: [] } : dispatchAsync(initAction({ group_id }));
  // Students of an ended course see only what this setting allows.
  const setting = dispatchAsync(HomeActions.getTeamFiledSetting({ group_id }));
  if (isOver && hasClasses) dispatch(HomeActions.getGroupMembers({ group_id }));
  if (hasClasses) dispatch(HomeActions.getOpenCourse({ group_id, is_in_course: OUTSIDE, needJoin: false }));
  void dispatchAsync(HomeActions.getTeamIntelligenceSet({ group_id, site_id, role }));
  void dispatchAsync(HomeActions.getTeamAdvanceManager({ group_id, site_id }));
  const isRestricted = role === STUDENT && hasEnded(course, schoolNow());
  return !isRestricted || (await setting)?.success ? tree : undefined;
}

/** Refetches what may have changed while events were missed. All screens of the course use this data. */
async function refetch({ group_id, role, isOver, hasClasses }: HomeQuery, isMember: boolean) {
  // Synchronously: the visible screen requests the same now, and shares the response.
  if (!isOver) void dispatchAsync(HomeActions.getGroupResources({ group_id }));
  if (hasClasses && judgeRoleHasCourseOperationWeight(role)) {
    void dispatchAsync(HomeActions.getGroupMembers({ group_id }));
    void dispatchAsync(HomeActions.getClassList({ group_id }));
    void dispatchAsync(HomeActions.querySubGroupSchemaList({ group_id }));
  }
  const course = isMember ? await syncOwnMembership(group_id) : undefined;
  // With another role, the home loads everything again.
  if (course === false || readState(userRoleSelector) !== role) return;
  void syncOwnSubgroup();
  if (!hasClasses) return;
  // A live class refetches its own state. If none was running, there is nothing to fetch.
  const mayRun = !course || course.course_status || readState(({ home }) => home.liveClass.id);
  if (mayRun && !isInClass()) dispatch(HomeActions.getOpenCourse({ group_id, is_in_course: OUTSIDE, needJoin: false }));
}

/** Non-members get no event when a class starts, so this asks the server. */
export async function checkForLiveClass({ id: group_id, site_id = '' }: Course) {
  const answer = await getGroupInfoBySiteId({ site_id });
  if (!answer?.success) return;
  const { course_status } = answer.data;
  changeCourse(group_id, (course) => ({ ...course, course_status }));
  if (course_status) dispatch(HomeActions.getOpenCourse({ group_id, is_in_course: OUTSIDE, needJoin: false }));
}

export const remindOfScale = (role: Role, limit?: number) =>
  showAlertDialog('提示：', getCourseScaleRemind(role, limit), [confirmButton('确定')]);

type Kind = {
  hasClasses: boolean;
  /** how non-members get access */
  entry?: Entry;
};

/** Makes a course the current one while its home is mounted, and loads its data. */
export function useCourseHome(item: Course, { entry, hasClasses }: Kind) {
  const isMember = !entry;
  const course = useSelector((state: RootState) => latestCourse(state, item.id, isMember)) ?? item;
  const { id: group_id, site_id = '' } = course;
  const config = useSelector(({ home }: RootState) => home.courseConfig);
  const role = useSelector(userRoleSelector);
  const { isOpen, enter } = useAsCurrentCourse(course);
  const { limit, isOver } = courseScale(course, config);

  useEffect(() => {
    if (isMember) dispatch(HomeActions.groupVisitRecorder({ group_id, role_type: 'normal' }));
  }, [group_id, isMember]);

  // Read from the store: right after the course has opened, the last render still has the role of a student.
  const showLimit = useLatestCallback(() => remindOfScale(readState(userRoleSelector), limit));
  useEffect(() => {
    // The user's role is known only once the course is open.
    if (isOver && isOpen) showLimit();
  }, [isOver, isOpen, showLimit]);

  const homeQuery: HomeQuery = { group_id, site_id, role, isOver, hasClasses };
  const content = useQuery(
    async (query: HomeQuery) => (!entry || (await enter(entry)) ? loadHome(query, course) : undefined),
    isOpen ? homeQuery : undefined,
    { once: true },
  );
  // Not `useOnStale`: the data is refetched also while other screens cover the home.
  const refetchIfLoaded = useLatestCallback(() => {
    if (isOpen && content.data) void refetch(homeQuery, isMember);
  });
  useEffect(() => onStale(refetchIfLoaded), [refetchIfLoaded]);
  const refresh = useLatestCallback(() => {
    if (entry) void checkForLiveClass(course);
    content.refresh();
  });
  return { course, role, limit, isOver, content: { ...content, refresh } };
}
