/*
 * Plays the part of the pages inside the app: sends their calls through `localPageHandlers.onAsk`
 * and compares the answers with what the test school has received and stored. A save is answered
 * before the school has the text, so the tests wait for requests or for the stored text to change.
 * Unsent texts are kept as drafts for each user and outlive a sign-out, so a test has to get rid
 * of its own drafts, or the next one would send them. The portraits at the end only read figures.
 */
import { AppState } from 'react-native';
import { AuthActions } from '#/actions';
import { applyPatch, createPatch, type Patch } from '#/domain/diff';
import type { EvaluationRequest } from '#/domain/evaluation';
import type { CallPayload, NotePlace, PageCall } from '#/domain/pageCalls';
import type { Question } from '#/domain/questions';
import { record } from '#/domain/read';
import { HomeApi, QMApi } from '#/net/api';
import { storage } from '#/platform/storage';
import { getRouter } from '#/session/navigation';
import { hasDrafts, storedDraft } from '#/session/records';
import { dispatch, readState } from '#/session/session';
import { loginOut } from '#/session/signOut';
import { startAs, waitForIdle, waitForToast, waitUntil } from '../../test/app';
import { mockNavigator } from '../../test/mockNavigator';
import { school } from '../../test/school';
import { localPageHandlers } from './pageCalls';
import { detachTexts, onSaveStateChange, saveProblemOn, sendDraft, waitUntilSaved } from './texts/saving';
import './texts/refusals';

// Copying has to succeed here, or `copyWithToast` would show the toast for a failure instead of
// the one that the test of the deleted note waits for.
jest.mock('expo-clipboard', () => ({ setStringAsync: async () => true }));
// Registered while the modules load: each test begins with empty mocks.
const appStateHandlers = jest.mocked(AppState.addEventListener).mock.calls.map(([, handler]) => handler);

/**
 * The type parameter ties the fields to the name of the call, so the compiler still checks them in
 * each test; the cast concerns just the handler's own parameter.
 */
const ask = <Name extends PageCall>(name: Name, fields: CallPayload<Name>) =>
  localPageHandlers.onAsk({ name, fields: fields as never });
const note = { node_id: 'math-note', group_id: 'math', type: 'course' } as const;
/**
 * Works only for a text that is JSON with a list of `blocks`; the plain texts such as `一` would
 * throw here. The other keys are kept and `blocks` comes last, which can matter where tests
 * compare whole strings.
 */
const withLine = (text: string, line: string) => {
  const { blocks, ...rest } = JSON.parse(text);
  return JSON.stringify({ ...rest, blocks: [...blocks, { type: 'paragraph', text: line }] });
};
/**
 * If the note can't be loaded, `ask` gives undefined and this throws, so a test can't go on with a
 * missing text by mistake.
 */
const read = async () => ((await ask('note', note)) as { content: string }).content;
/**
 * Sends the whole text together with the patch that leads to it from `before`; without `before`
 * there is no such patch. The answer is a patch, too, and applies to the text just sent: the
 * result is what the page should show now, including what others have written.
 */
const save = async (content: string, before?: string, place: NotePlace = note) => {
  const written = { content, before: before === undefined ? before : createPatch(before, content) };
  return applyPatch(content, (await ask('saveNote', { ...place, ...written })) as Patch);
};
/** A colleague saves this text. */
const writeElsewhere = (content: string) => HomeApi.updateNote({ ...note, content });
/**
 * The texts in the order in which they were sent. An empty list has length 0, which keeps
 * `waitUntil` waiting.
 */
const sentNotes = async () =>
  (await school.requests('resource/updateResource')).map(({ body }) => (body as { content: string }).content);

