/*
 * Builds the HTML that shows a question set: a sheet to answer it, papers to mark, one shared
 * answer, or a list of wrong answers. `answering` and `answered` choose by time, task and role
 * what a reader gets, and `asked` lays out the questions while a callback fills in what stands
 * below each. Drafts, deadlines and points come from the services. Element ids and data attributes
 * are a contract with the script in `sending`, which posts the forms, fetches the page again and
 * swaps parts by id, so neither side can change them alone.
 */
import { html } from 'hono/html';
import { nameIn } from '../course';
import type { Account } from '../records/accounts';
import { type Done, instant, type Task } from '../records/tasks';
import { Refusal } from '../refusal';
import { roleIn, seesAll, teaches } from '../rights';
import type { School } from '../school';
import type { Caller } from '../service';
import {
  answersBeforeMove,
  attemptsLeft,
  changesTo,
  handInProblem,
  isResultOut,
  lastAnswers,
  limitOf,
  markedBy,
  openSheet,
  pointsFor,
  type Question,
  questionsOf,
  sharedId,
  sheetBy,
} from '../services/answers';
import { playedTo } from '../services/classroom';
import { readable } from '../services/resources';
import { readableInSubgroup } from '../services/resourcesOfSubgroups';
import { peopleFor } from '../services/subgroups';
import { doneBy, isMine, taskOn } from '../services/tasks';
import { back, type Content, listOf, type Text, timeOf } from './page';
import { sending } from './sending';

const titleOf = ({ title, score }: Question): Text | string => `${title}（${score}分）`;
/**
 * `below` returns what stands under a question, or '' for nothing. `title` can be replaced because
 * the answer sheet wraps titles in an element that the script can update.
 */
const asked = (questions: Question[], below: (question: Question) => Text | Text[] | '', title = titleOf) =>
  html`<ol>
    ${questions.map((question) => html`<li>${title(question)}${below(question)}</li>`)}
  </ol>`;

/** The questions alone. */
const paper = (questions: Question[], howToAdd = '教师可在资源菜单的“问答编辑”中添加') =>
  questions.length
    ? asked(questions, ({ choices }) => listOf(choices.map(({ text }) => text)))
    : html`<p>尚未添加题目，${howToAdd}</p>`;

/**
 * Every input carries the question's id as its name, so that the script can collect the answers as
 * lists by question: two ticked boxes become two keys, a text becomes a list of one. The text of a
 * choice stands in a live element of its own, so new wording reaches an open page without touching
 * what is ticked.
 */
function field({ id, way, choices }: Question, given: string[] = []) {
  if (way === 'text') return html`<textarea name="${id}" rows="3" aria-label="答案">${given[0]}</textarea>`;
  return choices.map(
    ({ key, text }) =>
      html`<label>
        <input type="${way}" name="${id}" value="${key}" ${given.includes(key) ? 'checked' : ''} />
        <span id="${id}-${key}" data-live>${text}</span>
      </label>`,
  );
}

/**
 * A question without points counts as 0, so 3, none and 2 make 5. The sheet therefore shows the
 * total only once every question has points.
 */
const total = (questions: Question[], done: Done) =>
  questions.reduce((sum, question) => sum + (pointsFor(question, done) ?? 0), 0);

/** What was written, or the texts of the choices. */
const wordsOf = ({ way, choices }: Question, given: string[] = []) =>
  given
    .map((one) => (way === 'text' ? one : (choices.find(({ key }) => key === one)?.text ?? '已删除的选项')))
    .join('、');
/**
 * An answer that is missing, an empty list or an empty text ends up as '' and falls through to the
 * words for "not answered".
 */
const answerOf = (question: Question, { answers }: Done) => wordsOf(question, answers?.[question.id]) || '未作答';

/** The score of an answer, and the standard answer if students may see it. */
const result = (task: Task, done: Done) => (question: Question) => {
  // Stays empty for a question that has no right choice; the label of the standard answer is then
  // left out.
  const right = question.choices.filter(({ isRight }) => isRight).map(({ text }) => text);
  // `??` keeps 0 points as a score; only undefined means that marking is pending. A condition that
  // yields false prints nothing.
  return html`<p>
    得分：${pointsFor(question, done) ?? '待批改'}
    ${task.push_paper.show_standard_answer === 2 && right.length > 0 && `参考答案：${right.join('、')}`}
  </p>`;
};

