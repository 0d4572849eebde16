import { randomUUID } from 'node:crypto';
import { courseOf, nameIn } from '../course';
import { EVENT } from '../eventCodes';
import { paths } from '../prefixes';
import { type Done, instant, newTask, onResource, type Paper, type Task } from '../records/tasks';
import { refuse } from '../refusal';
import { needReader, needTeacher, ROLE, roleIn, studentsOf, teaches } from '../rights';
import type { School } from '../school';
import { type Caller, on, service } from '../service';
import { flag, joined, list, number, oneOf, optional, record, text } from '../shapes';
import { DELETED } from '../trees';
import { openClassOf } from './classroom';
import { sendTaskEvent } from './resources';
import { groupIn, peopleFor, peopleIn, sendSubgroupEvent } from './subgroups';

const PEER = 4;
const DONE = 2;
const OPEN = 1;

const nodeOf = ({ resources }: School, node_id: string) =>
  resources.find(({ id, del }) => id === node_id && del !== DELETED);
/** A request names a task by its own id, by its resource, or by both. */
type Wanted = { group_id: string; task_id?: string; node_id?: string };
export const taskOf = ({ tasks }: School, { group_id, task_id, node_id }: Wanted) =>
  tasks.find(
    (task) => task.group_id === group_id && (!task_id || task.id === task_id) && (!node_id || task.node_id === node_id),
  ) ?? refuse(60010, 'task is not exist');

/** The task that is published on a resource. */
export const taskOn = ({ tasks }: School, { id }: { id: string }) => tasks.find(({ node_id }) => node_id === id);

/** The questions of a question set; a new one has none. */
export const paperOf = ({ papers }: School, quote_id: string): Paper =>
  papers.find(({ id }) => id === quote_id) ?? { id: quote_id, is_sampling: 1, questions: [] };

type Question = Paper['questions'][number];
/** The choices of a question, with the keys by which answers know them. */
export function choicesOf({ keys }: Pick<Paper, 'keys'>, { id, answer_items }: Question) {
  const items: { value?: unknown; answer?: unknown }[] = Array.isArray(answer_items) ? answer_items : [];
  return items.map(({ value, answer }, place) => {
    const text = String(value ?? '');
    return { key: keys?.[String(id)]?.[place] ?? text, place, text, isRight: answer === true };
  });
}
type Choice = ReturnType<typeof choicesOf>[number];
type Comparison = (before: Choice, now: Choice) => boolean;
const isSamePlace: Comparison = (before, now) => before.place === now.place;
const isSameText: Comparison = (before, now) => before.text === now.text && before.isRight === now.isRight;
/** The keys for the choices of a changed question: one that was moved, or whose text was corrected, keeps its own. */
function keysAfter(paper: Paper, question: Question) {
  const known = choicesOf(paper, paper.questions.find(({ id }) => id === question.id) ?? {});
  const choices = choicesOf({}, question);
  const left = new Set(known);
  const keys: (string | undefined)[] = [];
  const keepKeys = (isSame: Comparison) => {
    for (const now of choices) {
      const before = keys[now.place] === undefined && [...left].find((one) => isSame(one, now));
      if (!before) continue;
      keys[now.place] = before.key;
      left.delete(before);
    }
  };
  keepKeys((before, now) => isSamePlace(before, now) && isSameText(before, now));
  keepKeys(isSameText);
  // If some were deleted, another one may now stand at the place of a choice.
  if (choices.length >= known.length) keepKeys(isSamePlace);
  // A new one gets its text as its key: whoever ticked a choice that was deleted by mistake has it back.
  const taken = known.map(({ key }) => key);
  return choices.map(({ place, text }) => {
    const key = keys[place] || (text && taken.includes(text) ? randomUUID() : text);
    taken.push(key);
    return key;
  });
}

export const isOver = ({ end_time }: Pick<Task, 'end_time'>) => end_time <= instant();

