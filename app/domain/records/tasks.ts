import { number, or, type Read, record, text, time } from '../read';

export const Task = record(
  {
    /** the task's own id; the course's list puts its resource's id here */
    id: text,
    group_id: or(text, ''),
    name: or(text, ''),
    /** type of the resource */
    type: or(number, 0),
  },
  {
    task_id: text,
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

/** What waits for the user: tasks to mark and tasks to finish. */
export interface UnDealTasks {
  unCheck: Task[];
  unFinish: Task[];
}
