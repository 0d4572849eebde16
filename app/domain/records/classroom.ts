import { flag, list, number, type Read, record, text } from '../read';

const ofCourseware = {
  id: text,
  /** the folder of the resource */
  parent_id: text,
  resource_id: text,
  quote_id: text,
  group_id: text,
  course_id: text,
  name: text,
  courseware_name: text,
  /** type of the resource */
  courseware_type: number,
  /** 1 playing, 2 played */
  courseware_status: number,
  mimetype: text,
  finish_teaching: number,
};
/** A resource as it is used in a class. */
export const Courseware = record({ node_id: text }, ofCourseware);
export type Courseware = Read<typeof Courseware>;

const ofClass = {
  /** who opened it */
  creator: text,
  /** the classes that take part */
  class_ids: list(text),
  /** students see what the teacher plays */
  is_sync_resource: flag,
  played_courseware: list(Courseware),
  coursewares: list(Courseware),
};
/** One meeting of a course; requests call its id `course_id` and the course's `group_id`. */
export const LiveClass = record({ id: text, group_id: text }, ofClass);
export type LiveClass = Read<typeof LiveClass>;
/** What a change of the class has changed. */
export const LiveClassChange = record({}, ofClass);

export const RaisedHand = record(
  { student_raise_hand_id: text, user_id: text },
  {
    nickname: text,
    class_name: text,
    student_number: text,
    star: number,
    is_selected: flag,
    /** 2 up, 1 down */
    hand_status: number,
  },
);
export type RaisedHand = Read<typeof RaisedHand>;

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
