import type { Subgroup, SubgroupSchema } from './records';

/** How members get into groups: placed by a teacher, at random, or by their own choice. */
export const ASSIGNED = 1;
export const RANDOM = 2;
export const FREE = 3;
export const SCHEMA_TYPES = [
  { label: '指定分组', value: ASSIGNED },
  { label: '随机分组', value: RANDOM },
  { label: '自由分组', value: FREE },
];
export const schemaTypeName = (type?: number) => SCHEMA_TYPES.find(({ value }) => value === type)?.label;

/** `schema_type`: the server also lists the teaching classes as a schema. */
const OWN = 1;
export const isOwnSchema = ({ schema_type }: SubgroupSchema) => schema_type === OWN;
const CLASSES = 2;
export const isClassSchema = ({ schema_type }: SubgroupSchema) => schema_type === CLASSES;
/** The schema that stands for the teaching classes. */
export const classSchemaId = (schemas: SubgroupSchema[]) => schemas.find(isClassSchema)?.id ?? '';

/** Values of `lock`: the title, groups and members of a locked schema can't be changed. */
export const LOCKED = 2;
export const UNLOCKED = 1;

export const SCHEMA_TITLE = { subject: '分组方案标题', max: 8 };

/** Students see only the schemas in which they have a sub-group or can choose one. */
export const visibleSchemas = (schemas: SubgroupSchema[]) =>
  schemas.filter(({ is_student, is_joined, type }) => !is_student || is_joined || type === FREE);

/** Sub-groups are stored with their number before the name: "3_甲组". */
export const getSubgroupRealName = (name: string) => name.replace(/^[1-9]\d*_/, '');

/** The sub-groups of a schema in the order of their numbers. */
export const sortByNumber = (subgroups: Subgroup[] = []) =>
  [...subgroups].sort((a, b) => (a.group_number ?? 0) - (b.group_number ?? 0));

export type SubgroupRef = { group_id: string; schema_id: string; subgroup_id: string };
/** The ids of a sub-group under the server's field names. */
export const subgroupIds = ({ group_id, schema_id, subgroup_id }: SubgroupRef) => ({
  group_id,
  subgroup_schemas_id: schema_id,
  subgroup_groups_id: subgroup_id,
});

export const countMembers = (subgroups: Subgroup[]) =>
  subgroups.reduce((sum, { actual_member_counts = 0 }) => sum + actual_member_counts, 0);

export const MAX_GROUPS = 100;

/** Why no further group can be added to a schema with `count` groups: each group needs at least one student. */
export function newGroupProblem(count: number, students: number) {
  if (count >= MAX_GROUPS) return `创建小组失败，同一分组方案下小组数量不能超过${MAX_GROUPS}个`;
  if (count >= students) return `创建小组失败，同一分组方案下小组数量不能超过课程成员数（${students}个）`;
  return undefined;
}

/** The next group that is added by hand. If groups were deleted, the number after the count may be taken. */
export function nextSubgroup({ id, group_id }: SubgroupSchema, groups: Subgroup[], creator_id: string) {
  const taken = groups.map(({ group_number }) => group_number);
  let group_number = groups.length + 1;
  while (taken.includes(group_number)) group_number++;
  const group_name = `第${String(group_number).padStart(2, '0')}组`;
  return { group_name, group_id, creator_id, group_number, subgroup_schemas_id: id };
}
