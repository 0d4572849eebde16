import { moocCrowd } from './courses';
import { newResource, type ResourceNode } from './resources';

/**
 * Finished work on a task; for question sets with the answers. If a group hands in one work, it counts for all its
 * members.
 */
export type Done = {
  user_id: string;
  /** the group or class in which they had the task */
  group?: string;
  finish_time: string;
  /** what was chosen or written, by question */
  answers?: Record<string, string[]>;
  /** the device that handed in last, if it knows all of these answers */
  device?: string;
  /** number of attempts, if not 1; 0 if it was handed in automatically when time was up */
  times?: number;
  /** points by question, once a teacher has marked it */
  marks?: Record<string, number>;
  /** the number of the last marks that have arrived from each device */
  arrived?: Record<string, number>;
  /** the same as each teacher has given them, where several mark */
  marks_by?: Record<string, Record<string, number>>;
};

/** A student's draft: the answers that they have changed since they last handed in. */
export type Sheet = {
  user_id: string;
  /** when they first saw the questions; empty while they have to do them again */
  begun_at: string;
  /** empty once time was up */
  written_at: string;
  answers: Record<string, string[]>;
  /** what they have handed in last, and the group in which they were then */
  handedIn?: { group?: string; answers: Record<string, string[]> };
  /** the number of the last change that has arrived from each device */
  arrived: Record<string, number>;
  /** the device that changed an answer last, and the number of that change */
  writers: Record<string, { device: string; change: number }>;
  /** what another device has replaced without having shown it */
  replaced: Record<string, string[]>;
};

/** A resource that students have to work on. Times are instants, as the app sends them. */
export type Task = {
  id: string;
  group_id: string;
  /** the resource that was published */
  node_id: string;
  creator_id: string;
  created_at: string;
  /** 1 watching, 2 homework, 3 practice, 4 test, 5 questionnaire, 6 discussion */
  task_type: number;
  start_time: string;
  end_time: string;
  /** 1 single students, 2 groups or classes, 3 everybody */
  assign_to_type: number;
  assign_to_ids: string[];
  /** in groups: 1 each member hands in, 2 one for all */
  finish_type: number;
  is_allow_after_submitted: boolean;
  /** 1 a teacher marks, 2 several do, 3 students mark themselves, 4 each other */
  mark_mode: number;
  mark_end_time?: string;
  /** how many papers each student marks */
  mark_count: number;
  un_assess_down_weight: number;
  score_type: number;
  /** how its paper is answered and shown */
  push_paper: Record<string, unknown>;
  discussion_channel_type?: number;
  /** groups are teaching classes */
  is_class_task?: boolean;
  /** the live class in which it was published */
  course_id?: string;
  done: Done[];
  sheets: Sheet[];
  /** answers that everybody may read */
  shared_answers: string[];
  /** what students have to do again, as they had handed it in */
  sent_back: Done[];
};

/** The questions of a question set, known by its node's `quote_id`. */
export type Paper = {
  id: string;
  is_sampling: number;
  questions: Record<string, unknown>[];
  /** by question, the keys by which answers know its choices; their texts, until the question is changed */
  keys?: Record<string, string[]>;
};

const DAY_MS = 24 * 60 * 60 * 1000;
export const instant = (days = 0) => new Date(Date.now() + days * DAY_MS).toISOString();

type Needed = Pick<Task, 'id' | 'group_id' | 'node_id' | 'creator_id' | 'task_type' | 'start_time' | 'end_time'>;
/** A task with defaults for all other fields. */
export const newTask = (task: Partial<Task> & Needed): Task => ({
  created_at: instant(),
  assign_to_type: 3,
  assign_to_ids: [task.group_id],
  finish_type: 1,
  is_allow_after_submitted: false,
  mark_mode: 1,
  mark_count: 1,
  un_assess_down_weight: 0,
  score_type: 1,
  push_paper: {},
  done: [],
  sheets: [],
  shared_answers: [],
  sent_back: [],
  ...task,
});

/** What a resource tells of the task that is published on it, if any. */
export const onResource = (task?: Task) => ({
  published: task ? 1 : 0,
  task_id: task?.id,
  task_type: task?.task_type,
  assign_to_type: task?.assign_to_type,
  finish_type: task?.finish_type,
  start_time: task?.start_time,
  end_time: task?.end_time,
  is_allow_after_submitted: task?.is_allow_after_submitted,
  mark_mode: task?.mark_mode,
  mark_end_time: task?.mark_end_time,
});

/** A question set is usually answered twice at most, and its results come out once all is marked. */
const usualPaper = (results: string) => ({
  answer_visible: 4,
  answer_visible_time: results,
  delayed: 2,
  repetition: 2,
  repetition_num: 1,
  show_standard_answer: 2,
  is_limit_time: 1,
  limit_time: 120,
});

