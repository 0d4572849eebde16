import { NavigationContext } from '@react-navigation/native';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import type { ContextType, ReactNode } from 'react';
import { ImActions } from '#/actions';
import { EventCode } from '#/domain/records';
import type { Answer } from '#/net/answer';
import { HomeApi } from '#/net/api';
import { onStale } from '#/net/connectivity';
import { isInBackground } from '#/net/request';
import { wait } from '#/platform/wait';
import { dispatch } from '#/session/session';
import { startAs, startFlows } from '../../../test/app';
import { setNetwork } from '../../../test/native';
import { shortenIntervals } from '../../../test/timers';
import { useOnStale } from './useOnStale';
import { RETRY } from './usePager';
import { useQuery } from './useQuery';

beforeEach(startFlows);

/** A screen that others can cover. */
function openScreen() {
  const listeners = { focus: new Set<() => void>(), blur: new Set<() => void>() };
  let isFocused = true;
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
        isFocused = shows;
        for (const tell of listeners[shows ? 'focus' : 'blur']) tell();
      }),
  };
}

type Fields = { id: string };
/** A screen's question, whose answers come when the test lets them. */
async function askFor(first: Fields | undefined, options?: Parameters<typeof useQuery>[2]) {
  const asked: { id: string; isQuiet: boolean; answer: (answer: Answer<string[]>) => Promise<void> }[] = [];
  const ask = ({ id }: Fields) =>
    new Promise<Answer<string[]>>((resolve) => {
      asked.push({ id, isQuiet: isInBackground(), answer: (answer) => act(async () => resolve(answer)) });
    });
  const { wrapper, show } = openScreen();
  const { result, rerender } = await renderHook(
    ({ fields }: { fields: Fields | undefined }) => useQuery(ask, fields, options),
    { initialProps: { fields: first }, wrapper },
  );
  const answerTo = async (request: number, answer: Answer<string[]>) => {
    await waitFor(() => expect(asked.length).toBeGreaterThanOrEqual(request));
    await asked[request - 1]?.answer(answer);
  };
  return { asked, answerTo, show, shown: () => result.current, turnTo: (fields?: Fields) => rerender({ fields }) };
}
const found = (...data: string[]) => ({ success: true as const, data });
const refused = { success: false as const, code: 50001, message: '' };

async function loseLine() {
  await act(async () => setNetwork(false));
  await act(async () => setNetwork(true));
}

test('other fields start with nothing, and answers for earlier ones are dropped', async () => {
  const { asked, answerTo, shown, turnTo } = await askFor(undefined);
  expect(shown()).toMatchObject({ busy: false, failed: false });
  await turnTo({ id: 'a' });
  await answerTo(1, found('x'));
  const { refresh } = shown();
  await turnTo({ id: 'b' });
  expect(shown()).toMatchObject({ busy: true, data: undefined });
  await waitFor(() => expect(asked).toHaveLength(2));
  // Held since the earlier fields, as handlers do that wait for something.
  await act(async () => refresh());
  await answerTo(3, found('y'));
  await answerTo(2, found('late'));
  expect(asked.map(({ id }) => id)).toEqual(['a', 'b', 'b']);
  expect(shown()).toMatchObject({ busy: false, data: ['y'] });
});

test.each([
  ['no answer', undefined],
  ['a refusal', refused],
])('%s is not the same as nothing there, and is asked for again once the school answers again', async (_, lost) => {
  const { answerTo, shown } = await askFor({ id: 'a' });
  await answerTo(1, lost);
  expect(shown()).toMatchObject({ busy: false, failed: true, data: undefined });
  await loseLine();
  await answerTo(2, found());
  expect(shown()).toMatchObject({ busy: false, failed: false, data: [] });
});

