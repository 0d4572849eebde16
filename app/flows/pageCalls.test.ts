import { AuthActions } from '#/actions';
import type { Given, PageCall } from '#/domain/pageCalls';
import { record } from '#/domain/read';
import { HomeApi } from '#/net/api';
import { storage } from '#/platform/storage';
import { keptDraft } from '#/session/records';
import { put } from '#/session/session';
import { signOutInPlace } from '#/session/signOut';
import { startAs, until } from '../../test/app';
import { school } from '../../test/school';
import { localPageHandlers } from './pageCalls';

const ask = <Name extends PageCall>(name: Name, fields: Given<Name>) =>
  localPageHandlers.onAsk({ name, fields: fields as never });
const note = { node_id: 'math-note', group_id: 'math', type: 'course' } as const;
const withLine = (text: string, line: string) => {
  const { blocks, ...rest } = JSON.parse(text);
  return JSON.stringify({ ...rest, blocks: [...blocks, { type: 'paragraph', text: line }] });
};
const read = async () => ((await ask('note', note)) as { content: string }).content;
const save = (content: string) => ask('saveNote', { ...note, content });

test('of many versions the newest is stored last, and who reads meanwhile gets that one', async () => {
  await startAs('13800000001');
  await school.delay('resource/updateResource', 300);
  const first = save('一');
  await until(async () => (await school.requests('resource/updateResource')).length);
  const versions = [first, ...['一二', '一二三'].map(save)];
  expect(await ask('note', note)).toEqual({ content: '一二三' });
  expect(await Promise.all(versions)).toEqual(['一二三', '一二三', '一二三']);
  const sent = await school.requests('resource/updateResource');
  expect(sent.map(({ body }) => (body as { content: string }).content)).toEqual(['一', '一二三']);
});

test.each([
  ['an outage', { status: 502, body: '<html>' }],
  ['an answer that was lost', { unheard: true }],
])('after %s a text arrives by itself, once, beside what others have stored meanwhile', async (_, trouble) => {
  await startAs('13800000001');
  const known = await read();
  await school.fail('resource/updateResource', trouble);
  const saving = ask('saveNote', { ...note, content: withLine(known, '我的'), known });
  await until(async () => (await school.requests('resource/updateResource')).length);
  const found = await HomeApi.queryNote(note);
  const stored = found?.success ? found.data.resource.content : '';
  await HomeApi.updateNote({ ...note, content: withLine(stored, '他的') });
  await saving;
  const text = await read();
  expect(text.match(/我的/g)).toHaveLength(1);
  expect(text).toContain('他的');
});

test('what one stores over the words of another who saves at the same instant comes back', async () => {
  await startAs('13800000001');
  const known = await read();
  await ask('saveNote', { ...note, content: withLine(known, '我的'), known });
  await HomeApi.updateNote({ ...note, content: withLine(known, '他的') });
  await until(async () => (await school.requests('resource/updateResource')).length > 2);
  expect(await read()).toBe(withLine(withLine(known, '他的'), '我的'));
});

describe('once a text is stored', () => {
  const looks = async () => (await school.requests('resource/queryResource')).length;
  /** Writes a line, and waits until a look has shown that it is there. */
  async function store() {
    await startAs('13800000001');
    const known = await read();
    const text = withLine(known, '我的');
    await ask('saveNote', { ...note, content: text, known });
    const before = await looks();
    await until(async () => (await looks()) > before);
    return { known, text };
  }

  test("a colleague's older save that was long on its way takes nothing from it", async () => {
    const { known } = await store();
    await HomeApi.updateNote({ ...note, content: withLine(known, '他的') });
    await until(async () => (await school.requests('resource/updateResource')).length > 2);
    expect(await read()).toBe(withLine(withLine(known, '他的'), '我的'));
  });

  test('what a colleague deletes later stays deleted, also when its writer goes on', async () => {
    const { known, text } = await store();
    const later = Date.now() + 60_000;
    jest.spyOn(Date, 'now').mockImplementation(() => later);
    await HomeApi.updateNote({ ...note, content: known });
    await ask('saveNote', { ...note, content: withLine(text, '再写'), known: text });
    jest.restoreAllMocks();
    expect(await read()).toBe(withLine(known, '再写'));
  });
});

