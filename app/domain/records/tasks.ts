import { flag, list, listOrEmpty, number, type Read, record, text, time, withDefault } from '../read';

export const Task = record(
  {
    id: text,
    group_id: withDefault(text, ''),
    name: withDefault(text, ''),
    /** type of the resource */
    type: withDefault(number, 0),
  },
  {
    /** the resource that was published */
    node_id: text,
    group_name: text,
    mimetype: text,
    quote_id: text,
    paper_id: text,
    published: number,
    /** 1 watching, 2 homework, 3 practice, 4 test, 5 questionnaire, 6 discussion */
    task_type: number,
    /** 1 single students, 2 groups, 3 everybody */
    assign_to_type: number,
    /** in groups: 1 each member hands in, 2 one for all */
    finish_type: number,
    start_time: time,
    end_time: time,
    created_at: time,
    /** 1 a teacher marks, 2 several do, 3 students mark themselves, 4 each other */
    mark_mode: number,
    mark_end_time: time,
    /** 2 once the user has finished it */
    finish: number,
    operator_id: text,
    /** in reminders: 4 waits for the user's marks, 1 for the user's work */
    task_role: number,
    /** 3 when new marks could not be assigned */
    distribute_status: number,
  },
);
export type Task = Read<typeof Task> & {
  /** added when the list loads */
  _formatKey?: 'student' | 'teacher';
  _isSurveyTask?: boolean;
  _assignTypeText?: string;
  _taskTypeText?: string;
};

/** The user's open tasks: to mark and to finish. */
export interface UnDealTasks {
  unCheck: Task[];
  unFinish: Task[];
}

/** A published task, with the progress of its recipients. */
export const TaskDetails = record(
  {
    /** one for each student or group, or a single one without an id if everybody has the task */
    detail_tasks: listOrEmpty(
      record(
        { assign_to_id: withDefault(text, '') },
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

/** A task of a MOOC course, with the total progress of its students. */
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
