/** One meeting of a course; requests call its id `course_id` and the course's `group_id`. */
export interface LiveClass {
  id: string;
  group_id: string;
  /** who opened it */
  creator?: string;
  /** the classes that take part */
  class_ids?: string[];
  /** students see what the teacher plays */
  is_sync_resource?: boolean;
  played_courseware?: Courseware[];
  coursewares?: Courseware[];
}

/** A resource as it is used in a class. */
export interface Courseware {
  id?: string;
  node_id: string;
  /** the folder of the resource */
  parent_id?: string;
  resource_id?: string;
  quote_id?: string;
  group_id?: string;
  course_id?: string;
  name?: string;
  courseware_name?: string;
  /** type of the resource */
  courseware_type?: number;
  /** 1 playing, 2 played */
  courseware_status?: number;
  mimetype?: string;
  finish_teaching?: number;
}

export interface RaisedHand {
  student_raise_hand_id: string;
  user_id: string;
  nickname: string;
  class_name?: string;
  student_number?: string;
  star?: number;
  is_selected?: boolean | number;
  /** 2 up, 1 down */
  hand_status?: number;
}

/** The teacher lets students rush for an answer. */
export interface Rush {
  rush_id: string;
  course_id: string;
  /** seconds */
  duration: number;
  /** places */
  count: number;
  theme_content?: string;
  is_end?: boolean;
}

export interface RushTaker {
  user_id: string;
  nickname?: string;
  username?: string;
  class_id?: string;
  class_name?: string;
  student_number?: string;
  star?: number;
}

export interface RushTask {
  rush_activity_id: string;
  course_id?: string;
  /** seconds */
  activity_time?: number;
  is_end?: boolean;
  is_restart?: boolean;
}

/** Whom the class picked: a student or a group. */
export interface PickedPerson {
  id: string;
  nickname: string;
  subgroup_schemas_name?: string;
  group_id: string;
  /** 1 student, 2 group */
  choice_type: number;
  /** 1 appointed, 2 at random, 3 by the drum, 4 by number */
  pick_type: number;
}

/** Stars that the teacher gave for an answer in class. */
export interface Evaluation {
  star: number;
  random?: number | string;
  be_evaluator_user_id: string;
  be_evaluator_nickname: string;
  be_evaluator_class_name?: string;
  be_evaluator_student_number?: string;
}