/** A group hands in one work for all its members. */
const isShared = ({ assign_to_type, finish_type }: Task) => assign_to_type === 2 && finish_type === 2;
/** The group or class, of those that have a task, in which somebody is. */
export const groupFor = (school: School, { assign_to_ids }: Task, person: string) =>
  assign_to_ids.find((id) => peopleIn(school, id).includes(person));
/** Those to whom a finished work belongs. */
export const ownersOf = (school: School, task: Task, { user_id, group = '' }: Done) =>
  isShared(task) ? peopleIn(school, group) : [user_id];
/** A student's finished work on a task, or that of their group. */
export function doneBy(school: School, task: Task, person: string, done = task.done) {
  const group = isShared(task) && groupFor(school, task, person);
  return done.findLast((one) => (group && one.group ? one.group === group : one.user_id === person));
}
/** What people have finished; a group's work counts once. */
const workOf = (school: School, task: Task, people: string[]) => [
  ...new Set(people.flatMap((id) => doneBy(school, task, id) ?? [])),
];
/** The work of all who are still in the course, even if they no longer have the task. */
export function currentWork(school: School, task: Task) {
  const students = studentsOf(school, task.group_id).map(({ user_id }) => user_id);
  return task.done.filter((done) =>
    [done.user_id, ...ownersOf(school, task, done)].some((person) => students.includes(person)),
  );
}

const isMooc = ({ courses }: School, group_id: string) =>
  courses.some(({ id, course_property }) => id === group_id && course_property === '2');

/** A task as one person sees it. */
function taskFor(caller: Caller, task: Task) {
  const { school } = caller;
  const { name, type, mimetype, quote_id } = nodeOf(school, task.node_id) ?? {};
  const about = { name, type, mimetype, quote_id, group_name: courseOf(school, task.group_id).name };
  const finish = doneBy(school, task, caller.me.authorId) ? DONE : OPEN;
  return {
    ...task,
    done: undefined,
    sheets: undefined,
    push_paper: undefined,
    shared_answers: undefined,
    sent_back: undefined,
    ...about,
    finish,
  };
}

export const tasksIn = ({ tasks }: School, group_id: string) => tasks.filter((task) => task.group_id === group_id);
export const isMine =
  ({ school, me }: Caller) =>
  (task: Task) =>
    peopleFor(school, task).includes(me.authorId);

/** How long people have watched the film of a task, in seconds. */
const watchedOf = (school: School, { node_id }: Task) =>
  school.watched.filter(({ media_id }) => media_id === nodeOf(school, node_id)?.quote_id);

/** How far everybody is with a task: one entry for each person or group that has it, or one for all. */
function progress(school: School, task: Task, subgroup_id?: string) {
  const chosen = task.assign_to_type === 1 ? peopleFor(school, task) : task.assign_to_ids;
  const targets = task.assign_to_type === 3 ? [task.group_id] : chosen;
  const watched = watchedOf(school, task);
  return targets
    .filter((id) => !subgroup_id || id === subgroup_id)
    .map((assign_to_id) => {
      const people = peopleFor(school, task, assign_to_id);
      const work = workOf(school, task, people);
      const finish_info = work.map(({ user_id, finish_time }) => ({ user_id, finish_time }));
      const total_count = isShared(task) ? 1 : people.length;
      const finish_count = Math.min(finish_info.length, total_count);
      const finish = total_count > 0 && finish_count === total_count ? DONE : OPEN;
      return {
        assign_to_id,
        total_count,
        finish_count,
        finish,
        extra: { finish_info },
        subgroup_members: people,
        total_watched_time: watched
          .filter(({ user_id }) => people.includes(user_id))
          .reduce((sum, { watched_duration }) => sum + watched_duration, 0),
      };
    });
}

