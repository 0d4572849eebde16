import { useEffect, useLayoutEffect, useRef } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { useAnswer, useNewest } from '#/components';
import { courseScale, getCourseScaleRemind } from '#/domain/courses';
import type { Course, ResourceNode, Role } from '#/domain/records';
import { proceed, showAlertDialog } from '#/feedback/dialog';
import type { Answer } from '#/net/answer';
import { ask, put, select, session } from '#/session/session';
import type { RootState } from '#/state';
import { groupsSelector, userRoleSelector } from '#/state/selectors';

/** The course as the user's lists have it by now; whoever comes from a message may have none. */
export function useCourse(item: Course) {
  const listed = useSelector((state: RootState) => groupsSelector(state).find(({ id }) => id === item.id));
  return listed ?? item;
}

type Home = { group_id: string; site_id: string; role: Role; isOver: boolean };
/** Asks for everything that the screens of a course need, and answers with its resources: with them its home shows. */
async function load({ group_id, site_id, role, isOver }: Home): Promise<Answer<ResourceNode[]>> {
  put(HomeActions.getOpenCourse({ group_id, is_in_course: 2, needJoin: false }));
  put(HomeActions.getTeamIntelligenceSet({ group_id, site_id, role }));
  put(HomeActions.getTeamAdvanceManager({ group_id, site_id }));
  // Students of an ended course see only what this leaves open.
  const setting = ask(HomeActions.getTeamFiledSetting({ group_id }));
  if (isOver) put(HomeActions.getGroupMembers({ group_id }));
  const tree = isOver ? { success: true as const, data: [] } : await ask(HomeActions.initClassroomData({ group_id }));
  return (await setting) && tree;
}

export const remindOfScale = (role: Role, limit?: number) =>
  showAlertDialog('提示：', getCourseScaleRemind(role, limit), [proceed('确定')]);

/** Makes a course the open one for as long as its home stands. */
export function useCourseHome(item: Course) {
  const course = useCourse(item);
  const { id: group_id, site_id = '' } = course;
  const config = useSelector(({ home }: RootState) => home.courseConfig);
  const role = useSelector(userRoleSelector);
  const openId = useSelector(({ home }: RootState) => home.currentTeam.id);
  const isOpen = openId === group_id;
  const { limit, isKnown, isOver } = courseScale(course, config);

  const wasOpen = useRef(false);
  // Before the first picture, or a teacher would see it as a student.
  useLayoutEffect(() => {
    // Another course that was opened above this one stays the open one until it closes.
    if (wasOpen.current && openId && !isOpen) return;
    wasOpen.current = true;
    put(HomeActions.setCurrentTeam(course));
  }, [course, openId, isOpen]);
  useEffect(() => {
    put(HomeActions.groupVisitRecorder({ group_id, role_type: 'normal' }));
    session.group_touch_time = Date.now();
    return () => {
      // Another course may have been opened from here.
      if (select(({ home }) => home.currentTeam.id) !== group_id) return;
      put(HomeActions.clearClassroomData());
      session.group_touch_time = null;
    };
  }, [group_id]);

  const remind = useNewest(() => remindOfScale(role, limit));
  useEffect(() => {
    if (isOver) remind();
  }, [isOver, remind]);

  const content = useAnswer(load, isOpen ? { group_id, site_id, role, isOver } : undefined, { fresh: 'missed' });
  return { course, role, limit, isKnown, isOver, content };
}
