import type { Subgroup, SubgroupSchema } from './records';

const FREE = 3;

/** Students see the schemes in which they have a sub-group, and those in which they choose one; others see all. */
export const visibleSchemas = (schemas: SubgroupSchema[]) =>
  schemas.filter(({ is_student, is_joined, type }) => !is_student || is_joined || type === FREE);

/** Sub-groups are stored with their number before the name: "3_甲组". */
export const getSubgroupRealName = (name: string) => name.replace(/^[1-9]\d*_/, '');

/** The sub-groups of a scheme in the order of their numbers. */
export const byNumber = (subgroups: Subgroup[] = []) =>
  [...subgroups].sort((a, b) => (a.group_number ?? 0) - (b.group_number ?? 0));

type Place = { group_id: string; schema_id: string; subgroup_id: string };
/** A sub-group as the server names it. */
export const placeOf = ({ group_id, schema_id, subgroup_id }: Place) => ({
  group_id,
  subgroup_schemas_id: schema_id,
  subgroup_groups_id: subgroup_id,
});