export const taskReportService = service(paths.statApi, 'ov', {
  'GET group/task/queryTaskNotices': on({ group_id: text, role: number }, (call) => {
    const { school, fields } = call;
    needReader(call, fields.group_id);
    const isStudent = roleIn(call, fields.group_id) === ROLE.student;
    const tasks = tasksIn(school, fields.group_id).filter((task) => !isStudent || isMine(call)(task));
    const shown = tasks.map((task) => taskFor(call, task));
    return { student_tasks: isStudent ? shown : [], teacher_tasks: isStudent ? [] : shown };
  }),
  'GET group/task/querySubgroupTaskNotices': on({ group_id: text, subgroup_id: text, role: number }, (call) => {
    const { group_id, subgroup_id } = call.fields;
    needReader(call, group_id);
    return tasksIn(call.school, group_id)
      .filter(({ assign_to_ids }) => assign_to_ids.includes(subgroup_id))
      .map((task) => taskFor(call, task));
  }),
  /** Those of MOOC courses are not counted. */
  'GET group/task/un_check': on({}, (call) =>
    call.school.tasks
      .filter((task) => currentWork(call.school, task).some(({ marks }) => !marks))
      .filter(({ group_id }) => teaches(call, group_id))
      .filter(({ task_type, group_id }) => task_type > 1 && task_type < 6 && !isMooc(call.school, group_id))
      .map((task) => taskFor(call, task)),
  ),
  /** Work that was sent back can be done again even after the end. */
  'GET group/task/un_finish': on({}, (call) =>
    call.school.tasks
      .filter((task) => !isOver(task) || doneBy(call.school, task, call.me.authorId, task.sent_back))
      .filter(isMine(call))
      .map((task) => taskFor(call, task))
      .filter(({ finish }) => finish === OPEN),
  ),
  'GET group/task/queryTaskDetails': on(
    { group_id: text, task_id: text, subgroup_id: optional(text), role: optional(number) },
    (call) => {
      const { school, fields } = call;
      needReader(call, fields.group_id);
      const task = taskOf(school, fields);
      const shown = taskFor(call, task);
      const done = workOf(school, task, peopleFor(school, task, fields.subgroup_id));
      return {
        ...shown,
        node_type: shown.type,
        detail_tasks: progress(school, task, fields.subgroup_id),
        answer_submit_count: done.length,
        finish_check_count: done.filter(({ marks }) => marks).length,
        watched_record: watchedOf(school, task).map(({ user_id, watched_duration }) => ({ user_id, watched_duration })),
      };
    },
  ),
  /** The same in few numbers, for all students of a MOOC course together. */
  'GET group/task/mooc/queryTaskDetails': on({ group_id: text, task_id: text }, (call) => {
    const { school, fields } = call;
    needTeacher(call, fields.group_id);
    const task = taskOf(school, fields);
    const { group_id, node_id, creator_id, start_time, end_time, mark_mode } = task;
    const done = currentWork(school, task);
    return {
      nickname: nameIn(school, group_id, creator_id),
      node_type: nodeOf(school, node_id)?.type,
      start_time,
      end_time,
      mark_mode,
      total_count: studentsOf(school, group_id).length,
      finish_count: done.length,
      answer_submit_count: done.length,
      finish_check_count: done.filter(({ marks }) => marks).length,
    };
  }),
});

/** Publishes a task on its resource, and sends the event. */
function announce(call: Caller, code: number, task: Task, before?: string[]) {
  const node = nodeOf(call.school, task.node_id);
  if (node) Object.assign(node, onResource(task));
  sendTaskEvent(call, code, task, before);
  return taskFor(call, task);
}
/** Changes a task that is on a resource already. */
function change(call: Caller, wanted: Wanted, settings: Partial<Task>) {
  const task = taskOf(call.school, wanted);
  needTeacher(call, task.group_id);
  // What was marked in one way doesn't count in another.
  if (settings.mark_mode && settings.mark_mode !== task.mark_mode)
    for (const done of task.done) Object.assign(done, { marks: undefined, marks_by: undefined });
  const before = peopleFor(call.school, task);
  const inTime = isOver(task) ? [] : task.sheets;
  Object.assign(task, settings);
  // The new end may have passed already: what has been written until now was still in time.
  for (const sheet of inTime) if (sheet.written_at > task.end_time) sheet.written_at = task.end_time;
  return announce(call, EVENT.taskChanged, task, before);
}

