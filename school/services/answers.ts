import { EVENT } from '../eventCodes';
import { sendEvent } from '../events';
import { paths } from '../prefixes';
import { type Done, instant, type Sheet, type Task } from '../records/tasks';
import { refuse } from '../refusal';
import { needTeacher } from '../rights';
import type { School } from '../school';
import { type Call, type Caller, on, service } from '../service';
import { type Fields, json, list, number, optional, record, text } from '../shapes';
import { choicesOf, currentWork, doneBy, groupFor, isMine, isOver, noteDone, ownersOf, paperOf, taskOf } from './tasks';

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

/** The questions of a question set, as far as the school's pages show them. */
export function questionsOf(school: School, paper_id: string) {
  const paper = paperOf(school, paper_id);
  return paper.questions.map((question) => ({
    id: String(question.id),
    way: ways[Number(question.type)] ?? 'text',
    title: wordsOf(question.title),
    score: Number(question.score) || 0,
    choices: choicesOf(paper, question)
      .map((choice) => ({ ...choice, text: wordsOf(choice.text) }))
      .filter(({ text }) => text),
  }));
}
export type Question = ReturnType<typeof questionsOf>[number];

/** The score of an answer. Before a teacher has marked it, it is only known for choices with a standard answer. */
export function pointsFor({ id, way, score, choices }: Question, { answers = {}, marks }: Done) {
  if (marks || way === 'text' || !choices.some(({ isRight }) => isRight)) return marks?.[id];
  return choices.every(({ key, isRight }) => isRight === Boolean(answers[id]?.includes(key))) ? score : 0;
}

/** Somebody's work with the marks that one teacher edits: their own if several mark, not the mean. */
export const markedBy = (done: Done, teacher: string): Done =>
  done.marks_by ? { ...done, marks: done.marks_by[teacher] } : done;

const attemptsUsed = (mine?: Done) => mine?.times ?? (mine ? 1 : 0);
/** How often a student may still hand in. */
export const attemptsLeft = ({ push_paper }: Task, mine?: Done) =>
  Number(push_paper.repetition_num ?? 0) + 1 - attemptsUsed(mine);

export const sheetBy = ({ sheets }: Task, person: string) => sheets.find(({ user_id }) => user_id === person);
/** When somebody has begun: not before the start, which may have been moved since they saw the questions. */
const begunAt = ({ start_time }: Task, sheet?: Sheet) =>
  sheet && sheet.begun_at >= start_time ? sheet.begun_at : undefined;
/** When the time for a sheet is up, where the task limits it. */
export function limitOf(task: Task, sheet?: Sheet) {
  const minutes = Number(task.push_paper.limit_time);
  const begun_at = task.push_paper.is_limit_time === 2 && minutes > 0 && begunAt(task, sheet);
  return begun_at ? new Date(Date.parse(begun_at) + minutes * 60_000).toISOString() : undefined;
}

/** The error code when no more answers are accepted. */
export const ANSWERS_CLOSED = 3003101;
/** The error code when somebody would replace or mark answers that they haven't seen. */
export const ANSWERS_CHANGED = 3003139;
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
  if (known) {
    // What arrived while no answers were accepted is in time again.
    const isUnsent = Object.keys(changesTo(known.handedIn?.answers, known.answers)).length > 0;
    if (isUnsent) known.written_at ||= instant();
    return Object.assign(known, { begun_at: begunAt(task, known) ?? instant() });
  }
  const empty = { answers: {}, arrived: {}, writers: {}, replaced: {} };
  const sheet = { user_id: me.authorId, begun_at: instant(), written_at: '', ...empty };
  task.sheets.push(sheet);
  return sheet;
}

type Answers = Sheet['answers'];
const isBlank = (answers: Answers) => !Object.values(answers).flat().some(Boolean);
/** The answers that differ from others. */
export const changesTo = (others: Answers = {}, answers: Answers = {}) =>
  Object.fromEntries(
    Object.entries(answers).filter(([id, given]) => given.join('\n') !== (others[id] ?? []).join('\n')),
  );

/** What somebody has handed in before they changed their group: the work itself stays with the old one. */
export function answersBeforeMove(school: School, task: Task, person: string): Answers | undefined {
  const { handedIn } = sheetBy(task, person) ?? {};
  return handedIn?.group === groupFor(school, task, person) ? undefined : handedIn?.answers;
}
const lastWork = (school: School, task: Task, person: string) =>
  doneBy(school, task, person) ?? doneBy(school, task, person, task.sent_back);
/** What somebody or their group has handed in last, even if it was sent back or they have changed the group since. */
export const lastAnswers = (school: School, task: Task, person: string): Answers =>
  lastWork(school, task, person)?.answers ?? answersBeforeMove(school, task, person) ?? {};

