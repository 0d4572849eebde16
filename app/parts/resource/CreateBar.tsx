import { BarButton } from '#/components';
import type { Course } from '#/domain/records';
import { type Creation, showCreateMenu } from './createMenu';
import { mayStillChange } from './nodeSteps';

type CreateBarProps = { course: Partial<Course>; handlers: Creation };

/** The button of a `BottomBar` that adds resources. Teachers may still do so when the course is over. */
export const CreateBar = ({ course, handlers }: CreateBarProps) => (
  <BarButton text="新增" iconName="add" ghost onPress={() => showCreateMenu(handlers, () => mayStillChange(course))} />
);
