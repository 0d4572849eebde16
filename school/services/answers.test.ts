/*
 * Checks how answers are kept as drafts, handed in, marked and shown, each test on a school of its
 * own. Requests go straight to the rows of answerService and taskService, and a refusal comes back
 * as its message, so undefined means accepted. Time is moved by writing instants, counted in days,
 * into the task or its sheets; handInDrafts then does what is due at that moment. The assertions
 * mostly read the objects that the services change, above all a task's done list (handed-in work)
 * and its sheets (drafts).
 */
import { EVENT } from '../eventCodes';
import { openSchool } from '../openSchool';
import type { Account } from '../records/accounts';
import { instant, newTask, type Task } from '../records/tasks';
import type { Row } from '../service';
import { answerService, handInDrafts, isResultOut, openSheet, pointsFor, questionsOf } from './answers';
import { doneBy, taskService } from './tasks';

const MING = '1004';
const HONG = '1005';
const TEACHER = '1001';
const ASSISTANT = '1002';
const sheet = { 'question-1': ['1'] };

/** Opens a new school; each call returns the message of a refusal, or undefined. */
function open() {
  const school = openSchool();
  const taskOn = (node_id: string) => school.tasks.find((task) => task.node_id === node_id);
  // Runs a row without a server: the caller is looked up by authorId, and an error is turned into
  // its message. The cast lets tests send incomplete fields. Without a row nothing runs and the
  // result is undefined as well, so the path has to be right.
  const ask = (row: Row | undefined, who: string, fields: object) => {
    const me = school.accounts.find(({ authorId }) => authorId === who);
    try {
      row?.answer({ school, me, fields } as never);
    } catch (error) {
      return (error as Error).message;
    }
  };
  // Numbers the requests of this school, so that each counts as a new change of its device. fields
  // comes last in call, so a test can give its own device and change to play a retry or a late
  // arrival.
  let changes = 0;
  const call = (row: 'keep' | 'handIn' | 'mark', who: string, fields: object) =>
    ask(answerService.rows[`POST survey/answer/${row}`], who, { device: who, change: ++changes, ...fields });
  /** What is there already has been `seen`, unless it says otherwise. */
  const handIn = (who: string, node_id: string, given: object = sheet, seen = seenBy(who, node_id)) =>
    call('handIn', who, { group_id: 'math', node_id, seen, sheet: given });
  // The finish_time of the work that counts for this student, read at the moment of the call. Sent
  // as seen, it says that the page has shown that work; undefined if there is none.
  const seenBy = (who: string, node_id: string) => {
    const task = taskOn(node_id);
    return task && doneBy(school, task, who)?.finish_time;
  };
  const write = (who: string, node_id: string, words: string) =>
    call('keep', who, { group_id: 'math', node_id, sheet: { 'question-2': [words] } });
  /** A teacher gives points for the second question, or sends the work back. */
  const mark = (who: string, node_id: string, user_id: string, given: number | 'back') => {
    // Read anew for each call, so these marks refer to the current answers. A test of outdated
    // marks has to send its own finish_time. question-1 gets 50 points each time; given only sets
    // question-2.
    const finish_time = taskOn(node_id)?.done.find((done) => done.user_id === user_id)?.finish_time;
    const points = { 'question-1': ['50'], 'question-2': [String(given)] };
    const about = { group_id: 'math', node_id, user_id, finish_time };
    return call('mark', who, { ...about, sheet: given === 'back' ? { sentBack: ['1'] } : points });
  };
  const change = (path: string, fields: object) =>
    ask(taskService.rows[`POST resource/task/${path}`], TEACHER, { group_id: 'math', ...fields });
  return { school, taskOn, ask, call, handIn, write, mark, change };
}

test('the number of attempts is limited, and neither a retry nor a second press counts again', () => {
  const { taskOn, call, handIn } = open();
  expect(handIn(MING, 'math-homework', {})).toBe('还没有作答');
  const about = { group_id: 'math', node_id: 'math-homework', sheet };
  // The same change from the same device is a retry. Of the five requests four are accepted, yet
  // times ends at 2, so two of them did not count; the last is refused because the attempts are
  // used up.
  const handInAgain = (change: number, device = 'phone') => call('handIn', MING, { ...about, change, device });
  const answers = [handInAgain(7), handInAgain(7), handInAgain(0, 'new'), handInAgain(8), handInAgain(9)];
  expect(answers).toEqual([undefined, undefined, undefined, undefined, '提交次数已用完']);
  expect(taskOn('math-homework')?.done.filter(({ user_id }) => user_id === MING)).toMatchObject([{ times: 2 }]);
});

