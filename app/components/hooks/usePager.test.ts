/*
 * Checks which pages a list requests, and which answers it passes on, when requests fail, overlap
 * or end too late. `openList` renders the hook and records each request, which stays pending until
 * the test calls its `answer`. The tests then compare the requested page numbers with the entries
 * of `loaded`, such as `2: y` for the row `y` of page 2. Going offline and online again makes the
 * list stale.
 */
import { act, renderHook, waitFor } from '@testing-library/react-native';
import type { ApiResponse } from '#/net/response';
import { setNetwork } from '../../../test/native';
import { usePager } from './usePager';

type Respond = (data?: string[]) => Promise<void>;

/** A list whose responses are controlled by the test. */
async function openList(loadedRows?: { rows: number; size: number }) {
  const requests: { filter: string; page: number; size?: number; answer: Respond }[] = [];
  const loaded: string[] = [];
  const fetchPage = (filter: string) => (page: number, size?: number) =>
    new Promise<ApiResponse<string[]>>((resolve) => {
      requests.push({
        filter,
        page,
        size,
        // An empty array is truthy, so `answer([])` is a successful page without rows, while
        // `answer(undefined)` resolves with `undefined`, which the hook counts as a failure.
        answer: async (data) => act(async () => resolve(data && { success: true, data })),
      });
    });
  // `loadedRows` stays the same throughout a test, so the hook sees an unchanged row count
  // whatever is answered.
  const { result, rerender } = await renderHook(
    ({ filter }: { filter: string }) =>
      usePager(fetchPage(filter), filter, (rows, page) => loaded.push(`${page}: ${rows}`), loadedRows),
    { initialProps: { filter: 'a' } },
  );
  // The hook waits for an idle moment before it requests the first page.
  await waitFor(() => expect(requests).toHaveLength(1));
  const latest = () => requests.at(-1) as (typeof requests)[number];
  return { requests, loaded, latest, pager: () => result.current, rerender };
}

test('loads one page at a time, and requests a failed page again', async () => {
  const { requests, loaded, latest, pager } = await openList();
  pager().next();
  await latest().answer(['x']);
  await act(async () => pager().next());
  // The request for page 2 has already marked the hook's ref as busy, so this call sends nothing.
  pager().next();
  expect(requests).toHaveLength(2);
  expect(pager()).toMatchObject({ busy: true, refreshing: false });
  await latest().answer(undefined);
  expect(pager().busy).toBe(false);
  // The failure has left the last loaded page at 1, so `next` asks for page 2 again.
  await act(async () => pager().next());
  await latest().answer(['y']);
  expect(requests.map(({ page }) => page)).toEqual([1, 2, 2]);
  expect(loaded).toEqual(['1: x', '2: y']);
});

test('no next page is requested before the first one has loaded', async () => {
  const { requests, latest, pager } = await openList();
  await latest().answer(undefined);
  await act(async () => pager().next());
  expect(requests).toHaveLength(1);
});

test('a page without new rows is the last one', async () => {
  const { requests, latest, pager } = await openList({ rows: 10, size: 10 });
  await latest().answer(['x']);
  await act(async () => pager().next());
  await latest().answer([]);
  // The hook noted 10 rows when page 2 came and still sees 10, so it takes the list as complete.
  await act(async () => pager().next());
  expect(requests.map(({ page }) => page)).toEqual([1, 2]);
});

test('a failed page is requested again when the network returns, and not before', async () => {
  const { requests, loaded, latest, pager } = await openList();
  await latest().answer(['x']);
  await act(async () => pager().next());
  await latest().answer(undefined);
  expect(pager().failed).toBe(true);
  await act(async () => setNetwork(true));
  expect(requests).toHaveLength(2);
  await act(async () => setNetwork(false));
  await act(async () => setNetwork(true));
  await waitFor(() => expect(requests).toHaveLength(3));
  await latest().answer(['y']);
  expect(pager()).toMatchObject({ failed: false, busy: false });
  expect(loaded).toEqual(['1: x', '2: y']);
});

test('with a failed page, a stale list fetches the rows before it, too', async () => {
  const { requests, latest, pager } = await openList({ rows: 10, size: 10 });
  await latest().answer(['x']);
  await act(async () => pager().next());
  await latest().answer(undefined);
  // Page 2 has failed, so the stale list moves the start of the request to page 1 and keeps its
  // end at page 2: one request for 2 × 10 = 20 rows. `retry` repeats that same range.
  await act(async () => setNetwork(false));
  await act(async () => setNetwork(true));
  await waitFor(() => expect(requests).toHaveLength(3));
  await latest().answer(undefined);
  await act(async () => pager().retry());
  expect(requests.slice(2)).toMatchObject([
    { page: 1, size: 20 },
    { page: 1, size: 20 },
  ]);
  await latest().answer(['x']);
  expect(pager()).toMatchObject({ failed: false, busy: false });
});

test('starts over on refresh or with another filter, and drops late responses', async () => {
  const { requests, loaded, latest, pager, rerender } = await openList();
  await latest().answer(['x']);
  await act(async () => pager().next());
  await act(async () => pager().refresh());
  expect(pager().refreshing).toBe(true);
  // The refresh has a newer request number, so this answer neither reaches `loaded` nor ends the
  // refresh.
  await requests[1]?.answer(['late']);
  expect(pager().refreshing).toBe(true);
  await rerender({ filter: 'b' });
  await waitFor(() => expect(requests).toHaveLength(4));
  await requests[2]?.answer(['late']);
  expect(latest()).toMatchObject({ filter: 'b', page: 1 });
  await latest().answer(['y']);
  expect(loaded).toEqual(['1: x', '1: y']);
  expect(pager().busy).toBe(false);
});

test('a stale list fetches all loaded rows at once, and ignores `next` meanwhile', async () => {
  // 12 rows at 10 a page are 1.2 pages, rounded up to 2, so the refetch asks for 20 rows.
  const { requests, loaded, latest, pager } = await openList({ rows: 12, size: 10 });
  await latest().answer(['x']);
  await act(async () => setNetwork(false));
  await act(async () => setNetwork(true));
  await waitFor(() => expect(latest()).toMatchObject({ page: 1, size: 20 }));
  await act(async () => pager().next());
  await latest().answer(['y']);
  // Only one page is full (1.2 rounded down), so `next` asks for page 2, although the refetch has
  // covered two pages.
  await act(async () => pager().next());
  // Two of the rows are on the second page, which may have no others.
  await latest().answer([]);
  // Page 2 lies within the refetched range, so its empty answer doesn't mark the end, and page 3
  // is requested.
  await act(async () => pager().next());
  expect(requests.map(({ page }) => page)).toEqual([1, 1, 2, 3]);
  expect(loaded).toEqual(['1: x', '1: y', '2: ']);
});
