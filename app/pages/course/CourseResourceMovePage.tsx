/*
 * Connects the shared folder chooser to a course's resources. The tree comes from the store, and
 * the chooser's wishes to move or create become actions whose results are returned to it.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { MoveResource } from '#/parts/resource/MoveResource';
import type { Routes } from '#/session/routes';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';

/** Moves a resource of the current course into another folder. */
export default function CourseResourceMovePage({ route }: NativeStackScreenProps<Routes, 'courseResourceMove'>) {
  const { item } = route.params;
  const { group_id } = item;
  // Read from the store instead of the route, so a reload reaches the open chooser, while `item`
  // stays as it was when the page opened.
  const tree = useSelector(({ home }: RootState) => home.courseResources);
  return (
    <MoveResource
      tree={tree}
      item={item}
      onMove={({ id, parent_id: from_parent_id }, target) =>
        dispatchAsync(HomeActions.moveGroupResources({ group_id, nodes: [id], target, from_parent_id }))
      }
      onCreate={(parent_id, node) => dispatchAsync(HomeActions.createGroupResource({ group_id, parent_id, node }))}
    />
  );
}