test('answers are accepted in time, or late from students without an attempt', () => {
  const { taskOn, handIn } = open();
  expect(handIn(MING, 'math-exam')).toBe('答题尚未开始');
  expect(handIn(TEACHER, 'math-homework')).toBe('没有权限作答');
  expect(handIn(HONG, 'math-self')).toBe('答题已截止');
  Object.assign(taskOn('math-self') ?? {}, { is_allow_after_submitted: true });
  // Late work is now allowed, but only for those without an attempt: MING already has one here and
  // is refused, HONG has none and gets through.
  expect([handIn(MING, 'math-self'), handIn(HONG, 'math-self')]).toEqual(['答题已截止', undefined]);
});

test('marks need the current answers and a valid score; marked work can only be handed in again if it was sent back', () => {
  const { taskOn, call, handIn } = open();
  // Kept from before the work is sent back. After HONG hands in anew, the same value refers to
  // answers that have been replaced, which is why the last mark is refused.
  const read = taskOn('math-homework')?.done[0]?.finish_time;
  const mark = (who: string, points: string) =>
    call('mark', who, {
      group_id: 'math',
      node_id: 'math-homework',
      user_id: HONG,
      finish_time: read,
      sheet: { 'question-1': [points], 'question-2': ['50'] },
    });
  expect(mark(MING, '5')).toBe('没有权限');
  for (const wrong of ['51', '-1', '']) expect(mark(TEACHER, wrong)).toBe('得分应在0和满分之间');
  expect(mark(TEACHER, '5')).toBeUndefined();
  expect(handIn(HONG, 'math-homework')).toBe('已被批改，不支持作答');

  const back = {
    group_id: 'math',
    node_id: 'math-homework',
    user_id: HONG,
    finish_time: read,
    sheet: { sentBack: ['1'] },
  };
  expect(call('mark', TEACHER, back)).toBeUndefined();
  expect(handIn(HONG, 'math-homework')).toBeUndefined();
  expect(mark(TEACHER, '5')).toBe('学生重新提交了答卷，请批改新的答卷');
});

test('results are shown once the task is over and all is marked, also for tasks from a live class', () => {
  const { school, taskOn } = open();
  const isOut = (task: Task) => isResultOut(school, task);
  const task = newTask({ ...taskOn('math-test'), push_paper: { answer_visible: '4' } } as Task);
  const marked = { ...task, done: task.done.map((done) => ({ ...done, marks: {} })) };
  expect([task, marked, { ...marked, end_time: instant(1) }].map(isOut)).toEqual([false, true, false]);
  // Handed in now, after the task's end, and without marks: such work does not hold back the
  // results, as marked plus late is still out.
  const late = { user_id: HONG, finish_time: instant() };
  expect([task, marked].map((one) => isOut({ ...one, done: [...one.done, late] }))).toEqual([false, true]);
  const timed = { ...task, push_paper: { answer_visible: 3, answer_visible_time: instant(-1) } };
  expect([timed, { ...timed, end_time: instant(1) }].map(isOut)).toEqual([true, false]);
  Object.assign(task, { assign_to_type: 2, assign_to_ids: [] });
  expect(isOut(task)).toBe(false);
  // The papers of those who have left may never be marked.
  school.members = [];
  expect(isOut(task)).toBe(true);
});

