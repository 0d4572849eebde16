/*
 * Lets the user choose another folder in the tree of one sub-group and sends the move from there.
 * The chooser can also create nodes on the way, and both requests carry the ids of the same
 * sub-group.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { MoveResource } from '#/parts/resource/MoveResource';
import type { Routes } from '#/session/routes';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { subgroupIds } from '../subgroupIds';

/** Moves a resource of a sub-group into another of its folders. */
export default function CourseSubResourceMovePage({ route }: NativeStackScreenProps<Routes, 'courseSubResourceMove'>) {
  const { item, subgroupInfo } = route.params;
  const place = subgroupIds(subgroupInfo);
  const tree = useSelector(({ home }: RootState) => home.subgroupResources);
  // The resource's present parent_id goes out as from_parent_id beside the new parent_id, so the
  // request names both ends of the move.
  return (
    <MoveResource
      tree={tree}
      item={item}
      onMove={({ id, parent_id: from_parent_id }, parent_id) =>
        dispatchAsync(HomeActions.moveSubResourceInSubgroup({ ...place, node_ids: [id], parent_id, from_parent_id }))
      }
      onCreate={(parent_id, node) =>
        dispatchAsync(HomeActions.createSubResourceInSubgroup({ ...place, parent_id, node }))
      }
    />
  );
}
