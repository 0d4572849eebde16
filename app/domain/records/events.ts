import { anything, flag, list, number, type Read, record, text, time } from '../read';
import { RushTaker } from './classroom';

/** The codes of events and messages. */
export const EventCode = {
  dialogue: 10001,
  courseDeleted: 10002,
  removedFromCourse: 10003,
  invitation: 10004,
  application: 10005,
  applicationAnswered: 10006,
  answersReturned: 10007,
  friendRequest: 10008,
  cloneRequest: 10009,
  cloneAnswered: 10010,
  appraisalPublished: 10012,
  mergeRequest: 10013,
  mergeAnswered: 10014,
  reviewAnswered: 10015,
  classBegun: 20002,
  memberJoined: 20004,
  memberLeft: 20005,
  memberRemoved: 20006,
  roleChanged: 20007,
  taskPublished: 20008,
  taskRevoked: 20009,
  taskChanged: 20010,
  memberMuted: 20011,
  postPinned: 20012,
  postCommended: 20013,
  postDeleted: 20014,
  courseTimesChanged: 20016,
  visibilityChanged: 20018,
  classEnded: 20019,
  publicationCancelled: 20020,
  announcement: 20021,
  questionSetChanged: 20022,
  postLiked: 20023,
  replyLiked: 20024,
  replyAnswered: 20025,
  postAnswered: 20026,
  peerMarkingFailed: 20027,
  subgroupJoined: 30001,
  subgroupLeft: 30003,
  subgroupDeleted: 30004,
  schemaDeleted: 30005,
  subgroupResourceAdded: 30007,
  subgroupTaskFinished: 30008,
  coursewarePlayed: 40001,
  personPicked: 40003,
  pickClosed: 40004,
  rushBegun: 40005,
  rushClosed: 40006,
  rushTaken: 40007,
  checkInOpened: 40008,
  checkInClosed: 40009,
  folderSwitched: 40010,
  questionShown: 40011,
  syncSwitched: 40012,
  personRated: 40013,
  handsOpened: 40014,
  handsClosed: 40015,
  handsSettingChanged: 40016,
  handChanged: 40017,
  handPicked: 40018,
  rushTaskBegun: 40019,
  rushTaskClosed: 40020,
  ratingChanged: 40021,
  rushStopped: 40022,
  rushTaskStopped: 40023,
  rushTaskRestarted: 40024,
  schoolAnswered: 50001,
  feedbackAnswered: 50002,
} as const;

/** Events of a course, grouped by what they change: its members, its tasks, its check-ins and its sub-groups. */
export const PEOPLE_EVENTS = [
  EventCode.memberJoined,
  EventCode.memberLeft,
  EventCode.memberRemoved,
  EventCode.roleChanged,
];
export const TASK_EVENTS = [
  EventCode.taskPublished,
  EventCode.taskRevoked,
  EventCode.taskChanged,
  EventCode.publicationCancelled,
  EventCode.answersReturned,
];
/** A check-in appears in the records after these. */
export const CHECK_IN_EVENTS = [EventCode.checkInClosed, EventCode.classEnded];
export const SUBGROUP_EVENTS = [
  EventCode.subgroupJoined,
  EventCode.subgroupLeft,
  EventCode.subgroupDeleted,
  EventCode.schemaDeleted,
];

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

/** An event of a course, as the message service and the course's feed send it. */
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
