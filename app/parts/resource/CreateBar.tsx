import { useSelector } from 'react-redux';
import { BarButton } from '#/components';
import type { Course } from '#/domain/records';
import { judgeRoleHasCourseOperationWeight } from '#/domain/roles';
import { judgeGroupIsEnd } from '#/feedback/courses';
import { userRoleSelector } from '#/state/selectors';
import { type Creation, showCreateMenu } from './createMenu';

type CreateBarProps = { course: Partial<Course>; handlers: Creation };

/** The button of a `BottomBar` that adds resources. Teachers may still do so when the course is over. */
export function CreateBar({ course, handlers }: CreateBarProps) {
  const role = useSelector(userRoleSelector);
  const mayCreate = () => judgeRoleHasCourseOperationWeight(role) || !judgeGroupIsEnd(course);
  return <BarButton text="新增" iconName="add" ghost onPress={() => showCreateMenu(handlers, mayCreate)} />;
}
