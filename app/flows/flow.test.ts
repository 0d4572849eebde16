/*
 * Checks how flows behave when they fail or overlap: an error stays within its flow, and
 * overlapping loads share, repeat or replace requests. The tests hold back the server's answer,
 * act while the request is in flight, and then compare the store, the callers' answers and the
 * number of requests that the server has received.
 */
import { HomeActions, ImActions } from '#/actions';
import { type Course, EventCode } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { dispatch, dispatchAsync, readState } from '#/session/session';
import { startAs, waitForIdle, waitUntil } from '../../test/app';
import { school } from '../../test/school';
import { onEvents } from './channel/listeners';

test.each([
  ['in the request', { type: HomeActions.getCloudFileUrl.type, payload: undefined }],
  ['in the handling of the answer', HomeActions.setPublicResources({ group_id: 'math', toPublic: true } as never)],
])('after an error %s, this flow and all others go on, and the caller gets an answer', async (_, action) => {
  const complain = jest.spyOn(console, 'error').mockImplementation(() => undefined);
  await startAs('13800000011');
  // The error is logged and the promise resolves with undefined, so a caller that awaits the
  // action doesn't hang.
  expect(await dispatchAsync(action)).toBeUndefined();
  expect(complain).toHaveBeenCalled();

  const file = { success: true, data: { url: expect.stringMatching(/quote-math-plan$/) } };
  // The flow that may just have failed has to answer again, and below an unrelated one has to fill
  // the store.
  expect(await dispatchAsync(HomeActions.getCloudFileUrl({ quote_id: 'quote-math-plan' }))).toMatchObject(file);
  dispatch(HomeActions.getTeamStudentList({ time_flag: 1 }));
  await waitUntil(({ home }) => home.courseStuList.length);
  complain.mockRestore();
});

describe('server data in the store', () => {
  const group_id = 'math';
  const load = () => HomeActions.getClassList({ group_id });
  const names = () => readState(({ home }) => home.courseClassList.map(({ class_name }) => class_name));
  const requests = async () => (await school.requests('group/class/list')).length;
  /** Another device renames a class. */
  const rename = (class_name: string) => school.change('classes', 'math-1', { class_name });

  beforeEach(async () => {
    await startAs('13800000001');
    // Opens the course that the payloads name, because a course-scoped answer is dropped when the
    // open course is another one.
    dispatch(HomeActions.setCourse({ id: group_id, role: 3 } as Course));
  });

  test('is loaded once more, not several times, when changes are reported while a request is in flight', async () => {
    await school.delayResponse('group/class/list', 300);
    dispatch(load());
    // Waits until the count is no longer 0, so that the rename surely happens while the first
    // request is in flight.
    await waitUntil(requests);
    await rename('新班');
    // Plain dispatches report a change. All five wait for the request in flight and are then
    // served by one more: 1 + 1 = 2.
    for (let times = 0; times < 5; times++) dispatch(load());
    await waitUntil(() => names().includes('新班'));
    // Without this wait, a superfluous third request could be sent after the count was taken.
    await waitForIdle();
    expect(await requests()).toBe(2);
  });

  test('is not overwritten by an answer from before a change of the user', async () => {
    await school.delayResponse('group/class/list', 300);
    const late = dispatchAsync(load());
    await waitUntil(requests);
    await dispatchAsync(HomeActions.createClass({ group_id, class_name: '晚班' }));
    // The held-back answer was made before the class existed; the list is checked once that load
    // has settled.
    await late;
    expect(names()).toContain('晚班');
  });

  test.each([
    ['of the user', () => HomeApi.groupClass({ group_id, class_name: '新班' })],
    [
      'that an event reports to a screen',
      async () => {
        await rename('新班');
        // The listener does nothing, but it has to be subscribed while the event is dispatched:
        // this case is about events that a screen listens to.
        const unsubscribe = onEvents([EventCode.memberJoined], () => {});
        dispatch(ImActions.textMessageReceive({ msgCode: EventCode.memberJoined, msgBody: {} }));
        unsubscribe();
      },
    ],
  ])('is loaded once for several callers, but again for those who ask after a change %s', async (_, change) => {
    await school.delayResponse('group/class/list', 300);
    const known = (answer: unknown) => JSON.stringify(answer).includes('新班');
    const askTogether = () => Promise.all([dispatchAsync(load()), dispatchAsync(load())]);
    const before = askTogether();
    await waitUntil(requests);
    await change();
    // These callers ask after the change, so they can't share the request in flight. They wait for
    // the next one and share that, which makes two requests for four callers.
    const after = askTogether();
    expect((await before).map(known)).toEqual([false, false]);
    expect((await after).map(known)).toEqual([true, true]);
    expect(await requests()).toBe(2);
  });

  test('shows the answer to the last request, and earlier callers get that one, too', async () => {
    await school.delay('group/teacher/groups', 400);
    const first = dispatchAsync(HomeActions.getTeamTeacherList({ time_flag: 1 }));
    const second = dispatchAsync(HomeActions.getTeamTeacherList({ time_flag: 3 }));
    // The payloads differ, yet the caller who asked for 1 gets the answer for 3, as the newer
    // request replaces the older.
    expect(await first).toEqual(await second);
    await waitForIdle();
    // Read when all is idle, so a late answer for 1 that overwrote the store would show.
    expect(readState(({ home }) => home.teamTimeFlag)).toBe(3);
  });
});
