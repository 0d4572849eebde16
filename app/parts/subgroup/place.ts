import { HomeActions } from '#/actions';
import type { Subgroup } from '#/domain/records';
import { ask } from '#/session/session';

/** A sub-group as the actions on its resources name it. */
export const placeIn = ({ id, group_id, subgroup_schemas_id }: Subgroup) => ({
  group_id,
  schema_id: subgroup_schemas_id,
  subgroup_id: id,
});

/** Brings all resources of a sub-group into the store. */
export const loadResources = (place: ReturnType<typeof placeIn>) => ask(HomeActions.getResourceInSubgroup(place));