/** A student's answers: as long as they can hand in, their draft, then what counts. Below stands what differs from it. */
function sheet({ school, me }: Caller, task: Task, questions: Question[]) {
  const { group_id, node_id, end_time, is_allow_after_submitted } = task;
  const mine = doneBy(school, task, me.authorId);
  // Serves as flag and as message: if set, the fields are disabled, the button is missing and this
  // text is the status. The script takes a sheet without a button as one that can't be handed in.
  const barred = handInProblem({ school, me }, task);
  const known = sheetBy(task, me.authorId);
  // The time limit of work that was sent back starts with its first change: the page may be open while nobody is there.
  const isToRedo = known?.begun_at === '';
  // `openSheet` is called only for somebody who can hand in and whose work wasn't sent back; in
  // the other cases the stored sheet, if there is one, is merely read.
  const draft = barred || isToRedo ? known : openSheet({ school, me }, task);
  const last = lastAnswers(school, task, me.authorId);
  // The draft wins question by question. If q1: A and q2: B were handed in and the draft has q2:
  // C, the fields show A and C. Once barred, the fields show what counts, without the draft.
  const shown = barred ? mine?.answers : { ...last, ...draft?.answers };
  // Compares a whole set of answers with the shown ones once, then returns a function that prints
  // the difference for one question. The script looks for the class `words` inside `data-last` to
  // learn that the draft differs from what was handed in.
  const differing = (name: string, answers?: Done['answers']) => {
    const others = changesTo(shown, answers);
    return (question: Question) =>
      others[question.id]?.[0] && html`<p class="words">${name}：${wordsOf(question, others[question.id])}</p>`;
  };
  // While the student can hand in, the draft is already in the fields, so this has something to
  // show only after they are barred.
  const unsent = differing('未提交', draft?.answers);
  const handedIn = differing('上次提交', last);
  const replaced = differing('另一台设备上写的', draft?.replaced);
  const moved = differing('换组前提交', changesTo(last, answersBeforeMove(school, task, me.authorId)));
  // An empty `begun_at` means that the time hasn't started, so the limit is computed as if it
  // started now and moves on with each rendering until the first change.
  const limit = draft && !barred ? limitOf(task, { ...draft, begun_at: draft.begun_at || instant() }) : undefined;
  // The earlier of the two ends that is still ahead. With a limit of 10:30 and an end of 10:20, it
  // is 10:20 at first; at 10:25, if late work is accepted, it is 10:30. The comparison needs times
  // whose text order is their time order.
  const handInBy = limit && [limit, end_time].sort().find((end) => end > instant());
  const resultOf = mine && isResultOut(school, task) ? result(task, mine) : undefined;
  // Compares with undefined because 0 is a valid mark.
  const isMarked = mine && questions.every((question) => pointsFor(question, mine) !== undefined);
  // Goes along with each post of the form. `seen` names the submission this page knows of, and
  // `arrived` gives the last change received from each device: if it says 7, the script drops a
  // local draft numbered 7 and keeps one numbered 8.
  const about = JSON.stringify({ group_id, node_id, seen: mine?.finish_time, arrived: draft?.arrived });
  // The draft's name contains account and task, so that people who share a device don't get each
  // other's drafts. Parts with `data-live` are swapped whenever they differ, those with
  // `data-last` only when `seen` has changed.
  return html`<form id="sheet" data-path="survey/answer/handIn" data-about="${about}"
    data-keep="survey/answer/keep" data-draft="changes ${me.authorId} ${task.id}">
    <div id="end" data-live>
      <p>截止时间：${timeOf(end_time)}${is_allow_after_submitted && !barred && '（允许补交）'}</p>
      ${handInBy && html`<p>限时${String(task.push_paper.limit_time)}分钟，请在${timeOf(handInBy)}前提交</p>`}
      ${mine && html`<p>已提交：${timeOf(mine.finish_time)}</p>`}
      ${resultOf && isMarked && html`<p>总分：${total(questions, mine)}</p>`}
    </div>
    <fieldset ${barred && 'disabled'}>
      ${asked(
        questions,
        (question) =>
          html`${field(question, shown?.[question.id])}
            <div id="last-${question.id}" data-last>
              ${unsent(question)}${handedIn(question)}${resultOf?.(question)}
            </div>
            <div id="replaced-${question.id}" data-live>${replaced(question)}${moved(question)}</div>`,
        (question) => html`<span id="title-${question.id}" data-live>${titleOf(question)}</span>`,
      )}
      <p role="status">${barred}</p>
      ${!barred && html`<button>提交</button><span id="attempts" data-live>还可以提交${attemptsLeft(task, mine)}次</span>`}
    </fieldset>
  </form>`;
}

/** Whether the school shows a question set to somebody who needn't answer it. */
function isReadable(caller: Caller, { id, subgroup_groups_id }: Parameters<Content>[1], visit = '') {
  const reader = { ...caller, header: () => visit };
  try {
    if (subgroup_groups_id) readableInSubgroup(reader, id);
    else readable(reader, id, playedTo(reader));
    return true;
  } catch (error) {
    // A refusal is an expected answer; any other error must surface instead of passing for a lack
    // of rights.
    if (error instanceof Refusal) return false;
    throw error;
  }
}