test('the newest version is saved last, and is returned to a page that reads before that', async () => {
  await startAs('13800000001');
  // Keeps the first save under way while the next two versions and the read arrive.
  await school.delay('resource/updateResource', 300);
  await save('一');
  await waitUntil(async () => (await sentNotes()).length);
  for (const version of ['一二', '一二三']) expect(await save(version)).toBe(version);
  expect(await ask('note', note)).toEqual({ content: '一二三' });
  await waitUntil(async () => (await sentNotes()).length > 1);
  // `一二` is missing, since `一二三` replaced it while the first request was still unanswered.
  // Versions don't queue up: just the newest one follows.
  expect(await sentNotes()).toEqual(['一', '一二三']);
});

test.each([
  ['an outage', { status: 502, body: '<html>' }],
  ['an answer that was lost', { unheard: true }],
])('after %s a text is saved by a retry, once, together with what others have saved meanwhile', async (_, trouble) => {
  await startAs('13800000001');
  const before = await read();
  await school.fail('resource/updateResource', trouble);
  await save(withLine(before, '我的'), before);
  // The colleague must not write before the first attempt has reached the school, or there would
  // be no failed save to combine with the colleague's text.
  await waitUntil(async () => (await sentNotes()).length);
  const found = await HomeApi.queryNote(note);
  // Builds on what the school holds at this moment. If it stored the text and just the answer was
  // lost, the user's line may already be in it, and the retry must not add it again.
  await writeElsewhere(withLine(found?.success ? found.data.resource.content : '', '他的'));
  const text = await waitUntil(async () => {
    const stored = await read();
    // Either order will do, as the merge may put either line first.
    return /我的.*他的|他的.*我的/.test(stored) && stored;
  });
  expect(text.match(/我的/g)).toHaveLength(1);
  // A draft that is still stored would be sent in the next test.
  await waitUntil(async () => !(await hasDrafts()));
});

test('an open page receives what others write while it polls', async () => {
  await startAs('13800000001');
  const before = await read();
  // A save with equal texts changes nothing, but its answer still brings news. This is how an open
  // page polls.
  await save(before, before);
  await writeElsewhere(withLine(before, '他的'));
  await waitUntil(async () => (await save(before, before)) === withLine(before, '他的'));
});

test('what a colleague says in other words, seconds after it was written, does not come back', async () => {
  await startAs('13800000001');
  const before = await read();
  await save(withLine(before, '请大家预习'), before);
  const sent = await waitUntil(async () => (await sentNotes()).find((text) => text.includes('请大家预习')));
  // Edits the very text that was sent, so the colleague's version replaces the user's line instead
  // of merely lacking it. A merge that took the line for unsaved would add it again beside the new
  // wording.
  await writeElsewhere(sent.replace('请大家预习', '先看第三章'));
  const text = await waitUntil(async () => {
    const stored = await read();
    return stored.includes('先看第三章') && stored;
  });
  expect(text).not.toContain('请大家预习');
});

test('deleted words do not come back when a third person has written over them meanwhile', async () => {
  await startAs('13800000001');
  const before = await read();
  // Adds a list `saves` to the stored text. The second write lists just `second`, because its text
  // lacks the line of `first`; the last write holds both lines and lists both.
  const writeAs = (text: string, ...saves: string[]) => writeElsewhere(JSON.stringify({ ...JSON.parse(text), saves }));
  await writeAs(withLine(before, '预习，带书'), 'first');
  const known = await waitUntil(async () => {
    const text = await save(before, before);
    return text.includes('带书') && text;
  });
  // The page deletes `，带书` from the line, so `预习` must remain of it, whatever the others store
  // afterwards.
  await save(known.replace('，带书', ''), known);
  await writeAs(withLine(before, '考试'), 'second');
  const reads = async () => (await school.requests('resource/queryResource')).length;
  const earlier = await reads();
  // Two more reads have to happen before the next write. Otherwise the text without the line could
  // be replaced before the app has seen it, and the test would skip the case it is about.
  await waitUntil(async () => (await reads()) > earlier + 1);
  await writeAs(withLine(withLine(before, '预习，带书'), '考试'), 'second', 'first');
  // The closing quote belongs to the JSON: `预习"` matches a line that ends there, but not `预习，带书`.
  await waitUntil(async () => (await sentNotes()).at(-1)?.includes('预习"'));
  await waitUntilSaved(note.node_id);
  // The exact comparison proves three things: the deletion holds, the third person's line stays,
  // and the page sees nothing of the `saves` added above.
  expect(await read()).toBe(withLine(withLine(before, '预习'), '考试'));
});