describe('a draft when time is up', () => {
  const node_id = 'math-homework';
  const end = { node_id, task_id: `task-${node_id}` };

  test('is handed in automatically, and again after the end was extended', () => {
    const { school, taskOn, handIn, write, change } = open();
    const mine = () => taskOn(node_id)?.done.filter(({ user_id }) => user_id === MING);
    write(MING, node_id, '越来越');
    write(HONG, node_id, '改一改'); // has handed in
    handInDrafts(school);
    expect(mine()).toEqual([]);
    change('end', end);
    handInDrafts(school);
    const { end_time } = taskOn(node_id) ?? {};
    expect(mine()).toMatchObject([{ answers: { 'question-2': ['越来越'] }, finish_time: end_time }]);
    // done[0] is HONG's own earlier work, and a later draft must not be written into it when time
    // is up.
    expect(taskOn(node_id)?.done[0]?.answers).not.toHaveProperty('question-2', ['改一改']);
    expect(handIn(MING, node_id)).toBe('答题已截止，已自动提交');

    Object.assign(taskOn(node_id) ?? {}, { end_time: instant(1) });
    write(MING, node_id, '越来越近');
    change('end', end);
    handInDrafts(school);
    expect(mine()).toMatchObject([{ answers: { 'question-2': ['越来越近'] } }]);
  });

  test.each([
    ['the time limit was shortened', { push_paper: { is_limit_time: 2, limit_time: 45 } }],
    ['the end was moved back', { end_time: instant(-1 / 24 / 60) }],
    ['the end was moved back, but late work is allowed', { end_time: instant(), is_allow_after_submitted: true }],
  ])('is also handed in when %s past its last change, and can be continued if that is undone', (_, settings) => {
    const { school, taskOn, handIn, write, change } = open();
    const { start_time, end_time } = taskOn(node_id) as Task;
    const update = (changed: object) =>
      change('paper/updatePublishRecordBasic', {
        ...{ node_task_type: { node_id, task_type: 2 }, start_time, end_time, ...changed },
      });
    write(MING, node_id, '越来越');
    // Begun 50 minutes ago and last written an hour ahead, so each of the three settings ends the
    // work before its last change: a limit of 45 minutes ran out 5 minutes ago. With 120 minutes
    // there are 70 left, so handing in works again.
    Object.assign(taskOn(node_id)?.sheets[0] ?? {}, { begun_at: instant(-50 / 24 / 60), written_at: instant(1 / 24) });
    update(settings);
    handInDrafts(school);
    expect(taskOn(node_id)?.done.at(-1)).toMatchObject({ user_id: MING, answers: { 'question-2': ['越来越'] } });
    update({ push_paper: { limit_time: 120 } });
    expect(handIn(MING, node_id)).toBeUndefined();
  });

  test('is also handed in when only the time limit of its writer is up', () => {
    const { school, taskOn, handIn, write } = open();
    const task = taskOn(node_id);
    Object.assign(task ?? {}, { push_paper: { is_limit_time: 2, limit_time: 1 } });
    write(MING, node_id, '越来越');
    const minutesAgo = (count: number) => instant(-count / 24 / 60);
    // A limit of 1 minute that began 1.5 minutes ago ran out half a minute ago, while the draft,
    // written 1 minute ago, was in time. The task itself goes on, so only this writer's time is
    // up.
    Object.assign(task?.sheets[0] ?? {}, { begun_at: minutesAgo(1.5), written_at: minutesAgo(1) });
    expect(handIn(MING, node_id)).toBe('答题已截止');
    handInDrafts(school);
    expect(task?.done.map(({ user_id }) => user_id)).toEqual([HONG, MING]);
  });

  test('has what arrived while no answers were accepted, once its writer has seen it open again', () => {
    const { school, taskOn, write } = open();
    const task = taskOn(node_id) as Task;
    const me = school.accounts.find(({ authorId }) => authorId === MING) as Account;
    const endNow = () => {
      task.end_time = instant();
      handInDrafts(school);
    };
    write(MING, node_id, '越来越');
    endNow();
    // Arrives after the end, when the first words have been handed in already. It must be kept all
    // the same: the second endNow, after openSheet has shown MING the open task again, brings
    // these words into done.
    write(MING, node_id, '越来越近');
    task.end_time = instant(1);
    openSheet({ school, me }, task);
    endNow();
    expect(task.done.at(-1)?.answers).toEqual({ 'question-2': ['越来越近'] });
  });

  test('stays a draft if late answers are allowed', () => {
    const { school, taskOn, handIn, write } = open();
    Object.assign(taskOn('math-self') ?? {}, { is_allow_after_submitted: true });
    write(HONG, 'math-self', '越来越');
    handInDrafts(school);
    expect(taskOn('math-self')?.done).toHaveLength(1);
    expect(handIn(HONG, 'math-self')).toBeUndefined();
  });
});

test('nobody has begun before the start: if it was moved, the time limit starts anew', () => {
  const { school, taskOn, handIn, write } = open();
  const task = taskOn('math-homework') as Task;
  task.push_paper = { is_limit_time: 2, limit_time: 10 };
  write(MING, task.node_id, '越来越');
  // Begun 15 minutes ago with a limit of 10, this would be over. Since the start is then moved a
  // day ahead, nothing is handed in, and once the start is set to now, the 10 minutes count from
  // there.
  Object.assign(task.sheets[0] ?? {}, { begun_at: instant(-15 / 24 / 60) });
  task.start_time = instant(1);
  handInDrafts(school);
  expect(handIn(MING, task.node_id)).toBe('答题尚未开始');
  task.start_time = instant();
  expect(handIn(MING, task.node_id)).toBeUndefined();
  expect(task.done.at(-1)?.answers).toEqual({ ...sheet, 'question-2': ['越来越'] });
});

