import { flag, list, number, type Read, record, text, time, withDefault } from '../read';
import { memberFields } from './people';
import { resourceBaseFields, resourceFields } from './resources';

/** A member of a sub-group. Some lists contain only the `user_id`. */
export const SubgroupMember = record({ user_id: text }, { ...memberFields, subgroup_groups_id: text });
export type SubgroupMember = Read<typeof SubgroupMember>;

export const Subgroup = record(
  { id: text, group_id: withDefault(text, ''), subgroup_schemas_id: withDefault(text, '') },
  {
    group_name: text,
    group_number: number,
    creator_id: text,
    /** planned */
    member_counts: number,
    actual_member_counts: number,
    /** the signed-in user is in it */
    user_exists: flag,
    /** its schema's */
    type: number,
    members: list(SubgroupMember),
  },
);
export type Subgroup = Read<typeof Subgroup>;

/** One way to divide a course. */
export const SubgroupSchema = record(
  { id: text, group_id: withDefault(text, '') },
  {
    title: text,
    /** 1 assigned, 2 at random, 3 free */
    type: number,
    /** 2: the teaching classes, shown as a schema */
    schema_type: number,
    /** 2 locked */
    lock: number,
    created_at: time,
    /** about the signed-in user */
    is_student: flag,
    is_joined: flag,
    /** only in the answer to its creation */
    subgroups: list(Subgroup),
  },
);
export type SubgroupSchema = Read<typeof SubgroupSchema>;

/** A resource that a sub-group lets the others see. */
export const SharedResource = record(resourceBaseFields, {
  ...resourceFields,
  subgroup_schemas_name: text,
  subgroup_name: text,
});
export type SharedResource = Read<typeof SharedResource>;
