import { BarButton } from '#/components';
import type { Course } from '#/domain/records';
import { type CreateHandlers, showCreateMenu } from './createMenu';
import { mayStillChange } from './nodeActions';

type CreateBarProps = { course: Partial<Course>; handlers: CreateHandlers };

/** The button of a `BottomBar` that adds resources. Teachers can use it even after the course has ended. */
export const CreateBar = ({ course, handlers }: CreateBarProps) => (
  <BarButton text="新增" iconName="add" ghost onPress={() => showCreateMenu(handlers, () => mayStillChange(course))} />
);
