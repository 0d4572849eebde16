import { flag, list, listOrNone, number, type Read, record, text, time } from '../read';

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
  /** as for resources */
  public: number,
  /** Some servers say true here, and 1 for resources. */
  finish_teaching: flag,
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
  /** the course's name */
  group_name: text,
  start_time: time,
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

/** Somebody who was quick enough. */
export const RushTaker = record(
  { user_id: text },
  {
    nickname: text,
    username: text,
    class_id: text,
    class_name: text,
    student_number: text,
    star: number,
    /** the first of these that is there names what is rated */
    rush_theme_id: text,
    rush_id: text,
    evaluation_id: text,
    /** of a rush task: whether it is rated, and how */
    is_evaluate: flag,
    score: number,
  },
);
export type RushTaker = Read<typeof RushTaker>;

export interface RushTask {
  rush_activity_id: string;
  course_id?: string;
  /** seconds; 0 for no limit */
  activity_time?: number;
  /** places for each theme; 0 for no limit */
  theme_selected_number?: number;
  /** themes for each student; 0 for no limit */
  user_theme_number?: number;
  is_end?: boolean;
  /** The teacher has brought it up again: only its themes tell what holds. */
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
  /** 1 student, 2 group */
  choice_type?: number;
  subgroup_schemas_name?: string;
  /** the group's name */
  assign_to_name?: string;
  /** who is in it */
  user_ids?: string[];
}

/* What the school keeps of the activities of a class */

/** Somebody in the class. */
export const ClassUser = record(
  { user_id: text },
  {
    nickname: text,
    class_id: text,
    class_name: text,
    student_number: text,
    /** `Online` while connected */
    status: text,
  },
);
export type ClassUser = Read<typeof ClassUser>;

/** What was begun; ratings and further steps name it. */
export const ClassActivity = record({ id: text }, {});
export type ClassActivity = Read<typeof ClassActivity>;

const ofCheckIn = {
  /** 1 by code, 2 by one tap */
  sign_in_type: number,
  /** 2 students may type the code, 1 they may not */
  is_allow_code: number,
  /** so long a code holds; 36000 for good */
  refresh_second: number,
  code: text,
};
export const CheckInSettings = record({}, ofCheckIn);
export type CheckInSettings = Read<typeof CheckInSettings>;
export const CheckIn = record(
  { id: text },
  {
    ...ofCheckIn,
    group_id: text,
    course_id: text,
    /** 1 running */
    status: number,
    created_at: time,
  },
);
export type CheckIn = Read<typeof CheckIn>;

const CheckInStudent = record(
  { user_id: text },
  {
    nickname: text,
    class_id: text,
    register_status: number,
    register_time: time,
    /** 1 and 3 with the phone, 5 not by themselves, others at the board */
    check_type: number,
  },
);
export type CheckInStudent = Read<typeof CheckInStudent>;
/** Who has checked in, among the classes that were asked to. */
export const CheckInStudents = record(
  { result: listOrNone(CheckInStudent), course_class: listOrNone(record({ class_id: text }, {})) },
  {},
);
export type CheckInStudents = Read<typeof CheckInStudents>;
/** 1 there, 2 absent, 3 late, 4 left early, 5 to 7 on leave, 8 otherwise */
export const CheckInStatus = record({ status: number }, { register_time: time });
export type CheckInStatus = Read<typeof CheckInStatus>;

const ofRush = {
  group_id: text,
  course_id: text,
  /** 2 put away, 3 over but still to be rated */
  status: number,
  created_at: time,
};
/** A rush as its teacher has it. */
export const RushAnswer = record({ id: text }, { ...ofRush, count: number, duration: number, theme_content: text });
export type RushAnswer = Read<typeof RushAnswer>;

const ofRushTask = {
  ...ofRush,
  /** seconds; 0 for no limit */
  activity_time: number,
  start_time: time,
  /** places for each theme; 0 for no limit */
  theme_selected_number: number,
  /** themes for each student; 0 for no limit */
  user_theme_number: number,
};
export const RushTaskActivity = record({ id: text }, ofRushTask);
export type RushTaskActivity = Read<typeof RushTaskActivity>;
export const RushTheme = record(
  { rush_theme_id: text },
  { ...ofRushTask, sequence: number, theme_content: text, rushed_user_ids: list(text) },
);
export type RushTheme = Read<typeof RushTheme>;

const ofRaiseHand = {
  /** 1 running */
  status: number,
  /** 2 students may raise their hands, 1 they may not */
  is_open: number,
};
export const RaiseHandActivity = record({ id: text }, ofRaiseHand);
export type RaiseHandActivity = Read<typeof RaiseHandActivity>;
export const RaiseHandSetting = record({}, ofRaiseHand);
/** Where the raising of hands stands; `is_raise_hand` says it of the user's own. */
export const RaiseHandStatus = record({}, { is_raise_hand: flag, ongoing_raise_hand: RaiseHandActivity });
export type RaiseHandStatus = Read<typeof RaiseHandStatus>;
