/*
 * Tests what the pages `answered` and `answering` show, to whom and when: whether questions are
 * visible, which version of an answer counts, and until when there is time. Each case opens a new
 * school, so changes to its records don't reach the next one. The tests alter those records
 * directly or send requests to the answer service, then render a page and search its text.
 */
import { openSchool } from '../openSchool';
import { instant, type Task } from '../records/tasks';
import { answerService, limitOf, sheetBy } from '../services/answers';
import { requestsTo } from '../testRequests';
import { answered, answering } from './questions';

/** A new school, and whether one of its pages shows somebody the questions of a set. */
function open(id: string, nickname?: string) {
  const school = openSchool();
  // Without a nickname nobody is found, and `me` stays undefined like that of a reader who isn't
  // signed in. A misspelt nickname would do the same without any error.
  const me = school.accounts.find((account) => account.nickname === nickname);
  const node = school.resources.find((resource) => resource.id === id);
  if (!node) throw new Error('no such question set');
  // One question's wording stands for the whole set.
  const shows = async (page: typeof answered) => String(await page(school, node, { me })).includes('说明什么是极限');
  return { school, shows };
}

test.each([
  ['王老师', true],
  ['周督导', true],
  ['陈小明', false],
  ['赵同学', false],
  [undefined, false],
])('whether the questions of a task that has not started show: to %s %s', async (nickname, isShown) => {
  const { shows } = open('math-exam', nickname);
  expect(await shows(answered)).toBe(isShown);
  // Before the start the page for answering shows the questions to nobody, not even to those who
  // can read them on the other page.
  expect(await shows(answering)).toBe(false);
});

test.each([
  ['王老师', true, true],
  ['周督导', true, true],
  ['陈小明', true, false],
  ['赵同学', false, false],
  [undefined, false, false],
])('whether questions without a task show: to %s in class %s, afterwards %s', async (nickname, inClass, afterwards) => {
  const { school, shows } = open('math-quiz', nickname);
  // The first round runs with the live class that the school opens with. It ends by removing all
  // live classes, so the second round sees the time afterwards.
  for (const isShown of [inClass, afterwards]) {
    expect([await shows(answered), await shows(answering)]).toEqual([isShown, isShown]);
    school.liveClasses = [];
  }
});

/** Those who now have the task together with the class to which somebody was moved. */
const moved = { assign_to_type: 2, assign_to_ids: ['math-1'], finish_type: 2 };
/**
 * Work handed in for the new group by a classmate, not by the reader, 1004.
 */
const ofClass = { user_id: '1005', group: 'math-1', finish_time: instant(), answers: { 'question-2': ['同学写的'] } };

const marked = { 'question-1': 50, 'question-2': 20 };
// Every row starts with a first version handed in and a second one only kept. While handing in is
// possible, the kept version fills the field and the other stands below; once it isn't, they
// change places. In the last row the group's work counts as the last one handed in, and the
// reader's own moves to the label for work from before the change of group.
test.each([
  ['can still be handed in', () => {}, '第二稿', '上次提交：第一稿'],
  ['is over', (task: Task) => Object.assign(task, { end_time: instant() }), '第一稿', '未提交：第二稿'],
  ['was taken back', (task: Task) => Object.assign(task, { assign_to_type: 1 }), '第一稿', '未提交：第二稿'],
  ['was marked', ({ done }: Task) => Object.assign(done.at(-1) ?? {}, { marks: marked }), '第一稿', '未提交：第二稿'],
  ['has another group', (task: Task) => Object.assign(task, moved, { done: [] }), '第二稿', '上次提交：第一稿'],
  [
    'has a group that was done',
    (task: Task) => Object.assign(task, moved, { done: [ofClass] }),
    '第二稿',
    '上次提交：同学写的 换组前提交：第一稿',
  ],
])('an answer sheet that %s shows what counts, and below it what else was written', async (_, change, shown, below) => {
  const school = openSchool();
  const request = requestsTo([answerService]);
  const send = (path: string, number: number, words: string) =>
    request(school, '1004', `POST survey/answer/${path}`, {
      ...{ group_id: 'math', node_id: 'math-homework', device: 'phone', change: number },
      sheet: { 'question-2': [words] },
    });
  // The order matters: the kept version has to be newer than the one handed in, hence also the
  // rising change numbers.
  send('handIn', 1, '第一稿');
  send('keep', 2, '第二稿');
  // Applied only now, so that both versions are stored while the task is still open.
  change(school.tasks.find(({ node_id }) => node_id === 'math-homework') as Task);
  const me = school.accounts.find(({ authorId }) => authorId === '1004');
  const node = school.resources.find(({ id }) => id === 'math-homework');
  const page = String(node && (await answering(school, node, { me })));
  // With the closing tag included, this matches what the field contains, not the same words
  // elsewhere on the page.
  expect(page).toContain(`>${shown}</textarea>`);
  expect(page.match(/(上次提交|未提交|换组前提交)：[^<]*/g)?.join(' ')).toBe(below);
});

