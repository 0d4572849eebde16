import { EVENT } from '../eventCodes';
import { instant, newTask, type Task } from '../records/tasks';
import { openSchool } from '../school';
import type { Row } from '../service';
import { answerService, handInForAll, isResultOut } from './answers';
import { taskService } from './tasks';

const MING = '1004';
const HONG = '1005';
const TEACHER = '1001';
const ASSISTANT = '1002';
const sheet = { 'question-1': ['1'] };

/** A school of its own; each call gives the words of a refusal, or nothing. */
function open() {
  const school = openSchool();
  const taskOn = (node_id: string) => school.tasks.find((task) => task.node_id === node_id);
  const ask = (row: Row | undefined, who: string, fields: object) => {
    const me = school.accounts.find(({ authorId }) => authorId === who);
    try {
      row?.answer({ school, me, fields } as never);
    } catch (error) {
      return (error as Error).message;
    }
  };
  const call = (row: 'keep' | 'handIn' | 'mark', who: string, fields: object) =>
    ask(answerService.rows[`POST survey/answer/${row}`], who, fields);
  const handIn = (who: string, node_id: string, key: string, given: object = sheet) =>
    call('handIn', who, { group_id: 'math', node_id, key, sheet: given });
  const write = (who: string, node_id: string, words: string) =>
    call('keep', who, { group_id: 'math', node_id, sheet: { 'question-2': [words] } });
  /** A teacher gives points for the second question, or sends the work back. */
  const mark = (who: string, node_id: string, user_id: string, given: number | 'back') => {
    const finish_time = taskOn(node_id)?.done.find((done) => done.user_id === user_id)?.finish_time;
    const points = { 'question-1': ['50'], 'question-2': [String(given)] };
    const about = { group_id: 'math', node_id, user_id, finish_time };
    return call('mark', who, { ...about, sheet: given === 'back' ? { sentBack: ['1'] } : points });
  };
  const change = (path: string, fields: object) =>
    ask(taskService.rows[`POST resource/task/${path}`], TEACHER, { group_id: 'math', ...fields });
  return { school, taskOn, call, handIn, write, mark, change };
}

test('a paper is handed in as often as its task allows; one that was sent twice counts once', () => {
  const { taskOn, handIn } = open();
  expect(handIn(MING, 'math-homework', 'a', {})).toBe('还没有作答');
  const answers = ['a', 'a', 'b', 'c'].map((key) => handIn(MING, 'math-homework', key));
  expect(answers).toEqual([undefined, undefined, undefined, '提交次数已用完']);
  expect(taskOn('math-homework')?.done.filter(({ user_id }) => user_id === MING)).toMatchObject([{ times: 2 }]);
});

test('papers come in time, or late from those who have handed in nothing yet', () => {
  const { taskOn, handIn } = open();
  expect(handIn(MING, 'math-exam', 'a')).toBe('答题尚未开始');
  expect(handIn(TEACHER, 'math-homework', 'a')).toBe('没有权限作答');
  expect(handIn(HONG, 'math-self', 'a')).toBe('答题已截止');
  Object.assign(taskOn('math-self') ?? {}, { is_allow_after_submitted: true });
  expect([handIn(MING, 'math-self', 'a'), handIn(HONG, 'math-self', 'b')]).toEqual(['答题已截止', undefined]);
});

test('a teacher marks what they have read, within the scores; then nothing more is handed in unless it was sent back', () => {
  const { taskOn, call, handIn } = open();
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
  expect(handIn(HONG, 'math-homework', 'a')).toBe('已被批改，不支持作答');

  const back = {
    group_id: 'math',
    node_id: 'math-homework',
    user_id: HONG,
    finish_time: read,
    sheet: { sentBack: ['1'] },
  };
  expect(call('mark', TEACHER, back)).toBeUndefined();
  expect(handIn(HONG, 'math-homework', 'a')).toBeUndefined();
  expect(mark(TEACHER, '5')).toBe('学生重新提交了答卷，请刷新后批改');
});

test('results come out once the time is over and all is marked, for what was published in class, too', () => {
  const { taskOn } = open();
  const task = newTask({ ...taskOn('math-test'), push_paper: { answer_visible: '4' } } as Task);
  const marked = { ...task, done: task.done.map((done) => ({ ...done, marks: {} })) };
  expect([task, marked, { ...marked, end_time: instant(1) }].map(isResultOut)).toEqual([false, true, false]);
});