/** Takes out of drafts what was handed in automatically: others of the group may improve it there. */
function release(school: School, task: Task, done: Done) {
  const owners = ownersOf(school, task, done);
  const drafts = task.sheets.filter(({ user_id }) => owners.includes(user_id));
  for (const draft of drafts) draft.answers = changesTo(done.answers, draft.answers);
  return { owners, drafts };
}

/** Hands in the caller's draft: it changes what was handed in before, perhaps by somebody of the same group. */
function handIn(call: Caller, task: Task, work: Partial<Done>) {
  const { school, me } = call;
  const mine = doneBy(school, task, me.authorId);
  const answers = { ...lastAnswers(school, task, me.authorId), ...openSheet(call, task).answers };
  if (isBlank(answers)) refuse(300307, '还没有作答');
  openSheet(call, task).handedIn = { group: groupFor(school, task, me.authorId), answers };
  if (mine) Object.assign(mine, { finish_time: instant(), answers, ...work });
  else noteDone(call, task, { answers, ...work });
}

/**
 * Hands in drafts when time is up, unless their writer or somebody of the same group has already handed in. Of a group's
 * drafts the latest counts, question by question.
 */
export function handInDrafts(school: School) {
  for (const task of school.tasks) {
    const drafts = task.sheets.filter(({ written_at }) => written_at);
    for (const draft of drafts.sort((one, other) => (one.written_at < other.written_at ? -1 : 1))) {
      const limit = limitOf(task, draft);
      const ends = [limit ?? task.end_time, task.end_time].sort();
      // Late work is left to its writer. What was written after the limit was in time before that was shortened.
      const finish_time = ends.find((end) => end <= instant() && (end === limit || draft.written_at <= end));
      const me = finish_time && school.accounts.find(({ authorId }) => authorId === draft.user_id);
      if (!me || !isMine({ school, me })(task)) continue;
      const mine = doneBy(school, task, me.authorId);
      const isFree = !mine || (mine.times === 0 && !mine.marks);
      // What was handed in before a move shows on the sheet until the new group has work of its own.
      const before = lastWork(school, task, me.authorId) ? {} : answersBeforeMove(school, task, me.authorId);
      if (isFree && !isBlank({ ...before, ...draft.answers }))
        handIn({ school, me }, task, { user_id: me.authorId, times: 0, finish_time });
      draft.written_at = '';
    }
  }
}

/** When students will see their results, if a time is set for that. The end may have been moved past it. */
function resultsAt({ push_paper: { answer_visible, answer_visible_time }, end_time }: Task) {
  const time = String(answer_visible_time ?? '');
  if (Number(answer_visible) === 3) return time > end_time ? time : end_time;
}
/** Whether students can see their results: once handed in, at a set time, or once all is marked. */
export function isResultOut(school: School, task: Task) {
  const time = resultsAt(task);
  if (time) return time <= instant();
  const when = Number(task.push_paper.answer_visible); // what is published in class says it as text
  if (when !== 4 || !isOver(task)) return when === 2;
  const work = currentWork(school, task);
  // Late work doesn't hide again what others have seen.
  const hasMarks = work.some(({ marks }) => marks);
  return work.every(({ marks, finish_time }) => marks || (hasMarks && finish_time > task.end_time));
}

/** The public id of an answer that a teacher shows to the course. */
export const sharedId = ({ node_id }: Task, { user_id }: Done) => `${node_id}-${user_id}`;

/** What a form held, by question. */
const sheetOf = (sent: Record<string, unknown>): Record<string, string[]> =>
  Object.fromEntries(Object.entries(sent).map(([id, given]) => [id, (Array.isArray(given) ? given : []).map(String)]));

/** Marks by several teachers, question by question. */
function meanOf(marks: Record<string, number>[]) {
  const ids = Object.keys(marks[0] ?? {});
  const mean = (id: string) => marks.reduce((sum, one) => sum + (one[id] ?? 0), 0) / marks.length;
  return Object.fromEntries(ids.map((id) => [id, Math.round(mean(id) * 100) / 100]));
}

const onTask = { group_id: text, node_id: text, sheet: record };
/** `arrived`: the last changes of all devices that the page has shown. */
const onDraft = { ...onTask, device: text, change: number, arrived: optional(record) };
const onMarks = {
  ...onTask,
  user_id: text,
  finish_time: text,
  device: text,
  change: number,
  changed: optional(list(text)),
};

