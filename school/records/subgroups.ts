/*
 * Divides courses into sub-groups and says who is in which. Each entry of `seeds` becomes one
 * schema, its groups and their memberships, which `seedSubgroupRecords` returns as three flat
 * lists joined by ids. The key of an entry is the schema's id, and a group adds its number to it,
 * as in `assigned-1`; the resource tree of that group refers to both.
 */
import { daysFromNow } from './courses';

/** One way to divide a course into groups. */
export type SubgroupSchema = {
  id: string;
  group_id: string;
  title: string;
  /** 1 assigned, 2 at random, 3 free */
  type: number;
  /** 2 are the teaching classes, shown as a schema */
  schema_type: 1 | 2;
  /** 2 locked */
  lock: number;
  creator_id: string;
  created_at: string;
};
export type Subgroup = {
  id: string;
  group_id: string;
  subgroup_schemas_id: string;
  group_name: string;
  group_number: number;
  creator_id: string;
  /**
   * `newSubgroup` sets this to 5000 whoever joins; the people in a group are found through
   * `SubgroupMember`.
   */
  member_counts: number;
};
/**
 * Carries the ids of the course and the schema as well as the group's, so members can be found by
 * any of them.
 */
export type SubgroupMember = {
  group_id: string;
  subgroup_schemas_id: string;
  subgroup_groups_id: string;
  user_id: string;
};

type Place = Pick<Subgroup, 'id' | 'group_id' | 'subgroup_schemas_id' | 'creator_id'>;
/**
 * Pads to two digits: 3 gives "第03组", while 12 stays as it is.
 */
export const numbered = (group_number: number) => `第${String(group_number).padStart(2, '0')}组`;
/** A group as the school names it when it makes several. */
export const newSubgroup = (place: Place, group_number: number): Subgroup => ({
  ...place,
  group_number,
  group_name: numbered(group_number),
  member_counts: 5000,
});
export const membership = ({ id, group_id, subgroup_schemas_id }: Subgroup, user_id: string): SubgroupMember => ({
  group_id,
  subgroup_schemas_id,
  subgroup_groups_id: id,
  user_id,
});

/**
 * `groups` lists the user ids of each group. An empty inner list still makes a group, as in
 * `free`, whereas an empty outer list would make a schema without groups.
 */
type Seed = { group_id?: string; title: string; type: number; lock: number; days: number; groups: string[][] };
/** The schemas of the courses, mostly of mathematics, and who is in which of their groups. */
const seeds: Record<string, Seed> = {
  assigned: { title: '学习小组', type: 1, lock: 1, days: -30, groups: [['1004'], ['1005']] },
  random: { title: '随机讨论', type: 2, lock: 2, days: -20, groups: [['1005']] },
  free: { title: '自由组队', type: 3, lock: 1, days: -10, groups: [[]] },
  crowd: {
    group_id: 'elective',
    title: '课堂讨论',
    type: 1,
    lock: 1,
    days: -10,
    groups: Array.from({ length: 9 }, (_, index) => [`crowd-${index + 1}`]),
  },
};

export function seedSubgroupRecords() {
  const subgroupSchemas: SubgroupSchema[] = [];
  const subgroups: Subgroup[] = [];
  const subgroupMembers: SubgroupMember[] = [];
  // What remains in `schema` is title, type and lock, which are copied as they are.
  for (const [id, { groups, days, group_id = 'math', ...schema }] of Object.entries(seeds)) {
    const made = { group_id, creator_id: '1001' };
    subgroupSchemas.push({ ...made, ...schema, id, schema_type: 1, created_at: daysFromNow(days) });
    for (const [index, people] of groups.entries()) {
      // Groups are numbered from 1, while `index` starts at 0.
      const subgroup = newSubgroup({ ...made, id: `${id}-${index + 1}`, subgroup_schemas_id: id }, index + 1);
      subgroups.push(subgroup);
      subgroupMembers.push(...people.map((user_id) => membership(subgroup, user_id)));
    }
  }
  return { subgroupSchemas, subgroups, subgroupMembers };
}