// The limit is 10 minutes. An end in 5 minutes comes first and wins; with 15 the limit does; with
// -5 the end has passed, but late work is allowed, so the limit counts again.
test.each([
  ['the end', 5, (task: Task) => task.end_time],
  ['their time limit, if the end is later', 15, (task: Task) => limitOf(task, sheetBy(task, '1004'))],
  ['their time limit, if they are late', -5, (task: Task) => limitOf(task, sheetBy(task, '1004'))],
])('whoever begins reads that they have until %s', async (_, minutes, until) => {
  const school = openSchool();
  const me = school.accounts.find(({ authorId }) => authorId === '1004');
  const task = school.tasks.find(({ node_id }) => node_id === 'math-homework') as Task;
  const node = school.resources.find(({ id }) => id === 'math-homework');
  const push_paper = { is_limit_time: 2, limit_time: 10 };
  // `instant` is given days here, so minutes are divided by 24 and 60: 15 minutes are about 0.0104
  // days.
  Object.assign(task, { end_time: instant(minutes / 24 / 60), push_paper, is_allow_after_submitted: true });
  const page = String(node && (await answering(school, node, { me })));
  // `until` runs after the page is built and so reads the sheet as the visit left it.
  expect(page).toContain(`限时10分钟，请在<time datetime="${until(task)}"></time>前提交`);
});

test('the time limit of work that was sent back starts with its first change, not with an open page', async () => {
  const school = openSchool();
  const request = requestsTo([answerService]);
  const about = { group_id: 'math', node_id: 'math-homework' };
  const me = school.accounts.find(({ authorId }) => authorId === '1004');
  const task = school.tasks.find(({ node_id }) => node_id === about.node_id) as Task;
  const node = school.resources.find(({ id }) => id === about.node_id);
  // Opens the page as the student and returns the limit that holds afterwards. The page must
  // mention the 10 minutes every time, even when no limit is running yet.
  const visit = async () => {
    expect(String(node && (await answering(school, node, { me })))).toContain('限时10分钟');
    return limitOf(task, sheetBy(task, '1004'));
  };
  const write = (path: string, change: number) =>
    request(school, '1004', `POST survey/answer/${path}`, {
      ...{ ...about, device: 'phone', change },
      sheet: { 'question-2': [`第${change}稿`] },
    });
  task.push_paper = { is_limit_time: 2, limit_time: 10, repetition_num: 1 };
  expect(await visit()).toBeDefined();
  write('handIn', 1);
  // The teacher's request below names the work by its finish time, so this is read after handing
  // in.
  const { finish_time } = task.done.at(-1) ?? {};
  request(school, '1001', 'POST survey/answer/mark', {
    ...{ ...about, user_id: '1004', finish_time },
    sheet: { sentBack: ['1'] },
  });
  // Opening the page after the work came back must not start the clock; only the change kept next
  // does.
  expect(await visit()).toBeUndefined();
  write('keep', 2);
  expect(await visit()).toBeDefined();
});
