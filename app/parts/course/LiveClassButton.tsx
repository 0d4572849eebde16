import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { colors } from '#/assets/theme';
import { BarButton, BUTTON_TYPE, useQuery } from '#/components';
import { RUNNING } from '#/domain/courses';
import type { Course } from '#/domain/records';
import { judgeRoleHasCourseOperationWeight, STUDENT, VISITOR } from '#/domain/roles';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { userRoleSelector } from '#/state/selectors';
import { enterClass, startClass } from './liveClass';

/** No event tells students that they have been moved into another teaching class. */
const CLASS_POLL_MS = 30_000;

/** Whether the running class is for the user: students take part with their teaching class. */
const isClassForUser = ({ auth, home }: RootState) => {
  const { class_ids = [] } = home.liveClass;
  const member = home.courseMembers.find(({ user_id }) => user_id === auth.user.id);
  return Boolean(member?.class_id && class_ids.includes(member.class_id));
};

/** What the user can do with the course's live class now: start one, or enter it. */
export function useLiveClassAction(course: Course) {
  const role = useSelector(userRoleSelector);
  const takesPart = useSelector(isClassForUser);
  const isRunning = useSelector(({ home }: RootState) => home.liveClass.class_ids !== undefined);
  const isLeftOut = role === STUDENT && isRunning && !takesPart;
  useQuery(
    ({ group_id }) => dispatchAsync(HomeActions.getGroupMembers({ group_id })),
    isLeftOut ? { group_id: course.id } : undefined,
    { pollMs: CLASS_POLL_MS },
  );
  if (course.course_status !== RUNNING) return judgeRoleHasCourseOperationWeight(role) ? 'start' : undefined;
  if (role === VISITOR) return undefined;
  return role !== STUDENT || takesPart ? 'enter' : undefined;
}

/** Starts a live class, or enters the running one. When a class ends, a tap meant for "进入课堂" must not start another. */
export const LiveClassButton = ({ course, action }: { course: Course; action: 'enter' | 'start' }) =>
  action === 'start' ? (
    <BarButton ignoresEarlyTaps text="开始上课" iconName="having_class" onPress={() => void startClass(course)} />
  ) : (
    <BarButton
      text="进入课堂"
      iconName="having_class"
      type={BUTTON_TYPE.YELLOW}
      textStyle={{ color: colors.LIGHTBLACK, fontWeight: 'bold' }}
      onPress={() => void enterClass(course)}
    />
  );
