/*
 * Runs the resource flows of a course against a simulated school and checks the stored tree, the
 * toasts, the open screens and the requests that went out. Many tests begin with enterCourse,
 * which signs somebody in, sets the course and waits for its tree. They then dispatch an action
 * and wait for a visible effect, or use dispatchAsync where the answer itself or the end of the
 * flow matters. The helpers read the store anew at each call, while a node or list kept in a
 * variable stays a snapshot from before the action. What other people or a bad network do is
 * staged with school.change, school.delay and school.fail.
 */
import { HomeActions } from '#/actions';
import type { Course, NewNode, ResourceNode } from '#/domain/records';
import { childrenOf, rootOf, topLevelOf } from '#/domain/tree';
import { getRouter, push } from '#/session/navigation';
import { dispatch, dispatchAsync, readState } from '#/session/session';
import { openApp, openScreenNames, startAs, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

/**
 * Signing in with one of these does not set the role in the course. It is passed to enterCourse as
 * well: 3 with the teacher, 2 with the assistant, 1 with the student.
 */
const TEACHER = '13800000001';
const ASSISTANT = '13800000002';
const STUDENT = '13800000011';
const group_id = 'math';

/**
 * A function rather than a value, so that the helpers built on it see the tree as it is after the
 * latest change.
 */
const tree = () => readState(({ home }) => home.courseResources);
const top = () => topLevelOf(tree());
const inside = (folder: string) => childrenOf(tree(), folder);
/**
 * Resolves to the first node with this name at any depth, so it serves both to wait for a change
 * and to get hold of a node.
 */
const named = (name: string) => waitUntil(() => tree().find((node) => node.name === name));
const names = (nodes: ResourceNode[]) => nodes.map(({ name }) => name);

/**
 * Sets the course in the store and nothing more; its resources need an action of their own. The
 * cast lets a test give just the fields it depends on.
 */
const enter = (course: Partial<Course>) => dispatch(HomeActions.setCourse(course as Course));
/** Somebody has opened the course, and its resources are there. */
async function enterCourse(phone = TEACHER, role = 3) {
  await startAs(phone);
  enter({ id: group_id, role });
  dispatch(HomeActions.getGroupResources({ group_id }));
  // The dispatch above does not wait for the answer. Without this line the tests would read an
  // empty tree.
  await waitUntil(({ home }) => home.courseResources.length);
}
/**
 * Only starts the creation, always in the math course whichever course is open. Callers wait for
 * the toast or for the new node.
 */
const create = (node: NewNode, parent_id = 'math-root') =>
  dispatch(HomeActions.createGroupResource({ group_id, parent_id, node }));

test('loads the tree with what lists show of tasks', async () => {
  await enterCourse();
  expect(rootOf(tree())?.id).toBe('math-root');
  // The top level holds more than these two, for example 教学进度.pdf, so only its beginning is
  // compared.
  expect(names(top()).slice(0, 2)).toEqual(['第一章 函数与极限', '第二章 导数与微分']);
  expect(names(inside('math-examples'))).toEqual(['例题精讲.pdf', '板书.png']);
  expect(await named('第一次作业')).toMatchObject({
    _formatKey: 'teacher',
    _taskTypeText: '作业',
    _assignTypeText: '全体',
    _isSurveyTask: true,
  });
});

test('shows students only visible resources', async () => {
  await enterCourse(STUDENT, 1);
  // The teacher's view of the same folder also has 板书.png.
  expect(names(inside('math-examples'))).toEqual(['例题精讲.pdf']);
  expect(await named('第一次作业')).toMatchObject({ _formatKey: 'student' });
  // Hands the homework to somebody other than this student, so that the next load has to come
  // without it.
  await school.change('tasks', 'task-math-homework', { assign_to_type: 1, assign_to_ids: ['1005'] });
  // Waits until the new tree is stored; an absence checked any earlier would be judged on the old
  // one.
  await dispatchAsync(HomeActions.getGroupResources({ group_id }));
  expect(names(tree())).not.toContain('第一次作业');
});

test('drops a tree that arrives after another course was opened', async () => {
  await startAs(TEACHER);
  enter({ id: group_id });
  // Holds the answer back long enough for the other course to be opened in between.
  await school.delay('queryCourseResources', 500);
  const late = dispatchAsync(HomeActions.getGroupResources({ group_id }));
  // The awaited call in the condition does the waiting, so the loop needs no body. Going on before
  // the request has reached the school would not prove anything about an answer that comes late.
  while (!(await school.requests('queryCourseResources')).length);
  enter({ id: 'mooc' });
  dispatch(HomeActions.getGroupResources({ group_id: 'mooc' }));
  await named('阅读材料.pdf');
  // A dropped answer reaches the caller as undefined, not as the nodes of the course that was
  // left.
  expect(await late).toBeUndefined();
  expect(rootOf(tree())?.id).toBe('mooc-root');
});

test('keeps a tree that was requested just before its course opened', async () => {
  await startAs(TEACHER);
  // The request leaves before its course is set. Setting that course afterwards must not count as
  // a switch away from it, or the answer would be dropped and the wait below would never be met.
  dispatch(HomeActions.getGroupResources({ group_id }));
  enter({ id: group_id });
  await waitUntil(() => rootOf(tree()));
});

test('sends one request for two callers', async () => {
  await enterCourse();
  // Entering the course has already asked for the tree, so the test compares with a count taken
  // here.
  const before = (await school.requests('queryCourseResources')).length;
  // Keeps the first request pending while the second caller arrives; both then have to share it.
  await school.delay('queryCourseResources', 300);
  await Promise.all([1, 2].map(() => dispatchAsync(HomeActions.getGroupResources({ group_id }))));
  expect(await school.requests('queryCourseResources')).toHaveLength(before + 1);
});

test('gives a second file of the same name a count', async () => {
  await enterCourse();
  // The id of the file entry is expected back as the quote_id of the created node.
  const file: NewNode = { name: 'plan.docx', type: 6, files: [{ id: 'quote-math-lecture' }] };
  // The same file is created three times: the first keeps plan.docx, the second finds it taken and
  // gets plan(1).docx, the third plan(2).docx. Waiting for each name makes sure that the next
  // round starts with the previous node in place.
  for (const name of ['plan.docx', 'plan(1).docx', 'plan(2).docx']) {
    create(file);
    expect(await named(name)).toMatchObject({ parent_id: 'math-root', quote_id: 'quote-math-lecture' });
  }
  // Names only have to differ within one folder, so here the file keeps its name without a count.
  create(file, 'math-limits');
  await waitUntil(() => names(inside('math-limits')).includes('plan.docx'));
});

test('an upload that ends after another course was opened shows a toast, and does not change the tree of that one', async () => {
  await enterCourse();
  // If the flow took the setting from this course instead of the one that got the file, the toast
  // would add ，已设置学生可见.
  enter({ id: 'mooc', is_resource_auto_public: true });
  dispatch(HomeActions.getGroupResources({ group_id: 'mooc' }));
  await named('阅读材料.pdf');
  const before = top();
  create({ name: 'plan.docx', type: 6, files: [{ id: 'quote-math-lecture' }] });
  await waitForToast('资源创建成功');
  // Compares identity, not content: it holds only if the stored tree was left untouched, since an
  // equal copy would fail.
  expect(top()).toBe(before);
});

test('lists a new node once, even if the tree was reloaded before the answer to its creation', async () => {
  await enterCourse();
  const plan = await named('教学进度.pdf');
  // Answers the creation with a node that the tree already holds, which is the situation after a
  // reload has overtaken the answer.
  await school.fail('addResource', { body: { success: true, data: plan } });
  create({ name: '教学进度.pdf', type: 2 });
  await waitForToast('资源创建成功');
  expect(top().filter(({ id }) => id === plan.id)).toHaveLength(1);
});

test('a new note has a heading, and the style that the user prefers', async () => {
  await enterCourse();
  create({ name: '新建笔记', type: 2 });
  await waitForToast('资源创建成功');
  const [sent] = await school.requests('resource/addResource');
  // The node was given without content, so the request itself has to supply the heading and the
  // paragraph, as a JSON string. Comparing the whole body also shows that the extra fields of a
  // discussion stay out for other types.
  expect(sent?.body).toEqual({
    group_id,
    parent_id: 'math-root',
    name: '新建笔记',
    type: 2,
    resource: {
      info: {},
      content: '{"entityMap":{},"blocks":[{"type":"header-one","text":"笔记标题"},{"type":"paragraph","text":"内容"}]}',
    },
  });
});

test('offers to publish a new discussion, in place of the screen that made it', async () => {
  await enterCourse();
  enter({ id: group_id, is_resource_auto_public: true });
  const { screen, user } = await openApp();
  await screen.findByText('我的课程');
  // Set again once the home screen is up, because the flow offers the task only while the course
  // is open. Without it there would be a toast and no dialog.
  enter({ id: group_id, is_resource_auto_public: true });
  push('courseCreateDiscuss', { isSubGroup: false, parent_id: 'math-root' });
  await waitUntil(() => getRouter().name === 'courseCreateDiscuss');
  dispatch(
    HomeActions.createGroupResource({
      group_id,
      parent_id: 'math-root',
      node: { name: '讨论', type: 8, description: '', open_anonymous_mode: true },
    }),
  );
  // The middle part of the sentence appears because is_resource_auto_public is set on the open
  // course.
  await screen.findByText(/^讨论创建成功，已设置学生可见。/);
  expect(openScreenNames()).not.toContain('courseCreateDiscuss');
  await user.press(screen.getByText('去发布任务'));
  // The action leaves out isMooc, which counts as false, so the ordinary settings screen opens and
  // not courseMoocCommonTaskSetting.
  await waitUntil(() => getRouter().name === 'courseCommonTaskSetting');
  expect(getRouter().params).toMatchObject({ item: { name: '讨论', type: 8 } });
});

test('closes the form of a discussion also when the school answers without it', async () => {
  await enterCourse();
  await openApp();
  await waitUntil(() => getRouter().name === 'Home');
  enter({ id: group_id });
  push('courseCreateDiscuss', { isSubGroup: false, parent_id: 'math-root' });
  await waitUntil(() => getRouter().name === 'courseCreateDiscuss');
  // Success without data leaves the flow with no node to offer a task for. It falls back to the
  // plain toast, but the form still has to go.
  await school.fail('resource/addResource', { body: { success: true } });
  create({ name: '讨论', type: 8 });
  await waitForToast('资源创建成功');
  expect(openScreenNames()).not.toContain('courseCreateDiscuss');
});

test('changes a name, a tag and the right to download', async () => {
  await enterCourse();
  const plan = await named('教学进度.pdf');
  dispatch(HomeActions.updateResourceNodeInfo({ node: plan, name: '进度.pdf' }));
  const renamed = await named('进度.pdf');
  // Gives a tag and no name, so the new name has to survive this change.
  dispatch(HomeActions.updateResourceNodeInfo({ node: renamed, tag: '课前预习' }));
  await waitUntil(() => top().some(({ name, tag }) => name === '进度.pdf' && tag === '课前预习'));
  dispatch(HomeActions.setDownloadResource({ node: renamed, download: 1 }));
  await waitForToast('禁止学生下载设置成功');
  const changed = { id: plan.id, tag: '课前预习', download: 1 };
  expect(await named('进度.pdf')).toMatchObject(changed);
  // The node read at the beginning still has its old values: updates must put new objects into the
  // tree instead of writing into those that screens may hold.
  expect(plan).toMatchObject({ name: '教学进度.pdf', download: 2 });

  // Loading again shows that the changes have reached the school and were not just made in the
  // store.
  await dispatchAsync(HomeActions.getGroupResources({ group_id }));
  expect(await named('进度.pdf')).toMatchObject(changed);
});

describe('visibility', () => {
  // With isFolder the flow words its success differently, and refuses a selection in which nothing
  // can be made visible.
  const show = (nodes: ResourceNode[], isFolder = false) =>
    dispatch(HomeActions.setPublicResources({ group_id, nodes, toPublic: true, isFolder }));

  test('reaches everything in a folder but its question sets', async () => {
    await enterCourse();
    // Gathers the contents of two folders and leaves out the folders among them, which have type
    // 1.
    const nodes = [...inside('math-limits'), ...inside('math-examples')].filter(({ type }) => type !== 1);
    show(nodes, true);
    await waitForToast('文件夹设置学生可见成功');
    // 2 stands for visible and 1 for hidden, so both files have changed while the homework below
    // has not.
    expect(inside('math-examples').map((node) => node.public)).toEqual([2, 2]);
    expect(await named('第一次作业')).toMatchObject({ public: 1 });
  });

  test('is not for question sets', async () => {
    await enterCourse();
    show([await named('第一次作业')], true);
    await waitForToast('所选资源均不支持学生可见功能');
    // The refusal comes from the flow itself, before anything is sent.
    expect(await school.requests('publicResources')).toEqual([]);
  });

  test('cannot be changed for a resource that somebody else has deleted', async () => {
    await enterCourse();
    // Deletes the file at the school only. The tree in the store still lists it, as it would after
    // somebody else's deletion.
    await school.change('resources', 'math-board', { del: 2 });
    show([await named('板书.png')]);
    await waitForToast('资源已不存在，请刷新后操作');
    expect(await named('板书.png')).toMatchObject({ public: 1 });
  });
});

describe('deletion', () => {
  // Derives isFolder from the type, since the flow reloads the tree after deleting a folder but
  // not after a single file.
  const remove = ({ id: node_id, type }: ResourceNode) =>
    dispatch(HomeActions.deleteGroupResource({ group_id, node_id, isFolder: type === 1 }));

  test('is refused for a folder that holds a published task', async () => {
    await enterCourse();
    remove(await named('第一章 函数与极限'));
    await waitForToast('文件夹中存在已发布的资源，需要撤销所有已发布的任务才能删除');
    // The flow finds the published task in the stored tree, so the school is never asked.
    expect(await school.requests('delResource')).toEqual([]);
  });

  test('leaves what others have put into the folder, and says so', async () => {
    await enterCourse(ASSISTANT, 2);
    remove(await named('习题课'));
    await waitForToast('有文件无操作权限，未能完全删除');
    expect(names(inside('math-exercises'))).toEqual(['参考答案.pdf']);
  });

  test('is pending until the folder has disappeared from the list', async () => {
    await enterCourse();
    // Slows down the reload that follows the deletion, to reveal a flow that finishes too early.
    await school.delay('queryCourseResources', 300);
    await dispatchAsync(HomeActions.deleteGroupResource({ group_id, node_id: 'math-derivatives', isFolder: true }));
    // Checked at once on purpose. If the action ended with the deletion and not with the reload,
    // the folder would still be listed here.
    expect(names(top())).not.toContain('第二章 导数与微分');
  });

  test('takes away a folder, or a single file in one', async () => {
    await enterCourse();
    remove(await named('板书.png'));
    await waitForToast('删除成功');
    expect(names(inside('math-examples'))).toEqual(['例题精讲.pdf']);
    remove(await named('第二章 导数与微分'));
    await waitUntil(() => !names(top()).includes('第二章 导数与微分'));
  });
});

test('moves a resource and closes the screen on which its folder was chosen', async () => {
  await startAs(TEACHER);
  const { screen } = await openApp();
  await screen.findByText('我的课程');
  push('courseResourceMove', { item: { id: 'math-limits' } as ResourceNode });
  await waitUntil(() => getRouter().name === 'courseResourceMove');
  const move = (target: string) =>
    dispatch(HomeActions.moveGroupResources({ group_id, nodes: ['math-limits'], target, from_parent_id: 'math-root' }));
  move('math-examples');
  await waitForToast('父节点不能是自身。');
  // The move was refused, so the screen stays open for another choice.
  expect(getRouter().name).toBe('courseResourceMove');

  move('math-integrals');
  // The flow starts the reload and closes the screen in one go. Once the reloaded tree shows the
  // folder in its new place, the screen must be gone as well.
  await waitUntil(() => names(inside('math-integrals')).includes('第一章 函数与极限'));
  expect(getRouter().name).not.toBe('courseResourceMove');
});

test.each(['getGroupNode', 'getSubGroupNode'] as const)('%s hands over one node', async (get) => {
  await startAs(TEACHER);
  const answer = await dispatchAsync(
    HomeActions[get]({ node_id: get === 'getGroupNode' ? 'math-film' : 'group-plan' }),
  );
  const name = get === 'getGroupNode' ? '导数的几何意义.mp4' : '小组分工';
  expect(answer).toMatchObject({ success: true, data: { name } });
});

describe('the address of a preview', () => {
  // Reduces the answer to its data, which is an address or a node, and gives undefined for a
  // failure.
  const preview = async (item: { node_id: string; name: string; quote_id: string }) => {
    const answer = await dispatchAsync(HomeActions.getOfficeNodeUrl({ item }));
    return answer?.success ? answer.data : undefined;
  };
  const slides = { node_id: 'math-slides', name: '函数与极限.pptx', quote_id: 'quote-math-slides' };

  test('leads to the preview service, which fetches the file', async () => {
    await startAs(TEACHER);
    // A missing address would become the text undefined, which URL rejects, so the test fails here
    // in that case.
    const { searchParams } = new URL(String(await preview(slides)));
    expect([...searchParams.keys()]).toEqual(['i', 'ssl', 'furl']);
    expect(searchParams.get('i')).toMatch(/^\d{5}$/);
    expect(searchParams.get('furl')).toMatch(/^http.*quote-math-slides/);
  });

  test('is missing when the file is gone', async () => {
    await startAs(TEACHER);
    // The name still has a preview, but the file can't be looked up, and that failure is passed
    // on.
    expect(await preview({ ...slides, quote_id: 'gone' })).toBeUndefined();
  });

  test('is the node itself for everything else', async () => {
    await startAs(TEACHER);
    // This name has no extension that calls for a preview, so the node is loaded and the empty
    // quote_id is not used.
    expect(await preview({ node_id: 'math-map', name: '知识结构', quote_id: '' })).toMatchObject({
      id: 'math-map',
      type: 3,
    });
  });
});

test('keeps the tree as it is when the server refuses or does not answer', async () => {
  await enterCourse(STUDENT, 1);
  const before = top();
  create({ name: '新建文件夹', type: 1 });
  await waitForToast('没有权限。');
  // Drops the request without an answer, while the creation above was answered with a refusal.
  // Both ways of failing have to leave the tree alone.
  await school.fail('resource/updateResource', { drop: true });
  dispatch(HomeActions.updateResourceNodeInfo({ node: before[0] as ResourceNode, name: '别的' }));
  await waitForToast('网络请求失败，请检查网络！');
  expect(top()).toEqual(before);
});
