/** One way to divide a course. */
export interface SubgroupSchema {
  id: string;
  group_id: string;
  title: string;
  /** 1 assigned, 2 at random, 3 free */
  type: number;
  /** 2: the teaching classes, shown as a scheme */
  schema_type?: number;
  /** 2 locked */
  lock?: number;
  created_at: string;
  /** about the signed-in user */
  is_student?: boolean;
  is_joined?: boolean;
  /** only in the answer to its creation */
  subgroups?: Subgroup[];
}

export interface Subgroup {
  id: string;
  group_id: string;
  subgroup_schemas_id: string;
  group_name: string;
  group_number: number;
  creator_id?: string;
  /** planned */
  member_counts?: number;
  actual_member_counts?: number | string;
  /** the signed-in user is in it */
  user_exists?: boolean;
  /** its scheme's */
  type?: number;
  members?: SubgroupMember[];
}

export interface SubgroupMember {
  user_id: string;
  group_id: string;
  subgroup_groups_id: string;
}
