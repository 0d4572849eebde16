import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { useQuery } from '#/components';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';

/** Loads the resources of the current course if they are missing, and returns the state of that request. */
export function useTree(group_id: string) {
  const isLoaded = useSelector(({ home }: RootState) => home.courseResources.length > 0);
  return useQuery(
    (fields) => dispatchAsync(HomeActions.getGroupResources(fields)),
    isLoaded ? undefined : { group_id },
  );
}
