import { Question } from './questions';
import { flag, list, listOrNone, number, or, type Read, record, text, time } from './read';
import { aResource, ofResource } from './records';

/** Records that single screens ask for: how people study, and what with. Durations are minutes. */

export const LearnedTime = record(
  {},
  {
    duration: number,
    /** of the last visit */
    lasted_created_time: time,
  },
);
export type LearnedTime = Read<typeof LearnedTime>;

export const StudentTime = record(
  { user_id: text },
  { nickname: text, student_number: text, class_name: text, duration: number },
);
export type StudentTime = Read<typeof StudentTime>;

/** A resource that the user has opened before. */
export const ViewedResource = record(
  { id: text },
  { name: text, type: number, mimetype: text, parent_id: text, view_time: time },
);
export type ViewedResource = Read<typeof ViewedResource>;

/** A knowledge point or tag of a resource. */
export const Knowledge = record(
  { title: text },
  {
    id: text,
    /** the graph it belongs to, and its place there */
    kg_name: text,
    kg_vertic_id: text,
    knowledge_id: text,
  },
);
export type Knowledge = Read<typeof Knowledge>;

/** It stands for itself: where it lies in the course doesn't matter. */
export const RecommendedResource = record(
  { ...aResource, parent_id: or(text, '') },
  { ...ofResource, knowledges: list(Knowledge) },
);
export type RecommendedResource = Read<typeof RecommendedResource>;

/** What a code on a resource lets the user do. */
export const ResourceAccess = record({ is_can_access: flag }, { is_in_group: flag, roles: list(number) });
export type ResourceAccess = Read<typeof ResourceAccess>;

/** A question set. */
export const Paper = record(
  { questions: listOrNone(Question) },
  {
    /** 2 draws its questions at random */
    is_sampling: number,
    total_score: number,
    assign_to_type: number,
    /** how it was published */
    publish_record: record(
      {},
      {
        repetition_num: number,
        answer_visible: number,
        answer_visible_time: time,
        show_standard_answer: number,
        /** 2 yes */
        is_limit_time: number,
        limit_time: number,
        mark_mode: record(
          {},
          {
            mark_mode: number,
            mark_count: number,
            mark_end_time: time,
            un_assess_down_weight: number,
            score_type: number,
          },
        ),
      },
    ),
  },
);
export type Paper = Read<typeof Paper>;

/** Answers that students let the others see, by question set. */
export const SharedAnswers = record(
  { node_id: text },
  {
    id: text,
    name: text,
    type: number,
    mimetype: text,
    parent_id: text,
    group_id: text,
    paper_id: text,
    shared_count: number,
    answer_records: list(record({ answer_record_id: text }, {})),
  },
);
export type SharedAnswers = Read<typeof SharedAnswers>;

/** A published task and how far those who got it are. */
export const TaskDetails = record(
  {
    /** one for each student or group; one without an id when everybody has it */
    detail_tasks: listOrNone(
      record(
        { assign_to_id: or(text, '') },
        {
          finish_count: number,
          total_count: number,
          /** 2 finished */
          finish: number,
          extra: record({}, { finish_info: list(record({ user_id: text }, { finish_time: time })) }),
          subgroup_members: list(text),
          total_watched_time: number,
        },
      ),
    ),
  },
  {
    /** 1 single students, 2 groups, 3 everybody */
    assign_to_type: number,
    finish_type: number,
    creator_id: text,
    node_type: number,
    type: number,
    mark_mode: number,
    start_time: time,
    end_time: time,
    finish_check_count: number,
    answer_submit_count: number,
    is_allow_after_submitted: flag,
    discussion_channel_type: number,
    is_class_task: flag,
    /** in seconds */
    watched_record: list(record({ user_id: text }, { watched_duration: number })),
  },
);
export type TaskDetails = Read<typeof TaskDetails>;

/** A task of a MOOC course, and how far all its students are together. */
export const MoocTaskDetails = record(
  {},
  {
    /** who has published it */
    nickname: text,
    node_type: number,
    start_time: time,
    end_time: time,
    mark_mode: number,
    total_count: number,
    finish_count: number,
    answer_submit_count: number,
    finish_check_count: number,
  },
);
export type MoocTaskDetails = Read<typeof MoocTaskDetails>;

/** Whether the user has finished a task. */
export const TaskFinish = record({}, { finished: flag, finish_time: time, assign_id: text });
export type TaskFinish = Read<typeof TaskFinish>;

/** A function that a course may switch on (2) or off (1). */
export const CourseApplication = record({ application_type: number }, { status: number });
export type CourseApplication = Read<typeof CourseApplication>;

/** An account found by name, and what it is in the course already. */
export const FoundAccount = record(
  {
    user_info: record({ authorId: text }, { nickname: text, realname: text, schoolName: text, loginName: text }),
  },
  {
    /** `status` 2: a member */
    member: record({}, { status: number, role: number }),
  },
);
export type FoundAccount = Read<typeof FoundAccount>;

export const Announcement = record({ id: text }, { content: text, created_at: time });
export type Announcement = Read<typeof Announcement>;

/** A resource that a sub-group lets the others see. */
export const SharedResource = record(aResource, { ...ofResource, subgroup_schemas_name: text, subgroup_name: text });
export type SharedResource = Read<typeof SharedResource>;