test.each([
  ['its page closes', () => detachTexts(getRouter().key as string)],
  ['the app goes to the background', () => appStateHandlers.forEach((handler) => void handler('background'))],
])('a word that is still being composed is sent only once %s', async (_, leave) => {
  await startAs('13800000001');
  const before = await read();
  const finished = withLine(before, '预习');
  const composed = withLine(before, '预习dao');
  await save(finished, before);
  // The patch starts from `finished`, the text that the page sent last, and not from the text that
  // was loaded.
  await ask('saveNote', { ...note, content: composed, before: createPatch(finished, composed), isComposing: true });
  const sent = async () => (await sentNotes()).join();
  await waitUntil(async () => (await sent()).includes('预习'));
  // The wait above can't tell the two versions apart, since `预习dao` contains `预习` as well. This
  // line shows that the unfinished word was held back.
  expect(await sent()).not.toContain('dao');
  leave();
  await waitUntil(async () => (await sent()).includes('预习dao'));
  // Leaves no draft behind for the next test.
  await waitUntilSaved(note.node_id);
});

test('a user whose note was deleted is told, and can copy the text, which stays while its page is open', async () => {
  mockNavigator();
  await startAs('13800000001');
  const before = await read();
  // Deletes the note at the school while the page still has it open, so the next save is refused
  // for good and a retry is no help.
  await HomeApi.delResource(note);
  await save(withLine(before, '我的'), before);
  const { title, content, actions } = await waitUntil(() => {
    const { alertDialog } = readState(({ home }) => home);
    return alertDialog.visible && alertDialog;
  });
  // `offerLostText` removes a full stop at the end of the reason before it adds its own, so the
  // message has just one there.
  expect([title, content]).toEqual(['内容无法保存', '资源不存在。您可以复制写好的内容，保存到别处。']);
  expect(saveProblemOn('here')).toBe('refused');
  // The last action is the button for copying; the one for closing comes first.
  actions.at(-1)?.onPress?.();
  await waitForToast('已复制');
  // The refused text is kept as long as its page is open, so the page has to close here, or the
  // text would remain for later tests.
  detachTexts('here');
});

test('an unsaved text stays on the device until the same user is back, and no other user sees it', async () => {
  // Drafts are stored under the user's id, so the id has to be set before a text can be kept or
  // found again.
  const open = (id: string) => dispatch(AuthActions.setUser({ id }));
  await startAs('13800000001');
  open('1001');
  const known = await read();
  await school.fail('resource/updateResource', { drop: true });
  const saved = withLine(known, '我的'.repeat(1000));
  await save(saved, known);
  await waitUntil(async () => (await sentNotes()).length);
  loginOut();
  // The page stays open until the app has restarted.
  const written = withLine(saved, '还有');
  // Typed after the sign-out, yet it has to join the draft of user 1001, whose page this still is.
  await save(written, saved);

  await startAs('13800000002');
  open('1002');
  expect(await read()).toBe(known);
  loginOut();

  await startAs('13800000001');
  open('1001');
  // The count goes on across restarts. The first request is the one that was dropped before the
  // sign-out, so a second one means that the draft was sent again.
  await waitUntil(async () => (await school.requests('resource/updateResource')).length > 1);
  expect(await read()).toBe(written);
});