// Each version lists the choices of the question, split at spaces, with * before a right one. MING
// ticks the choice with the key '2' before the first version is saved. The last two values are the
// text that the tick should belong to after the last version, and the points for it. In 'moved',
// "*2 1" puts the ticked choice first; the tick has to follow it, which gives the text 2 and 50
// points.
test.each([
  ['corrected', ['1 *2.'], '2.', 50],
  ['corrected letter by letter', ['1 *', '1 *2.'], '2.', 50],
  ['corrected after another one', ['2 *2', '2 *3'], '3', 50],
  ['corrected together with another one', ['2 *3'], '3', 50],
  ['corrected while one is added', ['1 *2. 3'], '2.', 50],
  ['left after another one with the same text was corrected', ['*3 *3', '1 *3'], '3', 50],
  ['moved', ['*2 1'], '2', 50],
  ['no longer right', ['*1 2'], '2', 0],
  ['left after another one was deleted', ['*2'], '2', 50],
  ['deleted by mistake, and added again', ['1', '1 ', '1 *2'], '2', 50],
  ['added again beside another one that has the same text at first', ['1', '1 2 2', '1 *2 3'], '2', 50],
  ['deleted while another one is corrected', ['1 2 *3', '1 *3.'], undefined, 0],
])('a choice that somebody has ticked stays theirs: %s', (_, versions, text, points) => {
  const { school, taskOn, ask, handIn } = open();
  const paper_id = 'quote-math-homework';
  const [question] = school.papers.find(({ id }) => id === paper_id)?.questions ?? [];
  handIn(MING, 'math-homework', { 'question-1': ['2'] });
  const itemOf = (value: string) => (value[0] === '*' ? { value: value.slice(1), answer: true } : { value });
  for (const version of versions) {
    const questions = [{ ...question, answer_items: version.split(' ').map(itemOf) }];
    ask(taskService.rows['POST survey/updatePaper'], TEACHER, { group_id: 'math', paper_id, questions });
  }
  const [shown] = questionsOf(school, paper_id);
  const done = taskOn('math-homework')?.done.at(-1);
  // Looks the ticked key up among the choices as they are now. A deleted choice is not found, so
  // its text is undefined and the answer earns 0.
  expect(shown?.choices.find(({ key }) => done?.answers?.['question-1']?.includes(key))?.text).toBe(text);
  expect(shown && done && pointsFor(shown, done)).toBe(points);
});

test('a draft is the same on all devices, and nothing that arrives late or again replaces a newer answer', () => {
  const { taskOn, call, handIn } = open();
  const about = { group_id: 'math', node_id: 'math-homework' };
  const keep = (device: string, change: number, sheet: object) =>
    call('keep', MING, { ...about, device, change, sheet });
  keep('phone', 2, { 'question-2': ['早'] });
  keep('computer', 1, { 'question-2': ['晚'] });
  // A retry of the phone's second change. It must not bring the old word back over the computer's
  // newer one, though 2 is greater than 1: the numbers only compare within one device.
  keep('phone', 2, { 'question-2': ['早'] });
  keep('phone', 3, sheet);
  handIn(MING, 'math-homework', {});
  keep('computer', 1, { 'question-2': ['晚'] });
  expect(taskOn('math-homework')?.done.at(-1)?.answers).toEqual({ ...sheet, 'question-2': ['晚'] });
  expect(taskOn('math-homework')?.sheets).toMatchObject([{ answers: {} }]);
});

test('words that another device replaces without having shown them stay below the answer', () => {
  const { taskOn, call } = open();
  const keep = (device: string, change: number, words: string, arrived = {}) =>
    call('keep', MING, {
      ...{ group_id: 'math', node_id: 'math-homework', device, change, arrived },
      sheet: { 'question-2': [words] },
    });
  const replaced = () => taskOn('math-homework')?.sheets[0]?.replaced;
  keep('phone', 1, '极限');
  keep('computer', 1, '极限是', { phone: 1 });
  expect(replaced()).toEqual({});
  // arrived names the changes that a device has been shown. The phone only knows its own change 1
  // and not the computer's words, so these are put aside. Its change 3 then replaces the phone's
  // own words, which are not added.
  for (const change of [2, 3]) keep('phone', change, '在地铁上', { phone: 1 });
  expect(replaced()).toEqual({ 'question-2': ['极限是'] });
});

