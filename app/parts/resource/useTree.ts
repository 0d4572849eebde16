import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { useQuery } from '#/components';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';

/** Loads the resources of the open course where they are missing; says how that goes. */
export function useTree(group_id: string) {
  const isThere = useSelector(({ home }: RootState) => home.courseResources.length > 0);
  return useQuery((fields) => dispatchAsync(HomeActions.getGroupResources(fields)), isThere ? undefined : { group_id });
}
