import { EVENT } from '../eventCodes';
import { sendEvent } from '../events';
import { paths } from '../prefixes';
import { type Done, instant, type Sheet, type Task } from '../records/tasks';
import { refuse } from '../refusal';
import { needTeacher } from '../rights';
import type { School } from '../school';
import { type Caller, on, service } from '../service';
import { json, number, record, text } from '../shapes';
import { coworkersOf, doneBy, isMine, isOver, noteDone, paperOf, taskOf } from './tasks';

/** Several teachers mark, and the mean of their marks counts. */
const SEVERAL = 2;

/** How a question is answered: one of its choices, several, or words. */
type Way = 'radio' | 'checkbox' | 'text';
const ways: Record<number, Way> = { 1: 'radio', 2: 'checkbox', 5: 'radio', 8: 'checkbox' };

/** The words of a text; the platform's editor stores texts as JSON. */
function wordsOf(stored: unknown) {
  const blocks = json.read(stored, true)?.blocks;
  return Array.isArray(blocks) ? blocks.map((block) => block?.text ?? '').join('\n') : String(stored ?? '');
}

const all = (list: unknown) => (Array.isArray(list) ? list : []);
/** The questions of a question set, as far as the school's pages show them. */
export const questionsOf = (school: School, paper_id: string) =>
  paperOf(school, paper_id).questions.map(({ id, type, title, score, answer_items, standard_answer }) => ({
    id: String(id),
    way: ways[Number(type)] ?? 'text',
    title: wordsOf(title),
    score: Number(score) || 0,
    choices: all(answer_items)
      .map(({ value }) => wordsOf(value))
      .filter(Boolean),
    standard: all(standard_answer).map(wordsOf),
  }));
export type Question = ReturnType<typeof questionsOf>[number];

/** The score of an answer. Before a teacher has marked it, it is only known for choices with a standard answer. */
export function pointsFor({ id, way, score, standard }: Question, { answers = {}, marks }: Done) {
  if (marks || way === 'text' || !standard.length) return marks?.[id];
  return answers[id]?.join('\n') === standard.join('\n') ? score : 0;
}

const attemptsUsed = (mine?: Done) => mine?.times ?? (mine ? 1 : 0);
/** How often a student may still hand in. */
export const attemptsLeft = ({ push_paper }: Task, mine?: Done) =>
  Number(push_paper.repetition_num ?? 0) + 1 - attemptsUsed(mine);

const sheetBy = ({ sheets }: Task, person: string) => sheets.find(({ user_id }) => user_id === person);
/** When the time for a sheet is up, where the task limits it. */
export function limitOf({ push_paper }: Task, sheet?: Sheet) {
  const minutes = Number(push_paper.limit_time);
  const isLimited = push_paper.is_limit_time === 2 && minutes > 0;
  return isLimited && sheet ? new Date(Date.parse(sheet.begun_at) + minutes * 60_000).toISOString() : undefined;
}

/** The error code when no more answers are accepted. */
export const ANSWERS_CLOSED = 3003101;
/**
 * Why the caller can't hand in now; undefined if they can. Work that was sent back can be done again even after the
 * end.
 */
export function handInProblem({ school, me }: Caller, task: Task) {
  const mine = doneBy(school, task, me.authorId);
  if (!isMine({ school, me })(task)) return '没有权限作答';
  if (task.start_time > instant()) return '答题尚未开始';
  const mayBeLate = task.is_allow_after_submitted || doneBy(school, task, me.authorId, task.sent_back);
  const isLate = isOver(task) && (attemptsUsed(mine) > 0 || !mayBeLate);
  const limit = limitOf(task, sheetBy(task, me.authorId));
  if (isLate || (limit && limit <= instant())) return mine?.times === 0 ? '答题已截止，已自动提交' : '答题已截止';
  if (mine?.marks) return '已被批改，不支持作答';
  return attemptsLeft(task, mine) > 0 ? undefined : '提交次数已用完';
}

/** The caller's answer sheet. Their time limit starts when it is first opened. */
export function openSheet({ me }: Caller, task: Task): Sheet {
  const known = sheetBy(task, me.authorId);
  if (known) return known;
  const sheet = { user_id: me.authorId, begun_at: instant(), written_at: instant(), answers: {} };
  task.sheets.push(sheet);
  return sheet;
}

const isBlank = (answers: Sheet['answers']) => !Object.values(answers).flat().some(Boolean);

function handIn(call: Caller, task: Task, work: Partial<Done>) {
  const mine = doneBy(call.school, task, call.me.authorId);
  if (mine) Object.assign(mine, { finish_time: instant(), ...work });
  else noteDone(call, task, work);
  openSheet(call, task).answers = {};
}