test('what may have changed is asked for in silence when the user comes back, and stands if that fails', async () => {
  const { asked, answerTo, show, shown } = await askFor({ id: 'a' });
  await answerTo(1, found('x'));
  await show(false);
  await loseLine();
  await act(() => wait(50));
  expect(asked).toHaveLength(1);
  await show(true);
  expect(asked).toHaveLength(2);
  expect(shown()).toMatchObject({ busy: false, data: ['x'] });
  await answerTo(2, undefined);
  expect(shown()).toMatchObject({ failed: false, data: ['x'] });
  await act(async () => shown().refresh());
  await answerTo(3, undefined);
  expect(shown()).toMatchObject({ failed: true, data: ['x'] });
});

test('what a film or a form was made from stands, whoever comes back', async () => {
  const { asked, answerTo, show, shown } = await askFor({ id: 'a' }, { once: true });
  await answerTo(1, undefined);
  await show(false);
  await show(true);
  await answerTo(2, found('x'));
  await show(false);
  await show(true);
  let forget = () => {};
  const isBack = new Promise<void>((resolve) => {
    forget = onStale(resolve);
  });
  await loseLine();
  await act(() => isBack);
  forget();
  expect(asked).toHaveLength(2);
  expect(shown().data).toEqual(['x']);
});

test('asks every few moments while it shows, one question at a time', async () => {
  const { asked, answerTo, show, shown } = await askFor({ id: 'a' }, { every: 20 });
  await waitFor(() => expect(asked).toHaveLength(1));
  await act(() => wait(100));
  expect(asked).toHaveLength(1);
  await answerTo(1, found('x'));
  await answerTo(2, found('y'));
  expect(shown().data).toEqual(['y']);
  await show(false);
  await answerTo(asked.length, found('z'));
  const before = asked.length;
  await act(() => wait(100));
  expect(asked).toHaveLength(before);
});

test('a screen that opens has not been returned to', async () => {
  const { wrapper, show } = openScreen();
  const again = jest.fn();
  await renderHook(() => useOnStale(again), { wrapper });
  await show(true);
  expect(again).not.toHaveBeenCalled();
  await show(false);
  await show(true);
  expect(again).toHaveBeenCalledTimes(1);
});

test('what changes while an answer is on its way is asked for after that', async () => {
  const { asked, answerTo, shown } = await askFor({ id: 'a' }, { hears: [EventCode.taskChanged] });
  await answerTo(1, found('first'));
  const hear = () =>
    act(async () => dispatch(ImActions.textMessageReceive({ msgCode: EventCode.taskChanged, msgBody: {} })));
  await hear();
  await waitFor(() => expect(asked).toHaveLength(2));
  await hear();
  await waitFor(() => expect(asked).toHaveLength(3));
  await answerTo(3, found('after'));
  await answerTo(2, found('before'));
  expect(shown().data).toEqual(['after']);
});

test('what the user changes while the list loads anew is in it', async () => {
  await startAs('13800000001');
  const { answerTo, show, shown } = await askFor({ id: 'a' });
  await answerTo(1, found('x', 'y'));
  await show(false);
  await show(true);
  await act(() => HomeApi.groupClass({ group_id: 'math', class_name: '三班' }));
  await answerTo(2, found('x', 'y'));
  await answerTo(3, found('x'));
  expect(shown().data).toEqual(['x']);
});

test('a list that has failed asks again in silence, as long as it shows', async () => {
  shortenIntervals(RETRY);
  const { asked, answerTo, show, shown } = await askFor({ id: 'a' });
  await answerTo(1, undefined);
  await show(false);
  await act(() => wait(50));
  expect(asked).toHaveLength(1);
  await show(true);
  for (const request of [2, 3]) await answerTo(request, undefined);
  await answerTo(4, found('x'));
  expect(shown()).toMatchObject({ failed: false, data: ['x'] });
  const count = asked.length;
  await act(() => wait(50));
  expect(asked).toHaveLength(count);
  expect(asked.slice(2).every(({ isQuiet }) => isQuiet)).toBe(true);
});
