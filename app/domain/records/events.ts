import { anything, flag, list, number, type Read, record, text, time } from '../read';
import { RushTaker } from './classroom';

/** The event's own data. Each kind brings a few of these fields. */
export const EventContent = record(
  {},
  {
    /** the member concerned */
    id: text,
    user_id: text,
    nickname: text,
    name: text,
    class_name: text,
    /** 1 accepted */
    verify: number,
    new_role: number,
    /** 1 muted, -1 not */
    ban: number,
    start_time: time,
    end_time: time,

    /** the live class */
    course_id: text,
    node_id: text,
    resource_id: text,
    paper_id: text,
    task_type: number,
    courseware_type: number,
    courseware_name: text,
    sequence: anything,
    type: anything,
    is_sync_resource: flag,

    /** whom the teacher picked; 1 student, 2 group */
    selectPerson: record({}, { id: text, nickname: text, subgroup_schemas_name: text }),
    choice_type: number,
    /** 1 appointed, 2 at random, 3 by the drum, 4 by number */
    pick_type: number,
    /** 3 rush answer, 4 raised hand, 7 rush task */
    evaluate_type: number,
    star: number,
    random: text,
    be_evaluator_user_id: text,
    be_evaluator_nickname: text,
    be_evaluator_class_name: text,
    be_evaluator_student_number: text,
    /** a group that was rated, and who is in it */
    subgroup_schemas_name: text,
    assign_to_name: text,
    user_ids: list(text),
    rush_id: text,
    /** seconds */
    duration: number,
    /** places */
    count: number,
    theme_content: text,
    rush_answers: list(RushTaker),
    rush_activity_id: text,
    /** seconds */
    activity_time: number,
    theme_selected_number: number,
    user_theme_number: number,
    raise_hand_id: text,
    student_raise_hand_id: text,
    student_number: text,
    /** 2 up, 1 down */
    hand_status: number,
    /** 2: students may raise their hands */
    is_open: number,

    /** these are about posts: 2 is yes */
    is_top: number,
    is_best: number,
    /** 1 liked, -1 withdrawn */
    like: number,
    point_title: text,
    point_creator_user_id: text,
    point_creator_nickname: text,
    schemas_name: text,
  },
);
export type EventContent = Read<typeof EventContent>;

/** Something that happened in a course, as the message service and the course's feed tell it. */
export const CourseEvent = record(
  {
    msgCode: number,
    msgBody: record(
      {},
      {
        operator: record({}, { id: text, nickname: text }),
        group: record({}, { id: text, name: text }),
        subgroup: record({}, { id: text, group_id: text, schemas_id: text, name: text }),
        content: EventContent,
      },
    ),
  },
  {},
);
export type CourseEvent = Read<typeof CourseEvent>;