test('a form that the school has refused is sent when it opens again, and not at each start', async () => {
  const start = async () => {
    await startAs('13800000011');
    dispatch(AuthActions.setUser({ id: '1004' }));
  };
  await start();
  const asked = {
    evaluatedSiteId: 'site-math',
    evaluatedUserId: '9001',
    evaluationActivityId: 'evaluation-middle',
    evaluationSystemId: 'system-1',
    evaluationTemplateId: 'template-1',
    participationUserId: '9004',
    termCode: '2026-09',
  } as EvaluationRequest;
  const sent = async () => (await school.requests('saveParticipationEvaluationResult')).length;
  // The school does answer, but with an error code and a message. That counts as a refusal, which
  // is shown to the user, and not as an outage, after which the app would retry.
  await school.fail('saveParticipationEvaluationResult', { body: { code: 500, msg: '不在评教时间内' } });
  const form = { kind: 'form', at: { form_id: 'evaluation', schoolId: '1', asked } } as const;
  sendDraft(form, { advice: '很好', detailList: [] }, { advice: '', detailList: [] });
  await waitForToast('不在评教时间内');
  loginOut();

  await start();
  await waitForIdle();
  // The one request is the refused one from before the restart. Waiting until the app is idle
  // gives a wrong second attempt the time to show up.
  expect(await sent()).toBe(1);
  // Asking for the form by its `form_id` makes the refused draft go out again, as the result read
  // below confirms.
  await waitUntilSaved('evaluation');
  const stored = await QMApi.getEvaluationResult(asked, { schoolId: '1' });
  expect(stored).toMatchObject({ data: { advice: '很好' } });
});

test('the unsaved texts of two closed windows are merged, each of them once', async () => {
  const open = () => dispatch(AuthActions.setUser({ id: '1001' }));
  await startAs('13800000001');
  open();
  const known = await read();
  const place = { kind: 'note', at: note };
  // A draft holds the last text known to be sent, followed by the unsent one. The difference
  // between them is the user's own change, so both windows can be merged from the same start.
  const stepsTo = (text: string) => [
    { text: known, isSent: true },
    { text, isSent: false },
  ];
  // The keys become part of the drafts' names, `texts` and `textssecond`. Both begin with the
  // prefix that the last line of the test searches for.
  const windows = { '': '第一个窗口', second: '第二个窗口' };
  for (const [id, line] of Object.entries(windows))
    await storedDraft(`texts${id}`, record({}, {})).write({
      texts: [{ place, steps: stepsTo(withLine(known, line)) }],
    });
  loginOut();

  await startAs('13800000001');
  open();
  await waitUntil(async () => (await school.requests('resource/updateResource')).length);
  const text = await read();
  // Splitting at a line gives two parts only if it occurs exactly once: one part would mean that
  // it was lost, three that it was merged twice.
  for (const line of Object.values(windows)) expect(text.split(line)).toHaveLength(2);
  await waitUntil(async () => !(await storage.names('DRAFT:1001:texts')).length);
});

// The cases are no answer, an answer without a `resource`, and a `resource` without its content.
// The last two report success, so that alone doesn't prove that a text has arrived.
test.each([
  [{ drop: true, times: 2 }],
  [{ body: { success: true, data: { id: 'math-note' } } }],
  [{ body: { success: true, data: { resource: {} } } }],
])(
  'a note that could not be loaded is undefined, not empty, or the page would save it as empty: %j',
  async (trouble) => {
    await startAs('13800000001');
    await school.fail('resource/queryResource', trouble);
    expect(await ask('note', note)).toBeUndefined();
  },
);

