import { useSelector } from 'react-redux';
import { colors } from '#/assets/theme';
import { BarButton, BUTTON_TYPE } from '#/components';
import type { Course } from '#/domain/records';
import { judgeRoleHasCourseOperationWeight, STUDENT, VISITOR } from '#/domain/roles';
import type { RootState } from '#/state';
import { userRoleSelector } from '#/state/selectors';
import { enterClass, startClass } from './liveClass';

const RUNNING = 1;

/** Whether the running class is one for the user: students take part with their teaching class. */
const isForUser = ({ auth, home }: RootState) => {
  const { class_ids = [] } = home.liveClass;
  const member = home.courseMembers.find(({ user_id }) => user_id === auth.user.id);
  return Boolean(member?.class_id && class_ids.includes(member.class_id));
};

/** What the user can do about a live class of the course now. */
export function useClassChoice(course: Course) {
  const role = useSelector(userRoleSelector);
  const takesPart = useSelector(isForUser);
  if (course.course_status !== RUNNING) return judgeRoleHasCourseOperationWeight(role) ? 'start' : undefined;
  if (role === VISITOR) return undefined;
  return role !== STUDENT || takesPart ? 'enter' : undefined;
}

/**
 * Begins a live class, or leads into the running one; yellow stands for what is running. Whoever was about to enter a class
 * that ends begins no other.
 */
export const ClassButton = ({ course, choice }: { course: Course; choice: 'enter' | 'start' }) =>
  choice === 'start' ? (
    <BarButton arrival text="开始上课" iconName="having_class" onPress={() => void startClass(course)} />
  ) : (
    <BarButton
      text="进入课堂"
      iconName="having_class"
      type={BUTTON_TYPE.YELLOW}
      textStyle={{ color: colors.LIGHTBLACK, fontWeight: 'bold' }}
      onPress={() => void enterClass(course)}
    />
  );
