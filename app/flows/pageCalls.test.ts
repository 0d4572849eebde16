import type { Given, PageCall } from '#/domain/pageCalls';
import { HomeApi } from '#/net/api';
import { startAs } from '../../test/app';
import { school } from '../../test/school';
import { localPageHandlers } from './pageCalls';

const ask = <Name extends PageCall>(name: Name, fields: Given<Name>) =>
  localPageHandlers.onAsk({ name, fields: fields as never });
const note = { node_id: 'math-note', group_id: 'math', type: 'course' } as const;
const save = (content: string) => ask('saveNote', { ...note, content });

test('of many versions the newest is stored last, and who reads meanwhile gets that one', async () => {
  await startAs('13800000001');
  await school.delay('resource/updateResource', 300);
  const versions = ['一', '一二', '一二三'].map(save);
  expect(await ask('note', note)).toEqual({ content: '一二三' });
  expect(await Promise.all(versions)).toEqual([true, true, true]);
  const sent = await school.requests('resource/updateResource');
  expect(sent.map(({ body }) => (body as { content: string }).content)).toEqual(['一', '一二三']);
});

test('a version that was lost is sent again; lost twice it is told, and the next one arrives', async () => {
  await startAs('13800000001');
  await school.fail('resource/updateResource', { drop: true });
  expect(await save('子')).toBe(true);
  await school.fail('resource/updateResource', { drop: true, times: 2 });
  expect(await save('甲')).toBe(false);
  expect(await save('乙')).toBe(true);
  expect(await ask('note', note)).toEqual({ content: '乙' });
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
  expect(await ask('saveQuestions', { ...paper, questions: questions as never })).toBe(true);
  expect(await ask('questions', paper)).toEqual(questions);

  await startAs('13800000011');
  expect(await ask('saveQuestions', { ...paper, questions: [] })).toBe(false);
  expect(await save('学生')).toBe(false);
});

test('members write the notes of their sub-group', async () => {
  await startAs('13800000011');
  const plan = { node_id: 'group-plan', group_id: 'math', type: 'subgroup' } as const;
  expect(await ask('saveNote', { ...plan, content: '分工' })).toBe(true);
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
  expect(await ask('saveNote', { ...own, content: '教研' })).toBe(true);
  expect(await ask('note', own)).toEqual({ content: '教研' });

  const shared = { node_id: 'doc-chapter', group_id: 'null', type: 'shared' } as const;
  expect(await ask('note', shared)).toEqual({ content: expect.stringContaining('第一章') });
  expect(await ask('saveNote', { ...shared, content: '' })).toBe(false);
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