test('what could not be sent waits on the device for its writer, and for nobody else', async () => {
  const open = (id: string) => put(AuthActions.setUser({ id }));
  await startAs('13800000001');
  open('1001');
  const known = await read();
  await school.fail('resource/updateResource', { drop: true });
  void ask('saveNote', { ...note, content: withLine(known, '我的'), known });
  await until(async () => (await school.requests('resource/updateResource')).length);
  await signOutInPlace();

  await startAs('13800000002');
  open('1002');
  expect(await read()).toBe(known);
  await signOutInPlace();

  await startAs('13800000001');
  open('1001');
  await until(async () => (await school.requests('resource/updateResource')).length > 1);
  expect(await read()).toBe(withLine(known, '我的'));
});

test('what two windows have left unsent comes together, once', async () => {
  const open = () => put(AuthActions.setUser({ id: '1001' }));
  await startAs('13800000001');
  open();
  const known = await read();
  const left = { place: { kind: 'note', at: note }, sure: known };
  const windows = { '': '第一个窗口', second: '第二个窗口' };
  for (const [id, line] of Object.entries(windows))
    await keptDraft(`texts${id}`, record({}, {})).write({ texts: [{ ...left, text: withLine(known, line) }] });
  await signOutInPlace();

  await startAs('13800000001');
  open();
  await until(async () => (await school.requests('resource/updateResource')).length);
  const text = await read();
  for (const line of Object.values(windows)) expect(text.split(line)).toHaveLength(2);
  await until(async () => !(await storage.names('DRAFT:1001:texts')).length);
});

test.each([
  [{ drop: true }],
  [{ body: { success: true, data: { id: 'math-note' } } }],
  [{ body: { success: true, data: { resource: { content: null } } } }],
])('a note that was not read right is none, for it would be stored as empty: %j', async (trouble) => {
  await startAs('13800000001');
  await school.fail('resource/queryResource', trouble);
  expect(await ask('note', note)).toBeUndefined();
});

test('questions keep all that belongs to them; students may not change any', async () => {
  await startAs('13800000001');
  const paper = { group_id: 'math', paper_id: 'quote-math-quiz' };
  const questions = [
    { id: 'q', type: 9, subQuestions: [{ type: 11, scale: [1, 5], title: undefined }], note: null },
    { id: 'r', type: 1, answer_items: [{ value: '1', answer: true }] },
  ];
  expect(await ask('saveQuestions', { ...paper, questions: questions as never })).toEqual(questions);
  expect(await ask('questions', paper)).toEqual(questions);

  await startAs('13800000011');
  expect(await ask('saveQuestions', { ...paper, questions: [] })).toBeUndefined();
  expect(await save('学生')).toBeUndefined();
});

test('members write the notes of their sub-group', async () => {
  await startAs('13800000011');
  const plan = { node_id: 'group-plan', group_id: 'math', type: 'subgroup' } as const;
  expect(await ask('saveNote', { ...plan, content: '分工' })).toBe('分工');
  expect(await ask('note', plan)).toEqual({ content: '分工' });
});

