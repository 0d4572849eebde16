import { act, renderHook, waitFor } from '@testing-library/react-native';
import type { Answer } from '#/net/answer';
import { setNetwork } from '../../../test/native';
import { usePager } from './usePager';

type Give = (found?: string[]) => Promise<void>;

/** A list whose answers come when the test lets them. */
async function openList(held?: { rows: number; size: number }) {
  const asked: { filter: string; page: number; size?: number; answer: Give }[] = [];
  const shown: string[] = [];
  const ask = (filter: string) => (page: number, size?: number) =>
    new Promise<Answer<string[]>>((resolve) => {
      asked.push({
        filter,
        page,
        size,
        answer: async (found) => act(async () => resolve(found && { success: true, data: found })),
      });
    });
  const { result, rerender } = await renderHook(
    ({ filter }: { filter: string }) =>
      usePager(ask(filter), filter, (rows, page) => shown.push(`${page}: ${rows}`), held),
    { initialProps: { filter: 'a' } },
  );
  await waitFor(() => expect(asked).toHaveLength(1));
  const latest = () => asked.at(-1) as (typeof asked)[number];
  return { asked, shown, latest, pager: () => result.current, rerender };
}

test('goes on by one page at a time, and asks for a lost page again', async () => {
  const { asked, shown, latest, pager } = await openList();
  pager().next();
  await latest().answer(['x']);
  await act(async () => pager().next());
  pager().next();
  expect(asked).toHaveLength(2);
  expect(pager()).toMatchObject({ busy: true, refreshing: false });
  await latest().answer(undefined);
  expect(pager().busy).toBe(false);
  await act(async () => pager().next());
  await latest().answer(['y']);
  expect(asked.map(({ page }) => page)).toEqual([1, 2, 2]);
  expect(shown).toEqual(['1: x', '2: y']);
});

test('a list that never came is not asked for its next page', async () => {
  const { asked, latest, pager } = await openList();
  await latest().answer(undefined);
  await act(async () => pager().next());
  expect(asked).toHaveLength(1);
});

test('what could not be had is asked for again when the network returns, and then only', async () => {
  const { asked, shown, latest, pager } = await openList();
  await latest().answer(['x']);
  await act(async () => pager().next());
  await latest().answer(undefined);
  expect(pager().failed).toBe(true);
  await act(async () => setNetwork(true));
  expect(asked).toHaveLength(2);
  await act(async () => setNetwork(false));
  await act(async () => setNetwork(true));
  await waitFor(() => expect(asked).toHaveLength(3));
  await latest().answer(['y']);
  expect(pager()).toMatchObject({ failed: false, busy: false });
  expect(shown).toEqual(['1: x', '2: y']);
});

test('starts over when pulled down or filtered otherwise, and drops what comes late', async () => {
  const { asked, shown, latest, pager, rerender } = await openList();
  await latest().answer(['x']);
  await act(async () => pager().next());
  await act(async () => pager().refresh());
  expect(pager().refreshing).toBe(true);
  await asked[1]?.answer(['late']);
  expect(pager().refreshing).toBe(true);
  await rerender({ filter: 'b' });
  await waitFor(() => expect(asked).toHaveLength(4));
  await asked[2]?.answer(['late']);
  expect(latest()).toMatchObject({ filter: 'b', page: 1 });
  await latest().answer(['y']);
  expect(shown).toEqual(['1: x', '1: y']);
  expect(pager().busy).toBe(false);
});

test('a list that may have aged loads anew as far as it shows, whatever is asked for at its end meanwhile', async () => {
  const { asked, shown, latest, pager } = await openList({ rows: 12, size: 10 });
  await latest().answer(['x']);
  await act(async () => setNetwork(false));
  await act(async () => setNetwork(true));
  await waitFor(() => expect(latest()).toMatchObject({ page: 1, size: 20 }));
  await act(async () => pager().next());
  await latest().answer(['y']);
  await act(async () => pager().next());
  expect(asked.map(({ page }) => page)).toEqual([1, 1, 3]);
  expect(shown).toEqual(['1: x', '1: y']);
});
