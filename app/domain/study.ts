import type { Question } from './questions';
import type { Member, ResourceNode, Role } from './records';

/** Records that single screens ask for: how people study, and what with. Durations are minutes. */

export interface LearnedTime {
  duration?: number;
  /** of the last visit */
  lasted_created_time?: string;
}
export interface StudentTime extends Pick<Member, 'user_id' | 'nickname' | 'student_number' | 'class_name'> {
  duration: number;
}

/** A resource that the user has opened before. */
export type ViewedResource = Pick<ResourceNode, 'id' | 'name' | 'type' | 'mimetype' | 'parent_id'> & {
  view_time: string;
};

/** A knowledge point or tag of a resource. */
export interface Knowledge {
  id: string;
  title: string;
  /** the graph it belongs to, and its place there */
  kg_name?: string;
  kg_vertic_id?: string;
  knowledge_id?: string;
}
export type RecommendedResource = ResourceNode & { knowledges?: Knowledge[] };

/** What a code on a resource lets the user do. */
export interface ResourceAccess {
  is_can_access: boolean;
  is_in_group: boolean;
  roles: Role[];
}

/** A question set. */
export interface Paper {
  questions: Question[];
  /** 2 draws its questions at random */
  is_sampling?: number;
  total_score?: number;
  assign_to_type?: number;
  /** how it was published */
  publish_record?: {
    repetition_num?: number;
    answer_visible?: number;
    answer_visible_time?: string;
    show_standard_answer?: number;
    /** 2 yes */
    is_limit_time?: number;
    limit_time?: number;
    mark_mode?: {
      mark_mode?: number;
      mark_count?: number;
      mark_end_time?: string;
      un_assess_down_weight?: number;
      score_type?: number;
    };
  };
}

/** Answers that students let the others see, by question set. */
export type SharedAnswers = Pick<ResourceNode, 'id' | 'name' | 'type' | 'mimetype' | 'parent_id' | 'group_id'> & {
  node_id: string;
  paper_id: string;
  shared_count: number;
  answer_records: { answer_record_id: string }[];
};

/** A published task and how far those who got it are. */
export interface TaskDetails {
  /** 1 single students, 2 groups, 3 everybody */
  assign_to_type: number;
  finish_type?: number;
  creator_id: string;
  node_type: number;
  type?: number;
  mark_mode?: number;
  start_time: string;
  end_time: string;
  finish_check_count?: number;
  answer_submit_count?: number;
  is_allow_after_submitted?: boolean | number;
  discussion_channel_type?: number;
  is_class_task?: boolean | number;
  /** in seconds */
  watched_record?: { user_id: string; watched_duration: number }[];
  /** one for each student or group */
  detail_tasks: {
    assign_to_id: string;
    finish_count?: number;
    total_count?: number;
    /** 2 finished */
    finish?: number;
    extra?: { finish_info?: { user_id: string; finish_time: string }[] };
    subgroup_members?: string[];
    total_watched_time?: number;
  }[];
}

/** Whether the user has finished a task. */
export interface TaskFinish {
  finished: boolean;
  finish_time?: string;
  assign_id: string;
}

/** A student's results, by what the course counts. */
export interface StudentGrade {
  scoring_item?: { scoring_item_type: number; score: number; title: string }[];
  grade_detail?: Record<string, unknown>;
}
/** What somebody has done for a course as its teacher. */
export interface TeachingFigures {
  resource_count?: number;
  task_count?: number;
  interaction_count?: number;
  learn_length_duration?: number;
}

/** A function that a course may switch on (2) or off (1). */
export interface CourseApplication {
  application_type: number;
  status: number;
}

/** An account found by name, and what it is in the course already. */
export interface FoundAccount {
  user_info: { authorId: string; nickname: string; realname: string; schoolName?: string; loginName?: string };
  /** `status` 2: a member */
  member?: { status: number; role: Role };
}

export interface Announcement {
  id: string;
  content: string;
  created_at: string;
}

/** A resource that a sub-group lets the others see. */
export type SharedResource = ResourceNode & { subgroup_schemas_name: string; subgroup_name: string };
