import { EVENT } from '../eventCodes';
import { tell } from '../events';
import { paths } from '../prefixes';
import { type Done, instant, type Task } from '../records/tasks';
import { needTeacher } from '../rights';
import type { School } from '../school';
import { type Caller, on, refuse, service } from '../service';
import { json, number, record, text } from '../shapes';
import { doneBy, isMine, isOver, noteDone, paperOf, taskOf } from './tasks';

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

/** What an answer brings. Before a teacher has marked it, only a choice that has a standard answer is sure. */
export function pointsFor({ id, way, score, standard }: Question, { answers = {}, marks }: Done) {
  if (marks || way === 'text' || !standard.length) return marks?.[id];
  return answers[id]?.join('\n') === standard.join('\n') ? score : 0;
}

/** How often a student may still hand in. */
export const turnsLeft = ({ push_paper }: Task, mine?: Done) =>
  Number(push_paper.repetition_num ?? 0) + 1 - (mine?.times ?? (mine ? 1 : 0));

/** Why the caller can't hand in now, if so. */
export function whyBarred({ school, me }: Caller, task: Task) {
  const mine = doneBy(school, task, me.authorId);
  if (!isMine({ school, me })(task)) return '没有权限作答';
  if (task.start_time > instant()) return '答题尚未开始';
  if (isOver(task) && (mine || !task.is_allow_after_submitted)) return '答题已截止';
  if (mine?.marks) return '已被批改，不支持作答';
  return turnsLeft(task, mine) > 0 ? undefined : '提交次数已用完';
}

/** Whether students see what their answers have brought: once handed in, at a set time, or once all is marked. */
export function isResultOut(task: Task) {
  const { answer_visible, answer_visible_time } = task.push_paper;
  const when = Number(answer_visible); // what is published in class says it as text
  if (when === 3) return String(answer_visible_time) <= instant();
  return when === 2 || (when === 4 && isOver(task) && task.done.every(({ marks }) => marks));
}

/** By what everybody may know an answer that a teacher shows them. */
export const sharedId = ({ node_id }: Task, { user_id }: Done) => `${node_id}-${user_id}`;

/** What a form held, by question. */
const sheetOf = (sent: Record<string, unknown>): Record<string, string[]> =>
  Object.fromEntries(Object.entries(sent).map(([id, given]) => [id, all(given).map(String)]));

const onTask = { group_id: text, node_id: text, sheet: record };

/** What the school's own pages for question sets send. They show the words of a refusal. */
export const answerService = service(paths.baseApi_inner, 'ov', {
  /** Whoever has heard no answer sends the same `key` again: that is no second hand-in. */
  'POST survey/answer/handIn': on({ ...onTask, key: text }, (call) => {
    const { school, me, fields } = call;
    const { key } = fields;
    const task = taskOf(school, fields);
    const mine = doneBy(school, task, me.authorId);
    if (mine?.key === key) return;
    const barred = whyBarred(call, task);
    if (barred) refuse(3003101, barred);
    const answers = sheetOf(fields.sheet);
    if (!Object.values(answers).flat().some(Boolean)) refuse(300307, '还没有作答');
    if (mine) Object.assign(mine, { answers, key, times: (mine.times ?? 1) + 1, finish_time: instant() });
    else noteDone(call, task, { answers, key });
  }),
  /** `finish_time` tells which answers the teacher has read. They may also be sent back, to be done again. */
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
      task.shared_answers = others;
      const { node_id, user_id } = fields;
      return tell(call, task.group_id, EVENT.answersReturned, { node_id, node_name: name, user_id });
    }
    done.marks = Object.fromEntries(
      questionsOf(school, quote_id).map(({ id, score }) => {
        const points = number.read(sheet[id]?.[0], true) ?? -1;
        return points < 0 || points > score ? refuse(400, '得分应在0和满分之间') : [id, points];
      }),
    );
    task.shared_answers = others.concat(sheet.shared ? shared : []);
  }),
});
