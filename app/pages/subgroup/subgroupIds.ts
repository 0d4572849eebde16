import type { Subgroup } from '#/domain/records';

/** The ids by which the actions on resources identify a sub-group. */
export const subgroupIds = ({ id, group_id, subgroup_schemas_id }: Subgroup) => ({
  group_id,
  schema_id: subgroup_schemas_id,
  subgroup_id: id,
});