describe('a class that hands in one work', () => {
  const node_id = 'math-homework';
  const joint = { assign_to_type: 2, assign_to_ids: ['math-1'], finish_type: 2 };
  const minutesAgo = (count: number) => instant(-count / 24 / 60);
  function openJoint(about: Partial<Task> = {}) {
    const opened = open();
    const task = Object.assign(opened.taskOn(node_id) as Task, { ...joint, done: [], ...about });
    return { ...opened, task };
  }

  test.each([
    ['together', {}],
    ['one after the other', { push_paper: { is_limit_time: 2, limit_time: 10 } }],
  ])('hands in its latest draft when time is up, %s', (_, about) => {
    const { school, task, write } = openJoint(about);
    write(MING, node_id, '早');
    write(HONG, node_id, '晚');
    const [first, second] = task.sheets;
    // With a limit of 10 minutes, MING's 12 are over at the first handInDrafts, while HONG has 1
    // minute left until the begin is moved to 11 minutes ago. In both cases the draft written
    // last, 4 minutes ago, has to win, as one entry for the class.
    Object.assign(first ?? {}, { begun_at: minutesAgo(12), written_at: minutesAgo(5) });
    Object.assign(second ?? {}, { begun_at: minutesAgo(9), written_at: minutesAgo(4) });
    handInDrafts(school);
    Object.assign(second ?? {}, { begun_at: minutesAgo(11) });
    task.end_time = minutesAgo(0);
    handInDrafts(school);
    handInDrafts(school);
    expect(task.done).toMatchObject([{ user_id: HONG, answers: { 'question-2': ['晚'] } }]);
  });

  test.each(['on their own', 'when time is up'])('joins the answers that its members hand in %s', (when) => {
    const { school, task, handIn, write, call } = openJoint();
    write(MING, node_id, '极限');
    write(HONG, node_id, '试');
    write(HONG, node_id, '');
    call('keep', HONG, { group_id: 'math', node_id, sheet });
    if (when === 'on their own') for (const who of [MING, HONG]) handIn(who, node_id, {});
    else task.end_time = minutesAgo(0);
    // There must be one entry for both, joined by question: question-1 comes from HONG and
    // question-2 from MING. After hand-ins on their own, this call must not change it.
    handInDrafts(school);
    expect(task.done).toMatchObject([{ answers: { ...sheet, 'question-2': ['极限'] } }]);
  });

  test('replaces an answer only once its page has shown it', () => {
    const { task, handIn } = openJoint();
    const words = (text: string) => ({ 'question-2': [text] });
    handIn(HONG, node_id, words('三段'));
    expect(handIn(MING, node_id, sheet, '')).toBeUndefined();
    task.push_paper = { repetition_num: 9 };
    expect(handIn(MING, node_id, words('草稿'), '')).toBe('答卷已在别处提交，请核对上次提交的内容后再提交');
    expect(task.done).toMatchObject([{ answers: { ...sheet, ...words('三段') } }]);
    // With the default seen, the page now knows the current work. The sheet is empty, so the words
    // handed in are those of the refused attempt, which were kept as a draft.
    expect(handIn(MING, node_id, {})).toBeUndefined();
    expect(task.done).toMatchObject([{ answers: words('草稿') }]);
    // Without a response, the page doesn't know that this was handed in.
    expect(handIn(MING, node_id, words('草稿二'), '')).toBeUndefined();
  });

  test.each([
    ['before', ['assigned-1', 'assigned-2']],
    ['after', ['assigned-1']],
  ])('has what a new member brings along when time is up, if they come %s that', (when, groups) => {
    const { school, taskOn, handIn } = open();
    const task = taskOn('math-project') as Task;
    const end = () => {
      task.end_time = instant();
      handInDrafts(school);
    };
    const move = () => {
      for (const member of school.subgroupMembers)
        if (member.user_id === MING) member.subgroup_groups_id = 'assigned-2';
    };
    handIn(MING, task.node_id);
    // Before the end, MING's work goes along and the new group gets an entry beside that of the
    // old one. After the end, the move adds nothing, even when handInDrafts runs again.
    for (const step of when === 'before' ? [move, end] : [end, move]) step();
    handInDrafts(school);
    expect(task.done.map(({ group }) => group)).toEqual(groups);
  });

  test('goes on from what was handed in automatically', () => {
    const { school, task, handIn, write } = openJoint();
    write(MING, node_id, '越来越');
    task.end_time = minutesAgo(0);
    handInDrafts(school);
    task.end_time = instant(1);
    handIn(HONG, node_id, { 'question-2': ['越来越近'] });
    expect(handIn(MING, node_id)).toBeUndefined();
    expect(task.done).toMatchObject([{ answers: { ...sheet, 'question-2': ['越来越近'] } }]);
  });

  test('all members get the events when one hands in, and when the work is sent back', () => {
    const { school, handIn, mark } = openJoint();
    const told = (code: number) => school.events.filter(({ body }) => body.msgCode === code).length;
    const returned = () =>
      school.messages.filter(({ event }) => event.body.msgCode === EVENT.answersReturned).map(({ user_id }) => user_id);
    // A new school may already have such events and messages, so both are compared with the counts
    // from before. The slice below relies on new messages being added at the end.
    const before = { finished: told(EVENT.subgroupTaskFinished), returned: returned().length };
    handIn(MING, node_id);
    expect(told(EVENT.subgroupTaskFinished)).toBe(before.finished + 1);
    mark(TEACHER, node_id, MING, 'back');
    expect(returned().slice(before.returned)).toEqual(expect.arrayContaining([MING, HONG]));
  });
});