/** Where students answer. */
export const answering: Content = (school, node, { me, visit }) => {
  const task = taskOn(school, node);
  const questions = questionsOf(school, node.quote_id);
  // The page replaces this form by the answer sheet once the task has started.
  if (task && task.start_time > instant())
    return html`${back}
      <form id="sheet" data-keep>
        <p>答题将于${timeOf(task.start_time)}开始</p>
        ${me && sheetBy(task, me.authorId) && html`<p>写好的内容会保留</p>`}
      </form>
      ${sending}`;
  // Who loses a task keeps what they have written.
  if (me && task && (isMine({ school, me })(task) || sheetBy(task, me.authorId)))
    return html`${back}${sheet({ school, me }, task, questions)}${sending}`;
  // Gets here without a task that is one's own and without a sheet. A reader without an account
  // never sees the questions.
  if (!me || !isReadable({ school, me }, node, visit)) return html`${back}<p>作业/测练发布给你后才能查看</p>`;
  return html`${back}${paper(questions, node.subgroup_groups_id && '教师可在课程资源中添加后复制到小组')}`;
};

function marking({ school, me }: Caller, task: Task, questions: Question[], done: Done) {
  const { group_id, node_id, shared_answers } = task;
  const { user_id, finish_time, marks, arrived } = done;
  // Doubles as the name of the stored draft, so `arrived` is added only to the posted data: it
  // changes with each saved mark, and the draft would no longer be found.
  const about = { group_id, node_id, user_id, finish_time };
  // The id contains the time of submission, so a paper handed in again is a new entry: the script
  // appends it, and removes the old one unless it is open.
  return html`<details id="of-${user_id}-${finish_time}">
    <summary>${nameIn(school, group_id, user_id)}：${marks ? `${total(questions, done)}分` : '待批改'}</summary>
    <form data-path="survey/answer/mark" data-about="${JSON.stringify({ ...about, arrived })}"
      data-draft="marks ${me.authorId} ${JSON.stringify(about)}">
      <fieldset>
        <p>提交时间：${timeOf(finish_time)}</p>
        ${asked(
          questions,
          (question) =>
            html`<p>${answerOf(question, done)}</p>
              <label>
                得分
                <input type="number" name="${question.id}" min="0" max="${question.score}" step="any" required
                  value="${pointsFor(question, markedBy(done, me.authorId))}" />
              </label>`,
        )}
        <label>
          <input type="checkbox" name="shared" ${shared_answers.includes(sharedId(task, done)) && 'checked'} />
          设为示范答卷
        </label>
        <p role="status"></p>
        <button>保存批改</button>
        <button name="sentBack" value="1" formnovalidate
          data-question="发回后，学生需要重新作答，已有的批改会删除。是否确定发回重做？">发回重做</button>
      </fieldset>
    </form>
  </details>`;
}

/** The questions; for teachers also the answers of each student, with their marks. */
export const answered: Content = (school, node, about) => {
  const { me } = about;
  const task = taskOn(school, node);
  const questions = questionsOf(school, node.quote_id);
  // The order matters: whoever doesn't see everything gets the student's view, and whoever sees
  // everything without teaching gets the bare questions, without anybody's answers.
  if (!me || !task || !seesAll(roleIn({ school, me }, task.group_id))) return answering(school, node, about);
  if (!teaches({ school, me }, task.group_id)) return html`${back}${paper(questions)}`;
  const missing = peopleFor(school, task).filter((id) => !doneBy(school, task, id));
  // The list is rendered even when it is empty, because the script appends new papers to the
  // element with this id.
  return html`${back}
    ${paper(questions)}
    <h2 id="sheets" data-live>答卷（${task.done.length}）</h2>
    <div id="papers" data-list>${task.done.map((done) => marking({ school, me }, task, questions, done))}</div>
    <p id="missing" data-live>${
      missing.length > 0 && `未提交：${missing.map((id) => nameIn(school, task.group_id, id)).join('、')}`
    }</p>
    ${sending}`;
};

/** An answer that everybody may read. */
export const sharedAnswer: Content = (school, node, { answer }) => {
  const task = taskOn(school, node);
  // Both conditions are needed: a paper that is no longer shared can't be opened by its old
  // address.
  const done = task?.done.find((one) => sharedId(task, one) === answer && task.shared_answers.includes(answer));
  if (!task || !done) return html`${back}<p>答卷不存在</p>`;
  const resultOf = result(task, done);
  return html`${back}
    <p>${nameIn(school, task.group_id, done.user_id)}的答卷</p>
    ${asked(questionsOf(school, node.quote_id), (question) => html`<p>${answerOf(question, done)}</p>${resultOf(question)}`)}`;
};

/** What the reader has answered wrongly in a course, as far as the results are out. */
export function wrongAnswers(school: School, course: string, me?: Account) {
  const wrong = school.tasks.flatMap((task) => {
    const done = me && task.group_id === course && doneBy(school, task, me.authorId);
    const node = school.resources.find(({ id }) => id === task.node_id);
    if (!done || !node || !isResultOut(school, task)) return [];
    // Without points a question counts as fully right: of 5 points, 3 is listed, while a pending
    // one compares 5 with 5 and is left out.
    return questionsOf(school, node.quote_id)
      .filter((question) => (pointsFor(question, done) ?? question.score) < question.score)
      .map(
        (question) => html`${question.title}<br />你的答案：${answerOf(question, done)}${result(task, done)(question)}`,
      );
  });
  return html`${back}${wrong.length ? listOf(wrong) : html`<p>暂无错题</p>`}`;
}
