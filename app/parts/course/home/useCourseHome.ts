import { useEffect } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { useLatestCallback, useQuery } from '#/components';
import { courseScale, getCourseScaleRemind, hasEnded } from '#/domain/courses';
import type { Course, ResourceNode, Role } from '#/domain/records';
import { judgeRoleHasCourseOperationWeight, STUDENT } from '#/domain/roles';
import { proceed, showAlertDialog } from '#/feedback/dialog';
import { syncOwnMembership, syncOwnSubgroup } from '#/flows/channel/missedCourse';
import { changeCourse } from '#/flows/course/openedCourse';
import { getGroupInfoBySiteId } from '#/flows/courseCalls';
import type { Answer } from '#/net/answer';
import { onStale } from '#/net/connectivity';
import { inBackground } from '#/net/request';
import { isInClass } from '#/session/navigation';
import { dispatch, dispatchAsync, readState } from '#/session/session';
import type { RootState } from '#/state';
import { groupsSelector, userRoleSelector } from '#/state/selectors';
import { type Entry, useOpenCourse } from './useOpenCourse';

/** The course as it is by now. Whoever looks in from outside, or comes from a message, may have it in none of their lists. */
export function courseNow(state: RootState, group_id: string, isMember: boolean) {
  const isIt = ({ id }: Partial<Course>) => id === group_id;
  const { course } = state.home;
  const listed = isMember ? groupsSelector(state).find(isIt) : undefined;
  return listed ?? (isIt(course) ? (course as Course) : undefined);
}

type Home = { group_id: string; site_id: string; role: Role; isOver: boolean; hasClasses: boolean };
/**
 * Asks for everything that the screens of a course need, and answers with its resources: with them its home shows. Only
 * where live classes are held, people and groups belong to it.
 */
async function load(
  { group_id, site_id, role, isOver, hasClasses }: Home,
  course: Course,
): Promise<Answer<ResourceNode[]>> {
  // First of all what the rows wait for.
  const open = hasClasses ? HomeActions.initCourseData : HomeActions.getGroupResources;
  const tree = isOver ? { success: true as const, data: [] } : dispatchAsync(open({ group_id }));
  // Students of an ended course see only what this leaves open.
  const setting = dispatchAsync(HomeActions.getTeamFiledSetting({ group_id }));
  if (isOver && hasClasses) dispatch(HomeActions.getGroupMembers({ group_id }));
  if (hasClasses) dispatch(HomeActions.getOpenCourse({ group_id, is_in_course: 2, needJoin: false }));
  void dispatchAsync(HomeActions.getTeamIntelligenceSet({ group_id, site_id, role }));
  void dispatchAsync(HomeActions.getTeamAdvanceManager({ group_id, site_id }));
  const isClosed = role === STUDENT && hasEnded(course);
  return !isClosed || (await setting)?.success ? tree : undefined;
}

/** Asks again for what events may have changed while none arrived. All screens of the course live from it. */
async function renew({ group_id, role, isOver, hasClasses }: Home, isMember: boolean) {
  // At once: the screen that shows asks for its own now, and shares the answer.
  if (!isOver) void dispatchAsync(HomeActions.getGroupResources({ group_id }));
  if (hasClasses && judgeRoleHasCourseOperationWeight(role)) {
    void dispatchAsync(HomeActions.getGroupMembers({ group_id }));
    void dispatchAsync(HomeActions.getClassList({ group_id }));
    void dispatchAsync(HomeActions.querySubGroupSchemaList({ group_id }));
  }
  const course = isMember ? await syncOwnMembership(group_id) : undefined;
  // In another role the home loads everything anew.
  if (course === false || readState(userRoleSelector) !== role) return;
  void syncOwnSubgroup();
  if (!hasClasses) return;
  // A live class asks for itself. Where none runs and none was known, there is nothing to ask for.
  const mayRun = !course || course.course_status || readState(({ home }) => home.liveClass.id);
  if (mayRun && !isInClass()) dispatch(HomeActions.getOpenCourse({ group_id, is_in_course: 2, needJoin: false }));
}

/** Nobody tells people from outside the course when a class begins: they have to look. */
export async function lookForClass({ id: group_id, site_id = '' }: Course) {
  const answer = await getGroupInfoBySiteId({ site_id });
  if (!answer?.success) return;
  const { course_status } = answer.data;
  changeCourse(group_id, (course) => ({ ...course, course_status }));
  if (course_status) dispatch(HomeActions.getOpenCourse({ group_id, is_in_course: 2, needJoin: false }));
}

export const remindOfScale = (role: Role, limit?: number) =>
  showAlertDialog('提示：', getCourseScaleRemind(role, limit), [proceed('确定')]);

type Kind = {
  hasClasses: boolean;
  /** how somebody gets in who is no member of the course */
  entry?: Entry;
};

/** Makes a course the open one for as long as its home stands, and loads what that shows. */
export function useCourseHome(item: Course, { entry, hasClasses }: Kind) {
  const isMember = !entry;
  const course = useSelector((state: RootState) => courseNow(state, item.id, isMember)) ?? item;
  const { id: group_id, site_id = '' } = course;
  const config = useSelector(({ home }: RootState) => home.courseConfig);
  const role = useSelector(userRoleSelector);
  const { isOpen, enter } = useOpenCourse(course);
  const { limit, isOver } = courseScale(course, config);

  useEffect(() => {
    if (isMember) dispatch(HomeActions.groupVisitRecorder({ group_id, role_type: 'normal' }));
  }, [group_id, isMember]);

  // Of the store: as the course has just opened, what was drawn last still takes everybody for a student.
  const remind = useLatestCallback(() => remindOfScale(readState(userRoleSelector), limit));
  useEffect(() => {
    // Only an open course tells the user's role in it.
    if (isOver && isOpen) remind();
  }, [isOver, isOpen, remind]);

  const home: Home = { group_id, site_id, role, isOver, hasClasses };
  const content = useQuery(
    async (asked: Home) => (!entry || (await enter(entry)) ? load(asked, course) : undefined),
    isOpen ? home : undefined,
    { once: true },
  );
  // Also while other screens cover the home.
  const wake = useLatestCallback(() => {
    if (isOpen && content.data) void renew(home, isMember);
  });
  useEffect(() => onStale(() => inBackground(wake)), [wake]);
  const refresh = useLatestCallback(() => {
    if (entry) void lookForClass(course);
    content.refresh();
  });
  return { course, role, limit, isOver, content: { ...content, refresh } };
}
