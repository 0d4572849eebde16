import type { Subgroup } from '#/domain/records';

/** A sub-group as the actions on its resources name it. */
export const placeIn = ({ id, group_id, subgroup_schemas_id }: Subgroup) => ({
  group_id,
  schema_id: subgroup_schemas_id,
  subgroup_id: id,
});