/** Stores what the caller has changed in their draft, even if it can't be handed in any more. */
function keep(call: Call<Fields<typeof onDraft>>, task: Task) {
  const { device, change, sheet, arrived = {} } = call.fields;
  const barred = handInProblem(call, task);
  const draft = barred ? (sheetBy(task, call.me.authorId) ?? refuse(ANSWERS_CLOSED, barred)) : openSheet(call, task);
  // Changes can arrive twice, or after newer ones.
  if (change > (draft.arrived[device] ?? 0)) {
    const last = lastAnswers(call.school, task, call.me.authorId);
    const given = sheetOf(sheet);
    for (const id of Object.keys(given)) {
      const writer = draft.writers[id];
      const isUnseen = writer && writer.device !== device && writer.change > Number(arrived[writer.device] ?? 0);
      if (isUnseen) draft.replaced[id] = [...(draft.replaced[id] ?? []), ...(draft.answers[id] ?? [])];
      draft.writers[id] = { device, change };
    }
    draft.answers = changesTo(last, { ...draft.answers, ...given });
    draft.arrived[device] = change;
    if (!barred) draft.written_at = instant();
  }
  if (barred) refuse(ANSWERS_CLOSED, barred);
}

/** Requests of the school's pages for question sets, which show the message of a refusal. */
export const answerService = service(paths.baseApi_inner, 'ov', {
  'POST survey/answer/keep': on(onDraft, (call) => keep(call, taskOf(call.school, call.fields))),
  /**
   * A retry after a lost response brings nothing new, and counts once. `seen` is the `finish_time` of the answers that
   * the page has shown: others of the same group, or the same student on another device, may have handed in since. A
   * page that lost the response hasn't shown what it has handed in itself.
   */
  'POST survey/answer/handIn': on({ ...onDraft, seen: optional(text) }, (call) => {
    const { school, me, fields } = call;
    const { device, change, seen } = fields;
    const task = taskOf(school, fields);
    const mine = doneBy(school, task, me.authorId);
    const { answers = {}, arrived = {} } = sheetBy(task, me.authorId) ?? {};
    const isNew = change > (arrived[device] ?? 0) || Object.keys(answers).length > 0;
    if (mine && !isNew) return;
    keep(call, task);
    const replaces = Object.keys(openSheet(call, task).answers).some((id) => mine?.answers?.[id]?.some(Boolean));
    const isKnown = !mine || mine.finish_time === seen || mine.device === device;
    if (replaces && !isKnown) refuse(ANSWERS_CHANGED, '答卷已在别处提交，请核对上次提交的内容后再提交');
    if (mine) release(school, task, mine);
    handIn(call, task, { times: attemptsUsed(mine) + 1, device: isKnown ? device : undefined });
    openSheet(call, task).answers = {};
  }),
  /**
   * Of `sheet` only what the teacher has `changed` counts. `finish_time` identifies the answers that they have read,
   * which can also be sent back to be done again.
   */
  'POST survey/answer/mark': on(onMarks, (call) => {
    const { school, fields } = call;
    needTeacher(call, fields.group_id);
    const task = taskOf(school, fields);
    const done =
      task.done.find(({ user_id, finish_time }) => user_id === fields.user_id && finish_time === fields.finish_time) ??
      refuse(ANSWERS_CHANGED, '学生重新提交了答卷，请批改新的答卷');
    const sheet = sheetOf(fields.sheet);
    const isChanged = (name: string) => fields.changed?.includes(name) ?? true;
    const shared = sharedId(task, done);
    const others = task.shared_answers.filter((id) => id !== shared);
    const { quote_id = '', name } = school.resources.find(({ id }) => id === task.node_id) ?? {};
    if (sheet.sentBack) {
      task.done = task.done.filter((other) => other !== done);
      task.sent_back.push(done);
      const { owners, drafts } = release(school, task, done);
      for (const draft of drafts) Object.assign(draft, { begun_at: '', written_at: instant() });
      task.shared_answers = others;
      const about = { node_id: task.node_id, node_name: name };
      for (const user_id of owners) sendEvent(call, task.group_id, EVENT.answersReturned, { ...about, user_id });
      return;
    }
    const marks = Object.fromEntries(
      questionsOf(school, quote_id).map((question) => {
        const { id, score } = question;
        const known = pointsFor(question, markedBy(done, call.me.authorId));
        const points = (isChanged(id) ? number.read(sheet[id]?.[0], true) : known) ?? -1;
        return points < 0 || points > score ? refuse(400, '得分应在0和满分之间') : [id, points];
      }),
    );
    done.marks_by = task.mark_mode === SEVERAL ? { ...done.marks_by, [call.me.authorId]: marks } : undefined;
    done.marks = done.marks_by ? meanOf(Object.values(done.marks_by)) : marks;
    done.arrived = { ...done.arrived, [fields.device]: fields.change };
    if (isChanged('shared')) task.shared_answers = others.concat(sheet.shared ? shared : []);
  }),
});
