/*
 * Tests the button that finishes a task, the recording of study time and the bar of knowledge
 * points, on a small screen made of `useCurrentResource` and `ResourceFooter`. `open` signs a
 * student in, may change the task on the server, renders the screen and waits until the first
 * requests are done. From there the tests press the button, send events or call
 * `resource.finishing` directly, and then check messages, store state and the number of requests.
 */
import { render, screen, userEvent } from '@testing-library/react-native';
import { Provider } from 'react-redux';
import { HomeActions, ImActions } from '#/actions';
import { type Course, EventCode } from '#/domain/records';
import type { Opened } from '#/session/routes';
import { dispatch, readState } from '#/session/session';
import { startAs, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';
import { ResourceFooter } from './ResourceFooter';
import { useCurrentResource } from './useCurrentResource';

const DAY = 24 * 60 * 60 * 1000;
/**
 * Times are relative to the moment of the call: `days(-1)` is 24 hours ago, `days(1)` 24 hours
 * ahead.
 */
const days = (count: number) => new Date(Date.now() + count * DAY).toISOString();
const film = { id: 'math-film', group_id: 'math', name: '导数的几何意义.mp4', type: 9, task_id: 'task-math-film' };
/**
 * The deadline passed a day ago, but the task may still be handed in, which leads to the question
 * instead of a refusal.
 */
const late = { start_time: days(-9), end_time: days(-1), is_allow_after_submitted: true };

/**
 * Set again on each render of `Screen`, so that tests can call what a player would call, such as
 * `onWatched`, with the latest state.
 */
let resource: ReturnType<typeof useCurrentResource>;
type ScreenProps = { task?: object; isMedia?: boolean; course?: Partial<Course> } & Partial<Opened>;
function Screen({ task, isMedia, course, ...opened }: ScreenProps) {
  // By default the task runs from yesterday to tomorrow; `task` overrides the copy that the screen
  // was opened with, not the one on the server.
  const item = { ...film, start_time: days(-1), end_time: days(1), ...task };
  resource = useCurrentResource(
    { item, isCourse: true, loginRole: 1, showFinish: true, ...opened },
    { isMedia, media_id: isMedia ? 'quote-math-film' : undefined, course },
  );
  return <ResourceFooter {...resource} />;
}

/** `now` overrides fields of the task on the server, as if it had changed since the student saw it in a list. */
async function open({ now, ...props }: ScreenProps & { now?: object } = {}) {
  // The server is changed after signing in and before rendering, so the footer's first request
  // already gets the new fields, while `item` still carries the old ones.
  const store = await startAs('13800000011');
  if (now) await school.change('resources', film.id, now);
  const show = (shown: ScreenProps) =>
    render(
      <Provider store={store}>
        <Screen {...shown} />
      </Provider>,
    );
  const { unmount } = await show(props);
  await waitForIdle();
  const press = async (name: string) => userEvent.press(await screen.findByRole('button', { name }));
  return { press, unmount, show };
}
/**
 * Answers the dialog through the store: it waits until the dialog is visible and calls the handler
 * of the button with this text.
 */
const answer = async (text: string) => {
  const { actions } = await waitUntil(({ home }) => home.alertDialog.visible && home.alertDialog);
  actions.find((action) => action.text === text)?.onPress?.();
};
const countRequests = async (path: string) => (await school.requests(path)).length;

// The first two cases change the task on the server; the third leaves the task in time and ends
// the course, which `press` checks before it looks at the task.
test.each<[string, Parameters<typeof open>[0], string]>([
  ['is not open yet', { now: { start_time: days(1) } }, '任务还未开始'],
  ['is over', { now: { end_time: days(-1) } }, '任务已经截止，无法完成'],
  ['lies in a course that is over', { course: { end_time: days(-1) } }, '课程已经结课，不允许操作'],
])('a task that %s cannot be finished', async (_, props, text) => {
  const { press } = await open(props);
  await press('点我完成任务');
  await waitForToast(text);
  expect(await countRequests('finishActivity')).toBe(0);
  resource.finishing.onWatched();
  await waitForIdle();
  expect(await countRequests('checkTaskStatus')).toBe(0);
});

test('the button follows the task that is published while the student looks at the resource', async () => {
  // `showFinish: false` still lets the footer look for a task, as only `undefined` rules one out;
  // there is no button yet because the task is unpublished.
  const { press } = await open({ showFinish: false, now: { published: 0 } });
  expect(screen.queryByRole('button', { name: '点我完成任务' })).toBeNull();
  // The event names just the course and the node, so the server has to be changed first for the
  // footer to load the new fields.
  const receiveEvent = async (msgCode: number, fields: object) => {
    await school.change('resources', film.id, fields);
    // Counted before the event, so that the wait below ends only with a request that came after
    // it.
    const before = await countRequests('queryCourseResources');
    dispatch(
      ImActions.textMessageReceive({ msgCode, msgBody: { group: { id: 'math' }, content: { node_id: film.id } } }),
    );
    await waitUntil(async () => (await countRequests('queryCourseResources')) > before);
    await waitForIdle();
  };
  await receiveEvent(EventCode.taskPublished, { published: 1 });
  await screen.findByRole('button', { name: '点我完成任务' });
  await receiveEvent(EventCode.taskChanged, { end_time: days(-1) });
  await press('点我完成任务');
  await waitForToast('任务已经截止，无法完成');
  await receiveEvent(EventCode.taskChanged, { end_time: days(1) });
  await press('点我完成任务');
  await waitForToast('任务已完成');
  // With the task revoked the whole button goes, although this student had finished it.
  await receiveEvent(EventCode.taskRevoked, { published: 0, task_id: undefined });
  expect(screen.queryByRole('button', { name: '已完成' })).toBeNull();
  // Of the two presses, the one after the deadline was refused before any request to finish.
  expect(await countRequests('finishActivity')).toBe(1);
});

test('a task in time is finished with one request', async () => {
  const { press } = await open();
  await press('点我完成任务');
  await waitForToast('任务已完成');
  // The next press shows the same text again, so the first message is put away to keep it from
  // satisfying the second wait.
  dispatch(HomeActions.setRemindModalSetting({ visible: false, content: '', icon: '' }));
  await press('已完成');
  await waitForToast('任务已完成');
  expect(await countRequests('finishActivity')).toBe(1);
});

test('after the deadline the student is asked first, and the button says that the task was late', async () => {
  // The screen's own copy still ends tomorrow; the question appears because the deadline from the
  // server counts.
  const { press } = await open({ now: late });
  await press('点我完成任务');
  await answer('取消');
  await waitForIdle();
  expect(await countRequests('finishActivity')).toBe(0);
  await press('点我完成任务');
  await answer('确定');
  await screen.findByRole('button', { name: '已完成（补交）' });
});

describe('the task on a film', () => {
  // The film lasts 60 seconds, so `watch(60)` reports it as watched to the end.
  const watch = (seconds: number) =>
    dispatch(
      HomeActions.uploadVideoDuration({
        media_id: 'quote-math-film',
        video_id: 'quote-math-film',
        media_type: 1,
        group_id: 'math',
        duration: 60,
        played: seconds,
        watched_duration: seconds,
      }),
    );

  test('is finished only once the server has recorded that it was watched; a lost report is sent again first', async () => {
    const { press } = await open({ isMedia: true });
    await press('点我完成任务');
    await waitForToast('视频尚未看完，继续观看吧！');
    await school.fail('vod/duration', { drop: true });
    watch(60);
    // The report must have been attempted and lost before the press, which then has to send it
    // again before asking the server for the task's status.
    await waitUntil(() => countRequests('vod/duration'));
    await press('点我完成任务');
    await waitForToast('完成任务');
    await screen.findByRole('button', { name: '已完成' });
  });

  test("is finished late without asking, even if the task's details failed to load", async () => {
    // The details requested on opening are lost, so `onWatched` has to load them itself before the
    // server can check the task.
    await school.fail('studenFinishInfo', { drop: true });
    await open({ isMedia: true, now: late });
    watch(60);
    await waitForIdle();
    resource.finishing.onWatched();
    await screen.findByRole('button', { name: '已完成（补交）' });
    expect(readState(({ home }) => home.alertDialog.visible)).toBe(false);
  });

  test('stays unfinished if the server does not respond', async () => {
    const { press } = await open({ isMedia: true });
    // A reply without a result must not count as success, so the task stays open.
    await school.fail('checkTaskStatus', { body: 'null' });
    await press('点我完成任务');
    await waitForIdle();
    expect(screen.getByRole('button', { name: '点我完成任务' })).toBeTruthy();
  });
});

test('study time is recorded for the resource on top, also while the next one opens', async () => {
  const current = () => readState(({ home }) => home.courseCurrentNode.id);
  const { unmount, show } = await open();
  await waitUntil(current);
  expect(current()).toBe('math-film');
  // The first screen stays mounted, as it does when another one opens above it.
  const next = await show({ task: { id: 'math-note' } });
  await waitUntil(() => current() === 'math-note');
  // The first screen finds `math-note` recorded instead of its own `math-film`, so its cleanup
  // leaves the record alone; the second one then clears its own.
  await unmount();
  expect(current()).toBe('math-note');
  await next.unmount();
  expect(current()).toBeUndefined();
});

// The same resource without knowledge points is opened twice, first as a student and then with
// `loginRole` 3, so only the role differs.
test('students see the bar of knowledge points only if there are some, teachers always', async () => {
  const { unmount } = await open({ task: { id: 'math-talk' } });
  await waitForIdle();
  expect(screen.queryByRole('tab')).toBeNull();
  await unmount();
  await open({ loginRole: 3, task: { id: 'math-talk' } });
  await userEvent.press(await screen.findByRole('button', { name: '展开' }));
  expect(screen.getAllByRole('tab', { name: '标签' })).toHaveLength(1);
});