test('work that was sent back after the end can be handed in once more', () => {
  const { taskOn, handIn, mark } = open();
  expect(handIn(MING, 'math-test')).toBe('答题已截止');
  expect(mark(TEACHER, 'math-test', MING, 'back')).toBeUndefined();
  expect([0, 1].map(() => handIn(MING, 'math-test'))).toEqual([undefined, '答题已截止']);
  expect(taskOn('math-test')?.done).toHaveLength(2);
});

test('points that a teacher has not changed stay as a colleague has set them', () => {
  const { taskOn, call, mark } = open();
  const task = taskOn('math-homework');
  const about = { group_id: 'math', node_id: 'math-homework', user_id: HONG, finish_time: task?.done[0]?.finish_time };
  mark(TEACHER, 'math-homework', HONG, 30);
  call('mark', ASSISTANT, {
    ...about,
    changed: ['question-1', 'shared'],
    sheet: { 'question-1': ['45'], shared: ['on'] },
  });
  // This page still has 50 for question-1, from before the colleague's 45. Since only question-2
  // is listed as changed, 45 stays, question-2 goes from 30 to 20, and the shared answer stays
  // shared.
  call('mark', TEACHER, { ...about, changed: ['question-2'], sheet: { 'question-1': ['50'], 'question-2': ['20'] } });
  expect(task).toMatchObject({
    done: [{ marks: { 'question-1': 45, 'question-2': 20 } }],
    shared_answers: [`math-homework-${HONG}`],
  });
});

test('the mean of several teachers counts, or else the last marks; another marking mode resets them', () => {
  const { taskOn, mark, change } = open();
  const marks = () => taskOn('math-test')?.done[0]?.marks;
  const markBoth = () => {
    mark(TEACHER, 'math-test', MING, 40);
    mark(ASSISTANT, 'math-test', MING, 10);
    // Replaces this assistant's own 10. At first the last marks count, giving 20; with several
    // teachers it is the mean of 40 and 20, which is 30, and the 10 has no part in it.
    mark(ASSISTANT, 'math-test', MING, 20);
    return marks();
  };
  expect(markBoth()).toEqual({ 'question-1': 50, 'question-2': 20 });
  const several = { mark_mode: 2, mark_count: 1, mark_end_time: instant(1) };
  change('paper/updateMark', { node_task_type: { node_id: 'math-test' }, ...several });
  expect(marks()).toBeUndefined();
  expect(markBoth()).toEqual({ 'question-1': 50, 'question-2': 30 });
});

test.each([
  [true, true],
  [undefined, false],
])('ending a task publishes its results only with is_changed: %s', (is_changed, isOut) => {
  const { school, taskOn, change } = open();
  const task = taskOn('math-homework') as Task;
  // The results are due a day from now, so ending the task alone does not show them; with
  // is_changed they are out at once.
  task.push_paper = { answer_visible: 3, answer_visible_time: instant(1) };
  change('end', { node_id: task.node_id, task_id: task.id, is_changed });
  expect(isResultOut(school, task)).toBe(isOut);
});
