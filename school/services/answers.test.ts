import { instant, newTask, type Task } from '../records/tasks';
import { openSchool } from '../school';
import { answerService, isResultOut } from './answers';

const MING = '1004';
const HONG = '1005';
const TEACHER = '1001';
const sheet = { 'question-1': ['1'] };

/** A school of its own; each call gives the words of a refusal, or nothing. */
function open() {
  const school = openSchool();
  const taskOn = (node_id: string) => school.tasks.find((task) => task.node_id === node_id);
  const call = (row: 'handIn' | 'mark', who: string, fields: object) => {
    const me = school.accounts.find(({ authorId }) => authorId === who);
    try {
      answerService.rows[`POST survey/answer/${row}`]?.answer({ school, me, fields } as never);
    } catch (error) {
      return (error as Error).message;
    }
  };
  const handIn = (who: string, node_id: string, key: string, given: object = sheet) =>
    call('handIn', who, { group_id: 'math', node_id, key, sheet: given });
  return { taskOn, call, handIn };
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