/** Settings that the tasks of MOOC courses don't have. Elsewhere a request without one of them is wrong. */
function needUnlessMooc({ school }: Caller, group_id: string, settings: Record<string, unknown>) {
  if (isMooc(school, group_id)) return;
  const missing = Object.keys(settings).filter((name) => settings[name] === undefined);
  if (missing.length) refuse(400, `missing or wrong: ${missing.join(', ')}`);
}
const BY_TEACHERS = [1, 2, undefined];
/** All members of a MOOC course have its tasks, and only teachers mark them. */
function needAllowedInMooc(
  { school }: Caller,
  { group_id, assign_to_type, mark_mode }: Partial<Task> & { group_id: string },
) {
  if (!isMooc(school, group_id)) return;
  if (assign_to_type !== undefined && assign_to_type !== 3) refuse(3003234, 'only for everybody');
  if (!BY_TEACHERS.includes(mark_mode)) refuse(3003235, 'only teachers mark');
}

type Publication = Partial<Task> & Pick<Task, 'group_id' | 'task_type' | 'start_time' | 'end_time'>;
/** Publishes a resource as a task, or changes the task that is on it. Returns null if the resource is gone. */
function publish(call: Caller, node_id: string, settings: Publication) {
  const { school, me } = call;
  const { group_id, course_id, end_time } = settings;
  needTeacher(call, group_id);
  needAllowedInMooc(call, settings);
  if (course_id && openClassOf(school, group_id)?.id !== course_id) refuse(300403, 'course is closed');
  if (nodeOf(school, node_id)?.group_id !== group_id) return null;
  if (school.tasks.some((task) => task.node_id === node_id)) return change(call, { group_id, node_id }, settings);
  if (end_time <= instant()) refuse(60012, 'end time is over');
  const task = newTask({ ...settings, id: randomUUID(), node_id, creator_id: me.authorId });
  school.tasks.push(task);
  return announce(call, EVENT.taskPublished, task);
}

/** Notes that the caller has done a task, and tells their group or class once all of it have. */
export function noteDone(call: Caller, task: Task, work: Partial<Done> = {}) {
  const { school, me } = call;
  const group = groupFor(school, task, me.authorId);
  task.done.push({ user_id: me.authorId, group, finish_time: instant(), ...work });
  if (!group || !progress(school, task, group).every(({ finish }) => finish === DONE)) return;
  const subgroup = groupIn(school, task.group_id, group).group;
  sendSubgroupEvent(call, EVENT.subgroupTaskFinished, subgroup, { node_id: task.node_id });
}

/**
 * The same for tasks that are finished with a button or by watching: only once, and only in time unless late work is
 * allowed.
 */
export function finishTask(call: Caller, task: Task) {
  if (!isMine(call)(task)) refuse(3003122, 'not assigned');
  if (doneBy(call.school, task, call.me.authorId)) return;
  if (task.start_time > instant()) refuse(403, '任务还未开始');
  if (isOver(task) && !task.is_allow_after_submitted) refuse(50055, 'task is over');
  noteDone(call, task);
}

const times = { start_time: text, end_time: text };
const target = { assign_to_type: oneOf(1, 2, 3), finish_type: oneOf(1, 2) };
const marking = {
  mark_mode: oneOf(1, 2, 3, PEER),
  mark_count: number,
  mark_end_time: text,
  un_assess_down_weight: optional(number),
  score_type: optional(number),
};
const publication = {
  group_id: text,
  ...times,
  ...target,
  assign_to_ids: joined,
  course_type: number,
  notice: number,
  is_course_task: oneOf('0', '1'),
  course_id: optional(text),
};
/** In the changes of question sets the resource stands apart from what changes. */
const onPaper = { group_id: text, node_task_type: record };
const named = (group_id: string, node: Record<string, unknown>) => ({ group_id, node_id: String(node.node_id) });

