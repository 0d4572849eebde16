import type { Subgroup, SubgroupSchema } from './records';

/** How the groups of a scheme come about: a teacher places the members, chance does, or they choose themselves. */
export const ASSIGNED = 1;
export const RANDOM = 2;
export const FREE = 3;
export const SCHEMA_TYPES = [
  { label: '指定分组', value: ASSIGNED },
  { label: '随机分组', value: RANDOM },
  { label: '自由分组', value: FREE },
];
export const schemaTypeName = (type?: number) => SCHEMA_TYPES.find(({ value }) => value === type)?.label;

/** How the server tells the course's own schemes from its teaching classes, which it shows as a scheme too. */
const OWN = 1;
export const ownSchemas = (schemas: SubgroupSchema[]) => schemas.filter(({ schema_type }) => schema_type === OWN);
const CLASSES = 2;
export const isOfClasses = ({ schema_type }: SubgroupSchema) => schema_type === CLASSES;
/** The scheme that stands for the teaching classes. */
export const classSchemaId = (schemas: SubgroupSchema[]) => schemas.find(isOfClasses)?.id ?? '';

/** `lock` of a scheme whose title, groups and members can't be changed, and of any other. */
export const LOCKED = 2;
export const UNLOCKED = 1;

export const SCHEMA_TITLE = { subject: '分组方案标题', max: 8 };

/** Students see the schemes in which they have a sub-group, and those in which they choose one; others see all. */
export const visibleSchemas = (schemas: SubgroupSchema[]) =>
  schemas.filter(({ is_student, is_joined, type }) => !is_student || is_joined || type === FREE);

/** Sub-groups are stored with their number before the name: "3_甲组". */
export const getSubgroupRealName = (name: string) => name.replace(/^[1-9]\d*_/, '');

/** The sub-groups of a scheme in the order of their numbers. */
export const byNumber = (subgroups: Subgroup[] = []) =>
  [...subgroups].sort((a, b) => (a.group_number ?? 0) - (b.group_number ?? 0));

export type Place = { group_id: string; schema_id: string; subgroup_id: string };
/** A sub-group as the server names it. */
export const placeOf = ({ group_id, schema_id, subgroup_id }: Place) => ({
  group_id,
  subgroup_schemas_id: schema_id,
  subgroup_groups_id: subgroup_id,
});

export const countMembers = (subgroups: Subgroup[]) =>
  subgroups.reduce((sum, { actual_member_counts = 0 }) => sum + actual_member_counts, 0);

/** The most groups that a scheme may have. */
export const MOST_GROUPS = 100;

/** Why no further group can be made in a scheme that has `count` of them; a group needs a student at least. */
export function reasonAgainstGroup(count: number, students: number) {
  if (count >= MOST_GROUPS) return `创建小组失败，同一分组方案下小组数量不能超过${MOST_GROUPS}个`;
  if (count >= students) return `创建小组失败，同一分组方案下小组数量不能超过课程成员数（${students}个）`;
  return undefined;
}

/** The next group of a scheme, as it is made by hand. Where groups were deleted, the number after the last may be taken. */
export function nextSubgroup({ id, group_id }: SubgroupSchema, groups: Subgroup[], creator_id: string) {
  const taken = groups.map(({ group_number }) => group_number);
  let group_number = groups.length + 1;
  while (taken.includes(group_number)) group_number++;
  const group_name = `第${String(group_number).padStart(2, '0')}组`;
  return { group_name, group_id, creator_id, group_number, subgroup_schemas_id: id };
}