type Seed = Partial<Task> &
  Pick<Task, 'task_type'> & {
    name?: string;
    type?: number;
    from: number;
    to: number;
    by?: string[];
    /** how many of them have their marks */
    marked?: number;
  };
const everybody = ['1004', '1005'];
/** What the mathematics course has to do, by resource: in days from now, and by whom it has been done. */
const seeds = (): Record<string, Seed> => ({
  'math-homework': { task_type: 2, from: -2, to: 12, by: ['1005'] },
  'math-film': { task_type: 1, from: -5, to: 9 },
  'math-exam': { name: '期中测验', type: 7, task_type: 4, from: 3, to: 4 },
  'math-debate': { name: '无穷大是数吗？', type: 8, task_type: 6, from: -3, to: 4, by: ['1004'] },
  'math-project': {
    name: '小组项目',
    type: 7,
    task_type: 2,
    from: -4,
    to: 10,
    assign_to_type: 2,
    assign_to_ids: ['assigned-1', 'assigned-2'],
    finish_type: 2,
  },
  'math-peer': {
    name: '第二次作业',
    type: 7,
    task_type: 2,
    from: -10,
    to: -1,
    mark_mode: 4,
    mark_end_time: instant(5),
    by: everybody,
  },
  'math-self': {
    name: '随堂练习',
    type: 7,
    task_type: 3,
    from: -8,
    to: -2,
    mark_mode: 3,
    mark_end_time: instant(3),
    by: ['1004'],
  },
  'math-test': {
    name: '第一次测验',
    type: 7,
    task_type: 4,
    from: -9,
    to: -3,
    by: everybody,
    push_paper: { ...usualPaper(instant(-3)), answer_visible: 2 },
    shared_answers: ['math-test-1005'],
  },
  'math-survey': { name: '课前问卷', type: 7, task_type: 5, from: -20, to: -15, by: everybody },
});

/** The same for the MOOC course. */
const knownInMooc = (): Record<string, Seed> => ({
  'mooc-film': { task_type: 1, from: -20, to: 20, by: everybody },
  'mooc-homework': {
    task_type: 2,
    from: -7,
    to: 7,
    finish_type: 2,
    by: [
      ...everybody,
      ...moocCrowd()
        .slice(0, 10)
        .map(({ user_id }) => user_id),
    ],
    marked: 4,
  },
  'mooc-debate': { task_type: 6, from: -3, to: 4, finish_type: 2, by: everybody },
});

const questions = () => [
  {
    id: 'question-1',
    type: 1,
    title: '函数 y = x² 在 x = 1 处的导数是多少？',
    score: 50,
    answer_items: [{ value: '1' }, { value: '2', answer: true }],
  },
  { id: 'question-2', type: 6, title: '用自己的话说明什么是极限。', score: 50, answer_items: [] },
];
/** What students have handed in: the first of them had the first question wrong. */
const answers = (place: number) => ({
  'question-1': [place ? '2' : '1'],
  'question-2': ['函数值与它的差可以任意小。'],
});

/** Publishes what the course has to do. Tasks without a resource of their own get one, in a folder for them all. */
export function seedTaskRecords(resources: ResourceNode[]) {
  const common = { group_id: 'math', creator: '1001' };
  const folder = {
    ...common,
    id: 'math-tasks',
    parent_id: 'math-root',
    name: '测练与讨论',
    type: 1,
    sort_position: 99,
  };
  resources.push(newResource(folder));
  const publish = (group_id: string, [node_id, known]: [string, Seed], index: number) => {
    const { name, type, from, to, by = [], marked = 0, ...about } = known;
    if (name && type) {
      const place = { parent_id: folder.id, sort_position: index };
      resources.push(newResource({ ...common, ...place, id: node_id, name, type }));
    }
    const task = newTask({
      id: `task-${node_id}`,
      group_id,
      creator_id: common.creator,
      node_id,
      created_at: instant(Math.min(from, 0)),
      start_time: instant(from),
      end_time: instant(to),
      push_paper: usualPaper(instant(to)),
      done: by.map((user_id, place) => ({
        user_id,
        finish_time: instant(Math.min(to, 0) - 0.5),
        answers: answers(place),
        marks: place < marked ? { 'question-1': place ? 50 : 0, 'question-2': 50 } : undefined,
      })),
      ...about,
    });
    const resource = resources.find(({ id }) => id === node_id);
    if (resource) Object.assign(resource, onResource(task));
    return task;
  };
  const tasks = [
    ...Object.entries(seeds()).map((task, index) => publish('math', task, index)),
    ...Object.entries(knownInMooc()).map((task, index) => publish('mooc', task, index)),
  ];
  // One is still without questions.
  const papers = resources
    .filter(({ id, type }) => type === 7 && id !== 'mooc-draft')
    .map(({ quote_id: id }): Paper => ({ id, is_sampling: 1, questions: questions() }));
  return { tasks, papers };
}