test('questions keep all of their fields; students cannot change them', async () => {
  await startAs('13800000001');
  const paper = { group_id: 'math', paper_id: 'quote-math-quiz' };
  // The fields cover nested questions, a list of numbers, null and undefined. `toEqual` ignores a
  // field that is undefined, but `note: null` has to come back as null.
  const questions = [
    { id: 'q', type: 9, subQuestions: [{ type: 11, scale: [1, 5], title: undefined }], note: null },
    { id: 'r', type: 1, answer_items: [{ value: '1', answer: true }] },
  ];
  expect(await ask('saveQuestions', { ...paper, questions: questions as never })).toEqual(questions);
  expect(await ask('questions', paper)).toEqual(questions);
  loginOut();

  await startAs('13800000011');
  await ask('saveQuestions', { ...paper, questions: questions.slice(1) as never });
  await save('学生');
  // The student's note does reach the school, which doesn't store it. Waiting for it also gives
  // the questions saved before it time to be sent, if they were.
  await waitUntil(async () => (await sentNotes()).length);
  expect(await HomeApi.queryPaper(paper)).toMatchObject({ success: false });
  // The student can't read the paper to compare it, so the requests are counted: the one found is
  // the teacher's, and the student's questions were not sent.
  expect(await school.requests('survey/updatePaper')).toHaveLength(1);
  expect(JSON.stringify(await HomeApi.queryNote(note))).not.toContain('学生');
});

test('questions whose empty fields are null are merged like all others, even if a listener throws', async () => {
  jest.spyOn(console, 'error').mockImplementation();
  const unsubscribe = onSaveStateChange(() => {
    throw new Error('broken');
  });
  await startAs('13800000001');
  const paper = { group_id: 'math', paper_id: 'quote-math-quiz' };
  // Hides the function of the same name above and writes to the paper instead of the note. The
  // null fields are what the merge has to cope with.
  const writeElsewhere = (fields: object) =>
    HomeApi.updatePaper({
      ...paper,
      questions: [{ id: 'q', type: 6, title: null, answer_items: null, subQuestions: null, ...fields } as never],
    });
  await writeElsewhere({});
  const before = (await ask('questions', paper)) as Question[];
  await ask('saveQuestions', { ...paper, questions: before.map((one) => ({ ...one, title: '我的' })), before });
  await writeElsewhere({ score: 9 });
  await waitUntilSaved(paper.paper_id);
  // The title comes from the page and the score from the colleague, so neither save has
  // overwritten the other.
  expect(await HomeApi.queryPaper(paper)).toMatchObject({ data: { questions: [{ title: '我的', score: 9 }] } });
  // Otherwise the listener would go on throwing in the tests that follow.
  unsubscribe();
});

test('members can edit the notes of their sub-group', async () => {
  // The same account could not change the course's note above; the type `subgroup` makes the
  // difference.
  await startAs('13800000011');
  const plan = { node_id: 'group-plan', group_id: 'math', type: 'subgroup' } as const;
  expect(await save('分工', undefined, plan)).toBe('分工');
  expect(await ask('note', plan)).toEqual({ content: '分工' });
});

