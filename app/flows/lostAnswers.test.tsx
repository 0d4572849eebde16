/*
 * Checks lost answers and refusals from the action down to the store, the screens and the uploads.
 * The school is first told which request to lose, or is changed behind the app's back; then the
 * action runs, and the tests compare the toast, the store and the school's own lists. Counting the
 * requests that the school has recorded shows whether something was sent twice.
 */
import { fireEvent } from '@testing-library/react-native';
import { HomeActions, SystemActions } from '#/actions';
import type { ApiResponse, TypedAction } from '#/actions/action';
import type { Course, NewNode } from '#/domain/records';
import { nodeOf } from '#/domain/tree';
import { UNREACHABLE } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { inBackground, toldOf } from '#/net/request';
import { wait } from '#/platform/wait';
import { push } from '#/session/navigation';
import { dispatch, dispatchAsync, readState } from '#/session/session';
import type { HomeState } from '#/state/home';
import { openApp, openAppInCourse, startAs, waitForIdle, waitForToast, waitUntil } from '../../test/app';
import { school } from '../../test/school';
import '../../test/xhr';
import { enqueue } from '#/net/queue';
import { uploadResource } from './uploadResource';

const TEACHER = '13800000001';
const group_id = 'math';
const math = { id: group_id, role: 3 } as Course;
/**
 * The recorded requests that change something; readings of the same path would spoil the counts.
 */
const changes = async (path: string) => (await school.requests(path)).filter(({ method }) => method !== 'GET');

const folder = { name: '洛必达法则', type: 1 };
test.each<[string, string, TypedAction<unknown>]>([
  ['a folder', 'addResource', HomeActions.createGroupResource({ group_id, parent_id: 'math-root', node: folder })],
  ['a document', 'ta_node/addNode', HomeActions.createDocument({ parent_id: 'disk-1001', node: folder })],
  ['a deletion', 'delResource', HomeActions.deleteGroupResource({ group_id, node_id: 'math-plan' })],
  ['a nickname', 'user/update', SystemActions.updateNickName({ nickname: '王教授' })],
  ['a password', 'change/password', SystemActions.updatePassword({ old_password: 'a', new_password: 'b' })],
])('%s that has not reached the server shows an error, not success', async (_, path, change) => {
  await startAs(TEACHER);
  await school.fail(path, { drop: true });
  expect(await dispatchAsync(change)).toBeUndefined();
  await waitForIdle();
  expect(readState(({ home }) => home.remindSetting.content)).toBe(UNREACHABLE);
  // The school records a dropped request too, so this one is the lost one: the change was not sent
  // a second time.
  expect(await changes(path)).toHaveLength(1);
});

// In each row the app's copy is out of date after `prepare` and `change`: either the answer was
// lost, or a colleague was quicker and the school refuses. Both must end in a reload that brings
// the school's state into the store.
describe('the current course is reloaded from the server', () => {
  const renamed = HomeActions.updateClass({ group_id, class_id: 'math-1', class_name: '实验班' });
  // Undefined as long as the schema is not loaded, which the wait before the change relies on. The
  // value 2 is set at the school only, so it can reach the store only by a reload.
  const lock = ({ subgroupSchemaList }: HomeState) => subgroupSchemaList.find(({ id }) => id === 'assigned')?.lock;
  test.each<[string, () => Promise<unknown>, { type: string }, (home: HomeState) => unknown]>([
    [
      'a deletion whose answer was lost',
      () => school.fail('delResource', { unheard: true }),
      HomeActions.deleteGroupResource({ group_id, node_id: 'math-plan' }),
      ({ courseResources }) => !nodeOf(courseResources, 'math-plan'),
    ],
    [
      'a new name whose answer was lost',
      () => school.fail('group/class/math-1', { unheard: true }),
      renamed,
      ({ courseClassList }) => courseClassList.some(({ class_name }) => class_name === '实验班'),
    ],
    [
      'a refusal, since a colleague has deleted the resource',
      () => HomeApi.delResource({ group_id, node_id: 'math-plan' }),
      HomeActions.updateResourceNodeInfo({ node: { id: 'math-plan', group_id } as never, name: '进度.pdf' }),
      ({ courseResources }) => !nodeOf(courseResources, 'math-plan'),
    ],
    [
      'a refusal, since a colleague has locked the schema',
      () => school.change('subgroupSchemas', 'assigned', { lock: 2 }),
      HomeActions.deleteSubgroup({ group_id, subgroup_schemas_id: 'assigned', id: 'assigned-1' }),
      (home) => lock(home) === 2,
    ],
  ])('after %s', async (_, prepare, change, isShown) => {
    await startAs(TEACHER);
    await openApp();
    push('courseDetail', { item: math });
    await waitUntil(
      ({ home }) => nodeOf(home.courseResources, 'math-plan') && home.courseClassList.length && lock(home),
    );
    // `prepare` has to come after the first loading is over. A request still under way could fetch
    // the colleague's change, and the test would then pass without any reload.
    await waitForIdle();
    await prepare();
    dispatch(change);
    await waitUntil(({ home }) => isShown(home));
  });
});

