import { select } from '#/session/session';
import type { HomeState } from '#/state/home';

type Place = Pick<HomeState, 'currentTeam' | 'currentSubGroup' | 'documents'>;

/** Where the user works, in the words of the school's services: they get it with every request and record. */
export function getRootRouterName({ currentTeam, currentSubGroup, documents }: Place) {
  if (!currentTeam.id) return documents.length ? 'mynote' : 'other';
  const course = `mycourse/${currentTeam.id}`;
  return currentSubGroup.id
    ? `${course}/subgroup/${currentSubGroup.subgroup_schemas_id}/${currentSubGroup.id}`
    : course;
}

export const getHeaderReferer = () => getRootRouterName(select((state) => state.home));