describe('what somebody was writing when the time was over', () => {
  const node_id = 'math-homework';
  const end = { node_id, task_id: `task-${node_id}` };

  test('is handed in for them; if they get more time they may go on, and it happens again', () => {
    const { school, taskOn, handIn, write, change } = open();
    const mine = () => taskOn(node_id)?.done.filter(({ user_id }) => user_id === MING);
    write(MING, node_id, '越来越');
    write(HONG, node_id, '改一改'); // has handed in
    handInForAll(school);
    expect(mine()).toEqual([]);
    change('end', end);
    handInForAll(school);
    const { end_time } = taskOn(node_id) ?? {};
    expect(mine()).toMatchObject([{ answers: { 'question-2': ['越来越'] }, finish_time: end_time }]);
    expect(taskOn(node_id)?.done[0]?.answers).not.toHaveProperty('question-2', ['改一改']);
    expect(handIn(MING, node_id, 'a')).toBe('答题已截止，已自动提交');

    Object.assign(taskOn(node_id) ?? {}, { end_time: instant(1) });
    write(MING, node_id, '越来越近');
    change('end', end);
    handInForAll(school);
    expect(mine()).toMatchObject([{ answers: { 'question-2': ['越来越近'] } }]);
  });

  test('is also handed in when only their own time was over; nothing more is taken then', () => {
    const { school, taskOn, handIn, write } = open();
    const task = taskOn(node_id);
    Object.assign(task ?? {}, { push_paper: { is_limit_time: 2, limit_time: 1 } });
    write(MING, node_id, '越来越');
    const minutesAgo = (count: number) => instant(-count / 24 / 60);
    Object.assign(task?.sheets[0] ?? {}, { begun_at: minutesAgo(1.5), written_at: minutesAgo(1) });
    expect(handIn(MING, node_id, 'a')).toBe('答题已截止');
    handInForAll(school);
    expect(task?.done.map(({ user_id }) => user_id)).toEqual([HONG, MING]);
  });

  test('is left to those who may still hand in late', () => {
    const { school, taskOn, handIn, write } = open();
    Object.assign(taskOn('math-self') ?? {}, { is_allow_after_submitted: true });
    write(HONG, 'math-self', '越来越');
    handInForAll(school);
    expect(taskOn('math-self')?.done).toHaveLength(1);
    expect(handIn(HONG, 'math-self', 'a')).toBeUndefined();
  });
});

describe('a class that has one work', () => {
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
  ])('hands in what was written last when its time is over, %s', (_, about) => {
    const { school, task, write } = openJoint(about);
    write(MING, node_id, '早');
    write(HONG, node_id, '晚');
    const [first, second] = task.sheets;
    Object.assign(first ?? {}, { begun_at: minutesAgo(12), written_at: minutesAgo(5) });
    Object.assign(second ?? {}, { begun_at: minutesAgo(9), written_at: minutesAgo(4) });
    handInForAll(school);
    Object.assign(second ?? {}, { begun_at: minutesAgo(11) });
    task.end_time = minutesAgo(0);
    handInForAll(school);
    handInForAll(school);
    expect(task.done).toMatchObject([{ user_id: HONG, answers: { 'question-2': ['晚'] } }]);
  });

  test('all of it hear that one has handed in, and that the work came back', () => {
    const { school, handIn, mark } = openJoint();
    const told = (code: number) => school.events.filter(({ body }) => body.msgCode === code).length;
    const returned = () =>
      school.messages.filter(({ event }) => event.body.msgCode === EVENT.answersReturned).map(({ user_id }) => user_id);
    const before = { finished: told(EVENT.subgroupTaskFinished), returned: returned().length };
    handIn(MING, node_id, 'a');
    expect(told(EVENT.subgroupTaskFinished)).toBe(before.finished + 1);
    mark(TEACHER, node_id, MING, 'back');
    expect(returned().slice(before.returned)).toEqual(expect.arrayContaining([MING, HONG]));
  });
});

test('who was given their work back after the end does it again, once', () => {
  const { taskOn, handIn, mark } = open();
  expect(handIn(MING, 'math-test', 'a')).toBe('答题已截止');
  expect(mark(TEACHER, 'math-test', MING, 'back')).toBeUndefined();
  expect(['a', 'b'].map((key) => handIn(MING, 'math-test', key))).toEqual([undefined, '答题已截止']);
  expect(taskOn('math-test')?.done).toHaveLength(2);
});

test('the mean of several teachers counts, else the last marks; a new way of marking starts anew', () => {
  const { taskOn, mark, change } = open();
  const marks = () => taskOn('math-test')?.done[0]?.marks;
  const markBoth = () => {
    mark(TEACHER, 'math-test', MING, 40);
    mark(ASSISTANT, 'math-test', MING, 10);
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
])('answering ends with its results: %s', (is_changed, isOut) => {
  const { taskOn, change } = open();
  const task = taskOn('math-homework') as Task;
  task.push_paper = { answer_visible: 3, answer_visible_time: instant(1) };
  change('end', { node_id: task.node_id, task_id: task.id, is_changed });
  expect(isResultOut(task)).toBe(isOut);
});
