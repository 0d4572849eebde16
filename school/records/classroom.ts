import { instant } from './tasks';

/** A resource as it is used in a class. */
export type Courseware = {
  id: string;
  group_id: string;
  course_id: string;
  node_id: string;
  parent_id: string;
  resource_id: string;
  courseware_name: string;
  courseware_type: number;
  mimetype?: string;
  /** 1 playing, 2 played */
  courseware_status: number;
  sort_position: number;
  finish_teaching: number;
};

/** One meeting of a course. */
export type LiveClass = {
  id: string;
  group_id: string;
  group_name: string;
  creator: string;
  /** the teaching classes that take part */
  class_ids: string[];
  /** the folder that is taught from */
  parent_id: string;
  is_sync_resource: boolean;
  start_time: string;
  end_time?: string;
  played_courseware: Courseware[];
  /** who is in it now */
  present: string[];
};

/** Students check in with a code, or by one tap. */
export type Register = {
  id: string;
  group_id: string;
  course_id: string;
  creator: string;
  created_at: string;
  /** 1 running */
  status: number;
  code: string;
  /** 1 by code, 2 by one tap */
  sign_in_type: number;
  /** 2 students may type the code */
  is_allow_code: number;
  /** seconds until the code changes; 36000: never */
  refresh_second: number;
  /** when the code was drawn */
  code_at: number;
  /** open again after it had ended: meanwhile its marks still count */
  reopened?: boolean;
  /** the students who were asked, with their class at that time */
  asked: Record<string, string>;
  /** students with a known status, in the order in which it was set */
  marks: Mark[];
};
export type Mark = {
  user_id: string;
  /** 1 there, 2 absent, 3 late, 4 left early, 5 to 7 on leave, 8 otherwise */
  status: number;
  register_time: string;
  /** 1 by scan, 3 by code, 5 by the teacher, 7 by one tap */
  check_type: number;
};

type AnyRush = {
  id: string;
  group_id: string;
  course_id: string;
  /** 1 running, 2 closed, 3 over but still to be rated */
  status: number;
};

/** Students rush for an answer; the first `count` of them get it. */
export type Rush = AnyRush & {
  count: number;
  /** seconds */
  duration: number;
  theme_content?: string;
  created_at: string;
  takers: string[];
};

/** Students rush for one or more tasks. A number that is 0 sets no limit. */
export type RushTask = AnyRush & {
  /** seconds */
  activity_time: number;
  /** students for each theme */
  theme_selected_number: number;
  /** themes for each student */
  user_theme_number: number;
  start_time: string;
  themes: { rush_theme_id: string; sequence: string; theme_content: string; rushed_user_ids: string[] }[];
};

/** Stars for what somebody did in a class. */
export type Rating = { activity_id: string; user_id: string; star: number };

/** Whom the teacher called up, and their stars. */
export type Pick = {
  id: string;
  group_id: string;
  /** 1 appointed, 2 at random, 3 by the drum, 4 in a random order */
  pick_type: number;
  /** 1 a student, 2 a group, 3 something that the teacher wrote */
  choice_type: number;
  /** the student or group; changes when the drum goes on */
  target: string;
  star?: number;
};

export type RaiseHand = {
  id: string;
  course_id: string;
  status: number;
  /** 2 students may raise their hands */
  is_open: number;
  hands: { student_raise_hand_id: string; user_id: string; is_selected: boolean; star?: number }[];
};

/** The class that is running in the mathematics course, with one activity of each kind; its rush is over. */
export function seedClassroomRecords() {
  const place = { group_id: 'math', course_id: 'class-1' };
  const played = (node_id: string, courseware_name: string, courseware_type: number): Courseware => ({
    ...place,
    id: `courseware-${node_id}`,
    node_id,
    parent_id: 'math-root',
    resource_id: `quote-${node_id}`,
    courseware_name,
    courseware_type,
    courseware_status: 2,
    sort_position: 0,
    finish_teaching: 0,
  });
  const liveClass: LiveClass = {
    id: place.course_id,
    group_id: place.group_id,
    group_name: '高等数学',
    creator: '1001',
    class_ids: ['math-1'],
    parent_id: 'math-root',
    is_sync_resource: false,
    start_time: instant(-0.02),
    played_courseware: [
      played('math-film', '导数的几何意义.mp4', 9),
      { ...played('math-quiz', '课堂测验', 7), courseware_status: 1, sort_position: 1 },
    ],
    present: ['1001', '1005'],
  };
  const register: Register = {
    ...place,
    id: 'register-1',
    creator: '1001',
    created_at: instant(-0.01),
    status: 1,
    code: '246810',
    sign_in_type: 1,
    is_allow_code: 2,
    refresh_second: 36000,
    code_at: Date.now(),
    asked: { 1004: 'math-1', 1005: 'math-1' },
    marks: [],
  };
  const rush: Rush = {
    ...place,
    id: 'rush-1',
    count: 1,
    duration: 300,
    created_at: instant(),
    status: 2,
    takers: [],
  };
  const raiseHand: RaiseHand = {
    id: 'raise-1',
    course_id: place.course_id,
    status: 1,
    is_open: 2,
    hands: [
      { student_raise_hand_id: 'hand-1', user_id: '1004', is_selected: false },
      { student_raise_hand_id: 'hand-2', user_id: '1005', is_selected: true, star: 4 },
    ],
  };
  return {
    liveClasses: [liveClass],
    registers: [register],
    rushes: [rush],
    rushTasks: [] as RushTask[],
    ratings: [] as Rating[],
    raiseHands: [raiseHand],
    picks: [] as Pick[],
  };
}