describe('portraits', () => {
  const subgroup = { group_id: 'math', subgroup_id: 'assigned-1' };
  const schema = { group_id: 'math', schema_id: 'assigned' };

  test('tell what sub-groups have done, and how long their members have studied', async () => {
    await startAs('13800000011');
    await HomeApi.finishActivity({ group_id: 'math', node_id: 'math-project', task_id: 'task-math-project' });
    expect(await ask('schemaPortrait', schema)).toEqual([
      { id: 'assigned-1', name: '第01组', members: 1, done: 1, total: 1 },
      { id: 'assigned-2', name: '第02组', members: 1, done: 0, total: 1 },
    ]);
    expect(await ask('subgroupPortrait', subgroup)).toEqual({
      tasks: [{ id: 'task-math-project', name: '小组项目', done: 1, total: 1 }],
      size: 1,
      minutes: 87,
      members: [
        { id: '1004', name: '陈小明', minutes: 87 },
        { id: 'average', name: '人均', minutes: 87 },
      ],
    });
  });

  test('tell students how the other sub-groups do, too, as far as the school lets them know', async () => {
    await school.change('tasks', 'task-math-project', { assign_to_ids: ['assigned-2'] });
    await startAs('13800000011');
    const others = { id: 'assigned-2', name: '第02组', members: 1 };
    expect(await ask('schemaPortrait', schema)).toMatchObject([{ total: 0 }, { ...others, done: 0, total: 1 }]);

    await school.fail('querySubgroupTaskNotices', { body: { success: false, code: 300403 }, times: 2 });
    expect(await ask('schemaPortrait', schema)).toEqual([expect.anything(), { ...others, done: 0 }]);
  });

  test('tell how a course and its members do; somebody new has done nothing yet', async () => {
    await startAs('13800000001');
    const course = { group_id: 'math' };
    expect(await ask('courseBoard', course)).toMatchObject({
      students: { count: 2, learn_length: 117, learn_spans: expect.arrayContaining([{ name: '1至5小时', count: 1 }]) },
      resources: expect.arrayContaining([{ name: '笔记', count: 1 }]),
    });
    expect(await ask('memberPortrait', { ...course, user_id: '1004', role: '1' })).toMatchObject({
      student: { learn_length: 87 },
      average: { learn_length: 58.5 },
      items: expect.arrayContaining([{ title: '学习时长', score: 26.1, full: 30 }]),
    });
    expect(await ask('memberPortrait', { ...course, user_id: 'new', role: '1' })).toMatchObject({
      student: { learn_length: 0 },
    });
    expect(await ask('memberPortrait', { ...course, user_id: '1001', role: '3' })).toMatchObject({
      teaching: { interaction_count: 5 },
    });
    for (const data of [null, {}]) {
      await school.fail('group/teaching/tip', { body: { success: true, data } });
      expect(await ask('memberPortrait', { ...course, user_id: '1001', role: '3' })).toEqual({ teaching: {} });
    }

    // A student sees their own, and nobody else's.
    await startAs('13800000011');
    expect(await ask('ranking', course)).toBeUndefined();
    expect(await ask('memberPortrait', { ...course, user_id: '1004', role: '1' })).toBeDefined();
    expect(await ask('memberPortrait', { ...course, user_id: '1005', role: '1' })).toBeUndefined();
    expect(await ask('memberPortrait', { ...course, user_id: '1001', role: '3' })).toBeUndefined();
  });

  test('show no figure that could not be had', async () => {
    await startAs('13800000001');
    await school.fail('students/total', { drop: true });
    expect(await ask('subgroupPortrait', subgroup)).toMatchObject({
      minutes: undefined,
      members: [{ name: '人均', minutes: undefined }],
    });
    for (const call of ['schemaPortrait', 'subgroupPortrait'] as const) {
      await school.fail('queryTaskDetails', { drop: true });
      expect(await ask(call, { ...schema, ...subgroup })).toBeUndefined();
    }
  });
});

test('people write their own notes, and read those that others share', async () => {
  await startAs('13800000001');
  const own = { node_id: 'doc-note', group_id: 'null', type: 'document' } as const;
  expect(await ask('saveNote', { ...own, content: '教研' })).toBe('教研');
  expect(await ask('note', own)).toEqual({ content: '教研' });

  const shared = { node_id: 'doc-chapter', group_id: 'null', type: 'shared' } as const;
  expect(await ask('note', shared)).toEqual({ content: expect.stringContaining('第一章') });
  expect(await ask('saveNote', { ...shared, content: '' })).toBeUndefined();
});

test("a course's texts are read as they were saved last; one that can't be had is not empty", async () => {
  await startAs('13800000001');
  const chapter = { group_id: 'math', outline_id: 'math-outline-1' };
  expect(await ask('outline', chapter)).toEqual({ content: expect.stringContaining('极限') });
  expect(await ask('outline', { ...chapter, outline_id: 'gone' })).toBeUndefined();
  expect(await ask('description', { site_id: 'site-math' })).toEqual({ content: '' });
  await school.fail('group/site_id', { body: { success: true, data: { id: 'math', description: { blocks: [] } } } });
  expect(await ask('description', { site_id: 'site-math' })).toBeUndefined();
});
