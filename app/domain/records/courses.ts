import type { CourseEvent } from './events';
import type { Member, Role } from './people';

export interface Course {
  id: string;
  name: string;
  /** the number by which people find the course */
  key: string;
  /** the signed-in user's role in it */
  role: Role;
  teachers?: Pick<Member, 'role' | 'nickname'>[];
  member_count?: number;
  /** the course's id with the course platform */
  site_id: string;
  cover_img?: string;
  /** text on the course's card */
  custom_info?: string;
  description?: string;
  /** 1 private, 2 its members, 3 its school, 4 everyone */
  public_type?: '1' | '2' | '3' | '4';
  /** 1 after approval, 2 freely, 3 nobody */
  join_type?: number;
  lock?: number;
  /** 1 archived */
  filed?: number;
  /** 2 when the user who searched is in it already */
  member_staus?: number;
  creator?: string;
  /** 2 opened by a teacher, 0 and 1 by the school */
  origin_type?: string;
  /** 1 ordinary, 2 MOOC */
  course_property?: string;
  /** 1 while a class is running */
  course_status?: number | null;
  start_time?: string;
  end_time?: string;
  created_at: string;
  term_name?: string;
  term_code?: string;
  school_id?: string;
  school_name?: string | null;
  domain_name?: string;
  department_name?: string;
  visit_number?: number;
  is_resource_auto_public?: boolean;
  enshrine_status?: boolean;
}

/** How many courses the user studies (`s`) and teaches (`t`): 1 running, 2 about to start, 3 over. */
export type CourseCounts = Partial<Record<'s1' | 's2' | 's3' | 't1' | 't2' | 't3', number>>;

/** Limits that hold for every course. */
export interface CourseConfig {
  group_member_number?: number;
  mooc_group_member_number?: number;
}

/** What students may still see once the course is over. */
export interface EndSetting {
  can_watch_module?: number[];
}

export interface CourseOutline {
  id: string;
  title: string;
  /** 0 is the head */
  sort_position: number;
  content: string;
}

/** An assistant that teachers may switch on for students. */
export interface AiMenu {
  menuId: string;
  menuCode: string;
  menuName: string;
  /** 1 on, 0 off */
  stuStatus: number;
  siteId: string;
}

export interface AdvanceManager {
  robot_helper?: AiMenu[];
  intelligent_helper?: AiMenu[];
}

/** An entry of the course's feed. */
export interface CourseNotice {
  createdAt: string;
  body: CourseEvent;
}

export interface TeachingClass {
  class_id: string;
  class_name: string;
  group_id?: string;
  member_count?: number;
}
