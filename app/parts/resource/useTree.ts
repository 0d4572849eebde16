import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { useAnswer } from '#/components';
import { ask } from '#/session/session';
import type { RootState } from '#/state';

/** Loads the resources of the open course where they are missing; says how that goes. */
export function useTree(group_id: string) {
  const isThere = useSelector(({ home }: RootState) => home.courseResources.length > 0);
  return useAnswer((fields) => ask(HomeActions.getGroupResources(fields)), isThere ? undefined : { group_id });
}