/** What teachers do with tasks, and what students have done. */
export const taskService = service(paths.baseApi_inner, 'ov', {
  'POST task/publish/watch': on(
    { ...publication, task_type: oneOf(1), activity_node_ids: list(text), is_allow_after_submitted: optional(flag) },
    ({ fields: { activity_node_ids, ...settings }, ...call }) => {
      const { group_id, is_allow_after_submitted } = settings;
      needUnlessMooc(call, group_id, { is_allow_after_submitted });
      return publish(call, activity_node_ids[0] ?? '', settings);
    },
  ),
  'POST task/publish/discussion': on(
    {
      ...publication,
      task_type: oneOf(6),
      activity_node_id: text,
      discussion_channel_type: optional(number),
      is_class_task: optional(flag),
    },
    ({ fields: { activity_node_id, ...settings }, ...call }) => {
      const { group_id, discussion_channel_type } = settings;
      needUnlessMooc(call, group_id, { discussion_channel_type });
      return publish(call, activity_node_id, settings);
    },
  ),
  'POST task/publish/survey': on(
    {
      ...publication,
      // Quick publishing sends no settings for marking: then one teacher marks.
      mark_mode: optional(marking.mark_mode),
      mark_count: optional(marking.mark_count),
      mark_end_time: optional(marking.mark_end_time),
      un_assess_down_weight: marking.un_assess_down_weight,
      score_type: marking.score_type,
      task_type: oneOf(2, 3, 4, 5),
      activity_node_id: text,
      push_paper: record,
      is_allow_after_submitted: optional(flag),
    },
    ({ fields: { activity_node_id, ...settings }, ...call }) => {
      const { group_id, is_allow_after_submitted } = settings;
      needUnlessMooc(call, group_id, { is_allow_after_submitted });
      const node = nodeOf(call.school, activity_node_id);
      if (node && !paperOf(call.school, node.quote_id).questions.length) refuse(3003233, 'no questions');
      return publish(call, activity_node_id, settings);
    },
  ),

  'POST task/start_end_time': on({ group_id: text, task_id: text, ...times }, (call) => {
    const { start_time, end_time } = call.fields;
    return change(call, call.fields, { start_time, end_time });
  }),
  'POST resource/updatePublishRecord': on(
    { group_id: text, task_id: text, ...times, is_allow_after_submitted: optional(flag) },
    ({ fields: { group_id, task_id, ...settings }, ...call }) => change(call, { group_id, task_id }, settings),
  ),
  'POST resource/task/paper/updatePublishRecordBasic': on(
    { ...onPaper, ...times, push_paper: optional(record), is_allow_after_submitted: optional(flag) },
    ({ fields: { group_id, node_task_type, ...settings }, ...call }) => {
      const wanted = named(group_id, node_task_type);
      const push_paper = { ...taskOf(call.school, wanted).push_paper, ...settings.push_paper };
      return change(call, wanted, { ...settings, push_paper, task_type: Number(node_task_type.task_type) });
    },
  ),
  'POST resource/task/paper/updatePublishRecordAssign': on(
    { ...onPaper, ...target, assign_to_ids: list(text) },
    ({ fields: { group_id, node_task_type, ...settings }, ...call }) =>
      change(call, named(group_id, node_task_type), settings),
  ),
  'POST resource/task/paper/updateMark': on(
    {
      ...onPaper,
      ...marking,
      mark_count: optional(marking.mark_count),
      mark_end_time: optional(marking.mark_end_time),
    },
    ({ fields: { group_id, node_task_type, ...settings }, ...call }) => {
      const { mark_count = 1, mark_end_time } = settings;
      needUnlessMooc(call, group_id, { mark_count: settings.mark_count, mark_end_time });
      needAllowedInMooc(call, { group_id, ...settings });
      const changed = change(call, named(group_id, node_task_type), settings);
      const papers = taskOf(call.school, { group_id, task_id: changed.id }).done.length;
      // After the end of a task its papers are distributed again for marking; this fails if a student would get more
      // papers than others have handed in.
      const dealt = !isOver(changed) || settings.mark_mode !== PEER || mark_count < papers;
      return { ...changed, distribute_status: dealt ? 2 : 3 };
    },
  ),
  /** `is_changed` also publishes the results. */
  'POST resource/task/end': on({ group_id: text, node_id: text, task_id: text, is_changed: optional(flag) }, (call) => {
    const end_time = instant();
    const { push_paper } = taskOf(call.school, call.fields);
    const results = call.fields.is_changed && { push_paper: { ...push_paper, answer_visible_time: end_time } };
    return change(call, call.fields, { end_time, ...results });
  }),
  'POST resource/revokePublishRecord': on({ group_id: text, activity_node_ids: joined }, (call) => {
    const { school, fields } = call;
    for (const node_id of fields.activity_node_ids) {
      const task = taskOf(school, { group_id: fields.group_id, node_id });
      needTeacher(call, task.group_id);
      school.tasks.splice(school.tasks.indexOf(task), 1);
      sendTaskEvent(call, EVENT.taskRevoked, task);
      const node = nodeOf(school, node_id);
      if (node) Object.assign(node, onResource());
    }
  }),

  'POST resource/finishActivity': on({ group_id: text, node_id: text, task_id: text }, (call) =>
    finishTask(call, taskOf(call.school, call.fields)),
  ),
  'GET resource/task/studenFinishInfo': on({ group_id: text, node_id: text }, ({ school, me, fields }) => {
    const task = taskOf(school, fields);
    const mine = doneBy(school, task, me.authorId);
    return { finished: Boolean(mine), finish_time: mine?.finish_time, assign_id: task.id };
  }),

  'GET survey/queryPaper': on({ paper_id: text }, (call) => {
    const { school, fields } = call;
    const node =
      school.resources.find(({ quote_id }) => quote_id === fields.paper_id) ?? refuse(50015, 'no such paper');
    needTeacher(call, node.group_id);
    const { questions, is_sampling } = paperOf(school, node.quote_id);
    const task = taskOn(school, node);
    const { mark_mode, mark_count, mark_end_time, un_assess_down_weight, score_type } = task ?? {};
    const how = { mark_mode, mark_count, mark_end_time, un_assess_down_weight, score_type };
    const total_score = questions.reduce((sum, { score }) => sum + Number(score), 0);
    const publish_record = task && { ...task.push_paper, mark_mode: how };
    return { id: fields.paper_id, questions, is_sampling, total_score, publish_record };
  }),
  'POST survey/updatePaper': on({ group_id: text, paper_id: text, questions: list(record) }, (call) => {
    const { school, fields } = call;
    const { group_id, paper_id, questions } = fields;
    needTeacher(call, group_id);
    const isThere = school.resources.some(
      (node) => node.quote_id === paper_id && node.group_id === group_id && node.del !== DELETED,
    );
    if (!isThere) refuse(50015, 'no such paper');
    const paper = paperOf(school, paper_id);
    const keys = Object.fromEntries(questions.map((question) => [question.id, keysAfter(paper, question)]));
    school.papers = [...school.papers.filter(({ id }) => id !== paper_id), { ...paper, questions, keys }];
  }),
  'GET survey/question/score/check': on({ group_id: text, paper_id: text }, ({ school, fields }) => {
    const { questions } = paperOf(school, fields.paper_id);
    const scores = new Map<unknown, Set<unknown>>();
    for (const { type, score } of questions) scores.set(type, (scores.get(type) ?? new Set()).add(score));
    return { results: [...scores].filter(([, different]) => different.size > 1).map(([type]) => ({ type })) };
  }),
  'GET survey/course/querySharedAnswerRecords': on({ group_id: text }, (call) => {
    needReader(call, call.fields.group_id);
    return tasksIn(call.school, call.fields.group_id).flatMap(({ node_id, group_id, shared_answers }) => {
      const { name, type, parent_id, quote_id: paper_id } = nodeOf(call.school, node_id) ?? {};
      const answer_records = shared_answers.map((answer_record_id) => ({ answer_record_id }));
      const shared = { node_id, group_id, name, type, parent_id, paper_id };
      return answer_records.length ? [{ ...shared, answer_records, shared_count: answer_records.length }] : [];
    });
  }),
});
