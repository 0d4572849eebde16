/*
 * Checks when a screen's data is requested, which answer wins and what stays visible after a
 * failure. `openQuery` renders the hook inside the fake navigation of `openScreen` and keeps every
 * request pending until `answerTo` answers it, so a test can let a later request finish before an
 * earlier one. `show` covers the screen and brings it back, `reconnect` makes its data stale.
 * Request numbers count from 1, in the order in which the requests were sent.
 */
import { NavigationContext } from '@react-navigation/native';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import type { ContextType, ReactNode } from 'react';
import { ImActions } from '#/actions';
import { EventCode } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { onStale } from '#/net/connectivity';
import { toldOf } from '#/net/request';
import type { ApiResponse } from '#/net/response';
import { wait } from '#/platform/wait';
import { dispatch } from '#/session/session';
import { startAs, startFlows } from '../../../test/app';
import { setNetwork } from '../../../test/native';
import { shortenIntervals } from '../../../test/timers';
import { useOnStale } from './useOnStale';
import { RETRY_INTERVAL_MS } from './usePager';
import { useQuery } from './useQuery';

beforeEach(startFlows);

/** A screen that the test can cover and show again. */
function openScreen() {
  const listeners = { focus: new Set<() => void>(), blur: new Set<() => void>() };
  let isFocused = true;
  // Has just the two members that the hooks use, hence the cast.
  const navigation = {
    isFocused: () => isFocused,
    addListener(event: 'focus' | 'blur', listener: () => void) {
      listeners[event].add(listener);
      return () => listeners[event].delete(listener);
    },
  } as unknown as ContextType<typeof NavigationContext>;
  return {
    wrapper: ({ children }: { children: ReactNode }) => (
      <NavigationContext.Provider value={navigation}>{children}</NavigationContext.Provider>
    ),
    show: (shows: boolean) =>
      act(async () => {
        // Changes before the listeners run, so that one that asks `isFocused` gets the new state.
        isFocused = shows;
        for (const notify of listeners[shows ? 'focus' : 'blur']) notify();
      }),
  };
}

type Fields = { id: string };
/** A query whose responses are controlled by the test. */
async function openQuery(first: Fields | undefined, options?: Parameters<typeof useQuery>[2]) {
  const requests: { id: string; told: string; answer: (answer: ApiResponse<string[]>) => Promise<void> }[] = [];
  const query = async ({ id }: Fields) => {
    // Puts the rest off until the hook's synchronous call is over, so `told` shows whether the
    // background mode still holds after an `await`.
    await undefined;
    return new Promise<ApiResponse<string[]>>((resolve) => {
      requests.push({ id, told: toldOf(true), answer: (answer) => act(async () => resolve(answer)) });
    });
  };
  const { wrapper, show } = openScreen();
  const { result, rerender } = await renderHook(
    ({ fields }: { fields: Fields | undefined }) => useQuery(query, fields, options),
    { initialProps: { fields: first }, wrapper },
  );
  // Waits until the request has been sent, since loads may start only at an idle moment or at the
  // next interval.
  const answerTo = async (request: number, answer: ApiResponse<string[]>) => {
    await waitFor(() => expect(requests.length).toBeGreaterThanOrEqual(request));
    await requests[request - 1]?.answer(answer);
  };
  return {
    requests,
    answerTo,
    show,
    // Reads the latest render; a result kept from earlier would show old state.
    state: () => result.current,
    setFields: (fields?: Fields) => rerender({ fields }),
  };
}
const success = (...data: string[]) => ({ success: true as const, data });
const refused = { success: false as const, code: 50001, message: '' };

/**
 * The outage has to come first: it is the return of the network that makes data stale.
 */
async function reconnect() {
  await act(async () => setNetwork(false));
  await act(async () => setNetwork(true));
}

test('other fields clear the data, and responses for the old ones are dropped', async () => {
  const { requests, answerTo, state, setFields } = await openQuery(undefined);
  expect(state()).toMatchObject({ busy: false, failed: false });
  await setFields({ id: 'a' });
  await answerTo(1, success('x'));
  const { refresh } = state();
  await setFields({ id: 'b' });
  // No answer for `b` is needed for this: the stored result carries the key of `a`, so the first
  // render with other fields already ignores it.
  expect(state()).toMatchObject({ busy: true, data: undefined });
  await waitFor(() => expect(requests).toHaveLength(2));
  // The `refresh` from before the fields changed, as a pending handler may hold it.
  await act(async () => refresh());
  await answerTo(3, success('y'));
  await answerTo(2, success('late'));
  // The third request is for `b`, because the old `refresh` goes through a stable callback that
  // runs the handler of the latest render.
  expect(requests.map(({ id }) => id)).toEqual(['a', 'b', 'b']);
  expect(state()).toMatchObject({ busy: false, data: ['y'] });
});

test.each([
  ['no answer', undefined],
  ['a refusal', refused],
])('%s is a failure, not an empty list, and is retried once the server responds again', async (_, failure) => {
  const { answerTo, state } = await openQuery({ id: 'a' });
  await answerTo(1, failure);
  expect(state()).toMatchObject({ busy: false, failed: true, data: undefined });
  await reconnect();
  await answerTo(2, success());
  expect(state()).toMatchObject({ busy: false, failed: false, data: [] });
});