/** Hands in drafts when time is up, unless their writer has already handed in. */
export function handInDrafts(school: School) {
  for (const task of school.tasks) {
    for (const sheet of task.sheets.filter(({ answers }) => !isBlank(answers))) {
      const ends = [limitOf(task, sheet) ?? task.end_time, task.end_time].sort();
      const finish_time = ends.find((end) => sheet.written_at <= end && end <= instant());
      const me = finish_time && school.accounts.find(({ authorId }) => authorId === sheet.user_id);
      if (!me || !isMine({ school, me })(task)) continue;
      const mine = doneBy(school, task, me.authorId);
      // A draft may already have been handed in here: the teacher has given more time since, or somebody of the same
      // group wrote later.
      const last = mine && sheetBy(task, mine.user_id);
      const isNewest = !last || last.written_at <= sheet.written_at;
      const isFree = !mine || (mine.times === 0 && isNewest && !mine.marks);
      const { user_id, answers } = sheet;
      if (isFree) handIn({ school, me }, task, { user_id, answers, times: 0, finish_time });
    }
  }
}

/** Whether students can see their results: once handed in, at a set time, or once all is marked. */
export function isResultOut(task: Task) {
  const { answer_visible, answer_visible_time } = task.push_paper;
  const when = Number(answer_visible); // what is published in class says it as text
  if (when === 3) return String(answer_visible_time) <= instant();
  return when === 2 || (when === 4 && isOver(task) && task.done.every(({ marks }) => marks));
}

/** The public id of an answer that a teacher shows to the course. */
export const sharedId = ({ node_id }: Task, { user_id }: Done) => `${node_id}-${user_id}`;

/** What a form held, by question. */
const sheetOf = (sent: Record<string, unknown>): Record<string, string[]> =>
  Object.fromEntries(Object.entries(sent).map(([id, given]) => [id, all(given).map(String)]));

/** Marks by several teachers, question by question. */
function meanOf(marks: Record<string, number>[]) {
  const ids = Object.keys(marks[0] ?? {});
  const mean = (id: string) => marks.reduce((sum, one) => sum + (one[id] ?? 0), 0) / marks.length;
  return Object.fromEntries(ids.map((id) => [id, Math.round(mean(id) * 100) / 100]));
}

const onTask = { group_id: text, node_id: text, sheet: record };

/** Requests of the school's pages for question sets, which show the message of a refusal. */
export const answerService = service(paths.baseApi_inner, 'ov', {
  /** Saves a draft. */
  'POST survey/answer/keep': on(onTask, (call) => {
    const task = taskOf(call.school, call.fields);
    const barred = handInProblem(call, task);
    if (barred) refuse(ANSWERS_CLOSED, barred);
    Object.assign(openSheet(call, task), { answers: sheetOf(call.fields.sheet), written_at: instant() });
  }),
  /** A retry after a lost response has the same `key`, and counts once. */
  'POST survey/answer/handIn': on({ ...onTask, key: text }, (call) => {
    const { school, me, fields } = call;
    const { key } = fields;
    const task = taskOf(school, fields);
    const mine = doneBy(school, task, me.authorId);
    if (mine?.key === key) return;
    const barred = handInProblem(call, task);
    if (barred) refuse(ANSWERS_CLOSED, barred);
    const answers = sheetOf(fields.sheet);
    if (isBlank(answers)) refuse(300307, '还没有作答');
    handIn(call, task, { answers, key, times: attemptsUsed(mine) + 1 });
  }),
  /** `finish_time` identifies the answers that the teacher has read. They can also be sent back to be done again. */
  'POST survey/answer/mark': on({ ...onTask, user_id: text, finish_time: text }, (call) => {
    const { school, fields } = call;
    needTeacher(call, fields.group_id);
    const task = taskOf(school, fields);
    const done =
      task.done.find(({ user_id, finish_time }) => user_id === fields.user_id && finish_time === fields.finish_time) ??
      refuse(3003139, '学生重新提交了答卷，请刷新后批改');
    const sheet = sheetOf(fields.sheet);
    const shared = sharedId(task, done);
    const others = task.shared_answers.filter((id) => id !== shared);
    const { quote_id = '', name } = school.resources.find(({ id }) => id === task.node_id) ?? {};
    if (sheet.sentBack) {
      task.done = task.done.filter((other) => other !== done);
      task.sent_back.push(done);
      const mates = coworkersOf(school, task, done.user_id);
      task.sheets = task.sheets.filter((one) => !mates.includes(one.user_id));
      task.shared_answers = others;
      const about = { node_id: task.node_id, node_name: name };
      for (const user_id of mates) sendEvent(call, task.group_id, EVENT.answersReturned, { ...about, user_id });
      return;
    }
    const marks = Object.fromEntries(
      questionsOf(school, quote_id).map(({ id, score }) => {
        const points = number.read(sheet[id]?.[0], true) ?? -1;
        return points < 0 || points > score ? refuse(400, '得分应在0和满分之间') : [id, points];
      }),
    );
    done.marks_by = task.mark_mode === SEVERAL ? { ...done.marks_by, [call.me.authorId]: marks } : undefined;
    done.marks = done.marks_by ? meanOf(Object.values(done.marks_by)) : marks;
    task.shared_answers = others.concat(sheet.shared ? shared : []);
  }),
});