describe('portraits', () => {
  const subgroup = { group_id: 'math', subgroup_id: 'assigned-1' };
  const schema = { group_id: 'math', schema_id: 'assigned' };

  test('show the finished tasks of sub-groups, and the learning times of their members', async () => {
    await startAs('13800000011');
    // Finishing the task as the only member of the first sub-group gives it `done: 1`, while the
    // second stays at 0.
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

  test('show students the other sub-groups, too, as far as the server allows that', async () => {
    // With the task assigned to the second sub-group alone, the first has a total of 0.
    await school.change('tasks', 'task-math-project', { assign_to_ids: ['assigned-2'] });
    await startAs('13800000011');
    const others = { id: 'assigned-2', name: '第02组', members: 1 };
    expect(await ask('schemaPortrait', schema)).toMatchObject([{ total: 0 }, { ...others, done: 0, total: 1 }]);

    // The refused figure is left out, while the rest of the sub-group's entry remains. `toEqual`
    // makes no difference between a missing `total` and an undefined one.
    await school.fail('querySubgroupTaskNotices', { body: { success: false, code: 300403 }, times: 2 });
    expect(await ask('schemaPortrait', schema)).toEqual([expect.anything(), { ...others, done: 0 }]);
  });

  test('show the totals of a course and its members, which are 0 for a new member', async () => {
    await startAs('13800000001');
    const course = { group_id: 'math' };
    // The two students have 117 minutes together, 87 and 30, so the average below is 117 / 2 =
    // 58.5. Only the 87 minutes fall into the span from 1 to 5 hours. The score of 26.1 is 87% of
    // the full 30.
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
    expect(await ask('memberPortrait', { ...course, user_id: '1002', role: '2' })).toMatchObject({
      teaching: { resource_count: 2, task_count: 0, interaction_count: 0 },
    });
    // An answer without figures gives an empty `teaching`, not zeros, which would look like real
    // results.
    for (const data of [null, {}]) {
      await school.fail('group/teaching/tip', { body: { success: true, data } });
      expect(await ask('memberPortrait', { ...course, user_id: '1001', role: '3' })).toEqual({ teaching: {} });
    }

    // A student sees their own, and nobody else's.
    await startAs('13800000011');
    expect(await ask('ranking', course)).toEqual({ refusal: '没有权限。' });
    expect(await ask('memberPortrait', { ...course, user_id: '1004', role: '1' })).toBeDefined();
    expect(await ask('memberPortrait', { ...course, user_id: '1005', role: '1' })).toBeUndefined();
    expect(await ask('memberPortrait', { ...course, user_id: '1001', role: '3' })).toBeUndefined();
  });

  test('leave out figures that could not be loaded', async () => {
    await startAs('13800000001');
    await school.fail('students/total', { drop: true, times: 2 });
    // Arrays must match in length even with `toMatchObject`, so the average is the only entry left
    // among the members.
    expect(await ask('subgroupPortrait', subgroup)).toMatchObject({
      minutes: undefined,
      members: [{ name: '人均', minutes: undefined }],
    });
    for (const call of ['schemaPortrait', 'subgroupPortrait'] as const) {
      await school.fail('queryTaskDetails', { drop: true, times: 2 });
      // Without the details of the tasks there is nothing to show, so the whole answer is
      // undefined. The combined fields serve both calls.
      expect(await ask(call, { ...schema, ...subgroup })).toBeUndefined();
    }
  });
});

test('users can edit their own notes, and read those that others share', async () => {
  await startAs('13800000001');
  // The group is the word `null` as a string, just as `note` in openDocument.ts writes it into the
  // path.
  const own = { node_id: 'doc-note', group_id: 'null', type: 'document' } as const;
  expect(await save('教研', undefined, own)).toBe('教研');
  expect(await ask('note', own)).toEqual({ content: '教研' });

  const shared = { node_id: 'doc-chapter', group_id: 'null', type: 'shared' } as const;
  expect(await ask('note', shared)).toEqual({ content: expect.stringContaining('第一章') });
});

test("loads the texts of a course; one that can't be loaded is undefined, not empty", async () => {
  await startAs('13800000001');
  const chapter = { group_id: 'math', outline_id: 'math-outline-1' };
  expect(await ask('outline', chapter)).toEqual({ content: expect.stringContaining('极限') });
  expect(await ask('outline', { ...chapter, outline_id: 'gone' })).toBeUndefined();
  const course = { site_id: 'site-math', group_id: 'math' };
  // An empty description is a valid text and arrives as an empty string. The answer below lacks
  // the field altogether, which has to give undefined, so that a page can tell the two apart.
  expect(await ask('description', course)).toEqual({ content: '' });
  await school.fail('group/queryGroup', { body: { success: true, data: { id: 'math' } } });
  expect(await ask('description', course)).toBeUndefined();
  await school.fail('courseOutline/queryByGroup', { body: { success: true, data: [{ id: chapter.outline_id }] } });
  expect(await ask('outline', chapter)).toBeUndefined();
});
