import { useEffect } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { useAnswer, useNewest } from '#/components';
import { courseScale, getCourseScaleRemind, hasEnded } from '#/domain/courses';
import type { Course, ResourceNode, Role } from '#/domain/records';
import { judgeRoleHasCourseOperationWeight, STUDENT } from '#/domain/roles';
import { proceed, showAlertDialog } from '#/feedback/dialog';
import { findOwnPlace, findOwnSubgroup } from '#/flows/channel/missedCourse';
import { changeCourse } from '#/flows/course/openedCourse';
import { getGroupInfoBySiteId } from '#/flows/courseCalls';
import type { Answer } from '#/net/answer';
import { onLineBack } from '#/net/line';
import { quietly } from '#/net/request';
import { isInClass } from '#/session/navigation';
import { ask, put, select } from '#/session/session';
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
  const tree = isOver ? { success: true as const, data: [] } : ask(open({ group_id }));
  // Students of an ended course see only what this leaves open.
  const setting = ask(HomeActions.getTeamFiledSetting({ group_id }));
  if (isOver && hasClasses) put(HomeActions.getGroupMembers({ group_id }));
  if (hasClasses) put(HomeActions.getOpenCourse({ group_id, is_in_course: 2, needJoin: false }));
  void ask(HomeActions.getTeamIntelligenceSet({ group_id, site_id, role }));
  void ask(HomeActions.getTeamAdvanceManager({ group_id, site_id }));
  const isClosed = role === STUDENT && hasEnded(course);
  return !isClosed || (await setting)?.success ? tree : undefined;
}

/** Asks again for what events may have changed while none arrived. All screens of the course live from it. */
async function renew({ group_id, role, isOver, hasClasses }: Home, isMember: boolean) {
  // At once: the screen that shows asks for its own now, and shares the answer.
  if (!isOver) void ask(HomeActions.getGroupResources({ group_id }));
  if (hasClasses && judgeRoleHasCourseOperationWeight(role)) {
    void ask(HomeActions.getGroupMembers({ group_id }));
    void ask(HomeActions.getClassList({ group_id }));
    void ask(HomeActions.querySubGroupSchemaList({ group_id }));
  }
  const course = isMember ? await findOwnPlace(group_id) : undefined;
  // In another role the home loads everything anew.
  if (course === false || select(userRoleSelector) !== role) return;
  void findOwnSubgroup();
  if (!hasClasses) return;
  // A live class asks for itself. Where none runs and none was known, there is nothing to ask for.
  const mayRun = !course || course.course_status || select(({ home }) => home.liveClass.id);
  if (mayRun && !isInClass()) put(HomeActions.getOpenCourse({ group_id, is_in_course: 2, needJoin: false }));
}

/** Nobody tells people from outside the course when a class begins: they have to look. */
export async function lookForClass({ id: group_id, site_id = '' }: Course) {
  const answer = await getGroupInfoBySiteId({ site_id });
  if (!answer?.success) return;
  const { course_status } = answer.data;
  changeCourse(group_id, (course) => ({ ...course, course_status }));
  if (course_status) put(HomeActions.getOpenCourse({ group_id, is_in_course: 2, needJoin: false }));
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
    if (isMember) put(HomeActions.groupVisitRecorder({ group_id, role_type: 'normal' }));
  }, [group_id, isMember]);

  // Of the store: as the course has just opened, what was drawn last still takes everybody for a student.
  const remind = useNewest(() => remindOfScale(select(userRoleSelector), limit));
  useEffect(() => {
    // Only an open course tells the user's role in it.
    if (isOver && isOpen) remind();
  }, [isOver, isOpen, remind]);

  const home: Home = { group_id, site_id, role, isOver, hasClasses };
  const content = useAnswer(
    async (asked: Home) => (!entry || (await enter(entry)) ? load(asked, course) : undefined),
    isOpen ? home : undefined,
    { once: true },
  );
  // Also while other screens cover the home.
  const wake = useNewest(() => {
    if (isOpen && content.data) void renew(home, isMember);
  });
  useEffect(() => onLineBack(() => quietly(wake)), [wake]);
  const refresh = useNewest(() => {
    if (entry) void lookForClass(course);
    content.refresh();
  });
  return { course, role, limit, isOver, content: { ...content, refresh } };
}
