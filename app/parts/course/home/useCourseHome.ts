import { useEffect } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { useAnswer, useNewest } from '#/components';
import { courseScale, getCourseScaleRemind } from '#/domain/courses';
import type { Course, ResourceNode, Role } from '#/domain/records';
import { proceed, showAlertDialog } from '#/feedback/dialog';
import { changeOpenedCourse } from '#/flows/course/openedCourse';
import type { Answer } from '#/net/answer';
import { getGroupInfoBySiteId } from '#/net/courseCalls';
import { ask, put } from '#/session/session';
import type { RootState } from '#/state';
import { groupsSelector, userRoleSelector } from '#/state/selectors';
import { type Entry, useOpenCourse } from './useOpenCourse';

/** The course as the app has it by now: its members in their lists, others while it is open; else as it was given. */
function useCourse(item: Course, isMember: boolean) {
  const known = useSelector((state: RootState) => {
    const all = isMember ? groupsSelector(state) : [state.home.currentTeam as Course];
    return all.find(({ id }) => id === item.id);
  });
  return known ?? item;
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

/** Nobody tells people from outside the course when a class begins: they have to look. */
export async function lookForClass({ id: group_id, site_id = '' }: Course) {
  const answer = await getGroupInfoBySiteId({ site_id });
  if (!answer?.success) return;
  const { course_status } = answer.data;
  changeOpenedCourse(group_id, { course_status });
  if (course_status) put(HomeActions.getOpenCourse({ group_id, is_in_course: 2, needJoin: false }));
}

export const remindOfScale = (role: Role, limit?: number) =>
  showAlertDialog('提示：', getCourseScaleRemind(role, limit), [proceed('确定')]);

/** `entry` is how somebody gets in who is no member of the course. */
export function useCourseHome(item: Course, entry?: Entry) {
  const course = useCourse(item, !entry);
  const { id: group_id, site_id = '' } = course;
  const config = useSelector(({ home }: RootState) => home.courseConfig);
  const role = useSelector(userRoleSelector);
  const { isOpen, enter } = useOpenCourse(course);
  const { limit, isKnown, isOver } = courseScale(course, config);

  const isMember = !entry;
  useEffect(() => {
    if (isMember) put(HomeActions.groupVisitRecorder({ group_id, role_type: 'normal' }));
  }, [group_id, isMember]);

  const remind = useNewest(() => remindOfScale(role, limit));
  useEffect(() => {
    if (isOver) remind();
  }, [isOver, remind]);

  const content = useAnswer(
    async (home: Home) => (!entry || (await enter(entry)) ? load(home) : undefined),
    isOpen ? { group_id, site_id, role, isOver } : undefined,
    { fresh: 'missed' },
  );
  const refresh = () => {
    if (entry) void lookForClass(course);
    content.refresh();
  };
  return { course, role, limit, isKnown, isOver, content: { ...content, refresh } };
}
