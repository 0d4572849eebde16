import { flag, list, listOrEmpty, number, type Read, record, text, time } from '../read';

const coursewareFields = {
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
export const Courseware = record({ node_id: text }, coursewareFields);
export type Courseware = Read<typeof Courseware>;

const liveClassFields = {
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
export const LiveClass = record({ id: text, group_id: text }, liveClassFields);
export type LiveClass = Read<typeof LiveClass>;
/** The changed fields of a class. */
export const LiveClassChange = record({}, liveClassFields);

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

/** A student who got a place in a rush. */
export const RushTaker = record(
  { user_id: text },
  {
    nickname: text,
    username: text,
    class_id: text,
    class_name: text,
    student_number: text,
    star: number,
    /** the first of these ids that is set identifies what is rated */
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
  /** restarted by the teacher: only its themes are up to date */
  is_restart?: boolean;
}

/** A student or group that was picked. */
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
export interface GivenStars {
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

/* Activities of a class, as the server stores them */

/** A user in the live class. */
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

/** An activity that was started; ratings and later requests refer to its id. */
export const ClassActivity = record({ id: text }, {});
export type ClassActivity = Read<typeof ClassActivity>;

const checkInFields = {
  /** 1 by code, 2 by one tap */
  sign_in_type: number,
  /** 2 students may type the code, 1 they may not */
  is_allow_code: number,
  /** seconds until the code changes; 36000: never */
  refresh_second: number,
  code: text,
};
export const CheckInSettings = record({}, checkInFields);
export type CheckInSettings = Read<typeof CheckInSettings>;
export const CheckIn = record(
  { id: text },
  {
    ...checkInFields,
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
/** The students who have checked in, and the classes that were asked to. */
export const CheckInStudents = record(
  { result: listOrEmpty(CheckInStudent), course_class: listOrEmpty(record({ class_id: text }, {})) },
  {},
);
export type CheckInStudents = Read<typeof CheckInStudents>;
/** 1 there, 2 absent, 3 late, 4 left early, 5 to 7 on leave, 8 otherwise */
export const CheckInStatus = record({ status: number }, { register_time: time });
export type CheckInStatus = Read<typeof CheckInStatus>;

const rushFields = {
  group_id: text,
  course_id: text,
  /** 2 closed, 3 over but still to be rated */
  status: number,
  created_at: time,
};
/** A rush for an answer, as the teacher's requests return it. */
export const RushAnswer = record({ id: text }, { ...rushFields, count: number, duration: number, theme_content: text });
export type RushAnswer = Read<typeof RushAnswer>;

const rushTaskFields = {
  ...rushFields,
  /** seconds; 0 for no limit */
  activity_time: number,
  start_time: time,
  /** places for each theme; 0 for no limit */
  theme_selected_number: number,
  /** themes for each student; 0 for no limit */
  user_theme_number: number,
};
export const RushTaskActivity = record({ id: text }, rushTaskFields);
export type RushTaskActivity = Read<typeof RushTaskActivity>;
export const RushTheme = record(
  { rush_theme_id: text },
  { ...rushTaskFields, sequence: number, theme_content: text, rushed_user_ids: list(text) },
);
export type RushTheme = Read<typeof RushTheme>;

const raiseHandFields = {
  /** 1 running */
  status: number,
  /** 2 students may raise their hands, 1 they may not */
  is_open: number,
};
export const RaiseHandActivity = record({ id: text }, raiseHandFields);
export type RaiseHandActivity = Read<typeof RaiseHandActivity>;
export const RaiseHandSetting = record({}, raiseHandFields);
/** Whether students can raise their hands now, and whether the user has done so (`is_raise_hand`). */
export const RaiseHandStatus = record({}, { is_raise_hand: flag, ongoing_raise_hand: RaiseHandActivity });
export type RaiseHandStatus = Read<typeof RaiseHandStatus>;