const inCourse = (node: NewNode) =>
  dispatchAsync(HomeActions.createGroupResource({ group_id, parent_id: 'math-root', node }));
const onDisk = (node: NewNode) => dispatchAsync(HomeActions.createDocument({ parent_id: 'disk-1001', node }));
// With `unheard` the node exists already and must not be made again; with `drop` it does not and
// has to be made after all. Either way one node is left in the end.
test.each<[string, string, string, (node: NewNode) => Promise<ApiResponse<unknown>>, object]>([
  ['film', 'video/mp4', 'addResource', inCourse, { unheard: true }],
  ['file', 'application/pdf', 'ta_node/addNode', onDisk, { unheard: true }],
  ['file', 'application/pdf', 'addResource', inCourse, { drop: true }],
])(
  'a %s is uploaded and listed only once, even if the request for its node is lost (%s, %s)',
  async (_, type, path, create, trouble) => {
    await startAs(TEACHER);
    await school.fail(path, trouble);
    const file = new File(['content'], '实验', { type });
    await uploadResource({ uri: 'file:///实验', name: file.name, type, size: file.size, file }, create);
    // One POST to the store means that the trouble with the node did not cause the content to be
    // uploaded again.
    expect((await school.requests('store')).filter(({ method }) => method === 'POST')).toHaveLength(1);
    const trees = [await HomeApi.queryCourseResources({ group_id }), await HomeApi.documentsOperation()];
    // Both trees are searched, whichever the row has used. A query that fails adds no names, so it
    // cannot pass for a listed file.
    const nodes = trees.flatMap((answer) => (answer?.success ? answer.data.map(({ name }) => name) : []));
    expect(nodes.filter((name) => name === '实验')).toHaveLength(1);
  },
);

// The number is how often `announcement/v2` may be asked to publish. In the second row it stays at
// 1 although the text changes from 周三停课 to 周四停课, so the correction goes out by another request. In
// the third nothing was published, which makes it 2.
test.each([
  ['was published all the same is not sent again', { unheard: true }, 1, '周三停课'],
  ['was published is corrected, not published twice', { unheard: true }, 1, '周四停课'],
  ['was not published is sent again', { drop: true }, 2, '周三停课'],
])('after a lost answer, an announcement that %s', async (_, trouble, times, corrected) => {
  const { screen, press } = await openAppInCourse(TEACHER, math);
  push('courseNoticeDetail', { mode: 'add', latest: 'announcement-2' });
  const field = await screen.findByPlaceholderText('请输入公告...');
  await fireEvent.changeText(field, '周三停课');
  await school.fail('announcement/v2', trouble);
  await press('发布');
  await waitForToast(UNREACHABLE);
  // The button is busy while the first try is still being dealt with, so the second press waits
  // for its end.
  await screen.findByRole('button', { name: '发布', busy: false });
  await fireEvent.changeText(field, corrected);
  await press('发布');
  await waitForToast('发布公告成功');
  const listed = await HomeApi.queryAnnouncementList({ group_id, page_index: 1, page_size: 9 });
  const texts = listed?.success ? listed.data.data.map(({ content }) => content) : [];
  // The ending 停课 fits both wordings, so an uncorrected first version or a duplicate would show up
  // here as a second entry.
  expect(texts.filter((text) => text?.endsWith('停课'))).toEqual([corrected]);
  expect(await changes('announcement/v2')).toHaveLength(times);
});

// The first job holds up the queue for 20 ms, so the next one runs later than the call that
// enqueued it. It must still count as background work: `toldOf(false)` gives `nothing` there, and
// `everything` for the job enqueued outside.
test('a change that is enqueued in the background is also sent in the background', async () => {
  void enqueue(group_id, () => wait(20));
  expect(await inBackground(() => enqueue(group_id, async () => toldOf(false)))).toBe('nothing');
  expect(await enqueue(group_id, async () => toldOf(false))).toBe('everything');
});