test('stale data is fetched in the background when the user returns, and the old data stays if that fails', async () => {
  const { requests, answerTo, show, state } = await openQuery({ id: 'a' });
  await answerTo(1, success('x'));
  await show(false);
  await reconnect();
  // Gives a wrongly sent request time to show up. The covered screen must ignore the reconnect and
  // catch up when it is shown.
  await act(() => wait(50));
  expect(requests).toHaveLength(1);
  await show(true);
  expect(requests).toHaveLength(2);
  expect(state()).toMatchObject({ busy: false, data: ['x'] });
  await answerTo(2, undefined);
  expect(state()).toMatchObject({ failed: false, data: ['x'] });
  // Unlike the background load before, a refresh that the user started reports its failure, but it
  // keeps the data as well.
  await act(async () => state().refresh());
  await answerTo(3, undefined);
  expect(state()).toMatchObject({ failed: true, data: ['x'] });
});

test('with `once`, the first data stays when the user returns', async () => {
  const { requests, answerTo, show, state } = await openQuery({ id: 'a' }, { once: true });
  await answerTo(1, undefined);
  await show(false);
  await show(true);
  // `once` protects only data that has come. The first request failed, so returning to the screen
  // sends a second one.
  await answerTo(2, success('x'));
  await show(false);
  await show(true);
  let forget = () => {};
  // Resolves when the reconnect is reported. Without waiting for it, the count below could be
  // checked before the hook had any reason to send a request.
  const isBack = new Promise<void>((resolve) => {
    forget = onStale(resolve);
  });
  await reconnect();
  await act(() => isBack);
  forget();
  expect(requests).toHaveLength(2);
  expect(state().data).toEqual(['x']);
});

test('polls while the screen is visible, one request at a time', async () => {
  const { requests, answerTo, show, state } = await openQuery({ id: 'a' }, { pollMs: 20 });
  await waitFor(() => expect(requests).toHaveLength(1));
  // Five intervals of 20 ms pass, but polling pauses while a request is pending.
  await act(() => wait(100));
  expect(requests).toHaveLength(1);
  await answerTo(1, success('x'));
  await answerTo(2, success('y'));
  expect(state().data).toEqual(['y']);
  await show(false);
  // Ends a poll that may have started before the screen was covered. Left pending, it would stop
  // the polling by itself, and the check below would prove nothing about visibility. If the last
  // request has been answered already, this changes nothing.
  await answerTo(requests.length, success('z'));
  const before = requests.length;
  await act(() => wait(100));
  expect(requests).toHaveLength(before);
});

test('opening a screen does not count as returning to it', async () => {
  const { wrapper, show } = openScreen();
  const handler = jest.fn();
  await renderHook(() => useOnStale(handler), { wrapper });
  // `focus` without a `blur` before it is what a screen gets when it opens, so the handler must
  // not run.
  await show(true);
  expect(handler).not.toHaveBeenCalled();
  await show(false);
  await show(true);
  expect(handler).toHaveBeenCalledTimes(1);
});

test('an event during a request sends another one, and the outdated response is dropped', async () => {
  const { requests, answerTo, state } = await openQuery({ id: 'a' }, { staleOn: [EventCode.taskChanged] });
  await answerTo(1, success('first'));
  const receiveEvent = () =>
    act(async () => dispatch(ImActions.textMessageReceive({ msgCode: EventCode.taskChanged, msgBody: {} })));
  await receiveEvent();
  await waitFor(() => expect(requests).toHaveLength(2));
  // Unlike a poll, an event doesn't wait for the pending request, whose answer may date from
  // before this second change.
  await receiveEvent();
  await waitFor(() => expect(requests).toHaveLength(3));
  await answerTo(3, success('after'));
  await answerTo(2, success('before'));
  expect(state().data).toEqual(['after']);
});

test('data is fetched once more if the user has changed something meanwhile', async () => {
  await startAs('13800000001');
  const { answerTo, show, state } = await openQuery({ id: 'a' });
  await answerTo(1, success('x', 'y'));
  await show(false);
  await show(true);
  // Changes something while request 2 is pending. Its answer still contains `y` and may be
  // outdated, so the background load asks once more, and the answer to request 3 decides.
  await act(() => HomeApi.groupClass({ group_id: 'math', class_name: '三班' }));
  await answerTo(2, success('x', 'y'));
  await answerTo(3, success('x'));
  expect(state().data).toEqual(['x']);
});

test('a failed list is retried in the background while it is visible', async () => {
  // Lets retries come within the short waits of this test instead of after 15 seconds.
  shortenIntervals(RETRY_INTERVAL_MS);
  const { requests, answerTo, show, state } = await openQuery({ id: 'a' });
  await answerTo(1, undefined);
  await show(false);
  await act(() => wait(50));
  expect(requests).toHaveLength(1);
  await show(true);
  // Returning to the screen sends request 2, and the interval sends the next ones. A background
  // retry that fails leaves the status at `failed`, so the retries go on.
  for (const request of [2, 3]) await answerTo(request, undefined);
  await answerTo(4, success('x'));
  expect(state()).toMatchObject({ failed: false, data: ['x'] });
  // Success ends the `failed` status and with it the interval, so the count must stay the same.
  const count = requests.length;
  await act(() => wait(50));
  expect(requests).toHaveLength(count);
  // Only the load on opening may tell the user about a failure; the return to the screen and the
  // retries run in the background.
  expect(requests.map(({ told }) => told)).toEqual(['refusalsAndTimeouts', 'nothing', 'nothing', 'nothing']);
});
