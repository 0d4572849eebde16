/*
 * Runs the list against a fake server and feeds it the layout events that a phone would send, as
 * the test renderer measures nothing. `openList` renders the list and reports the window's height;
 * `layOut` must follow, since it reports the heights of rows and content until no more rows
 * appear. The tests then compare the number of rendered rows with the pages requested. The last
 * test needs no server: it gives `PagedList` its rows directly and watches where it scrolls.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { ScrollView, Text } from 'react-native';
import { wait } from '#/platform/wait';
import { pullToRefresh } from '../../../test/app';
import { usePagedQuery } from '../hooks/usePagedQuery';
import { PagedList } from './PagedList';

const ROW_HEIGHT = 70;
/** Longer than a list waits before it asks for more. */
const STABLE_STEPS = 6;
type Element = { parent: Element | null; props: { onLayout?: unknown } };
/**
 * Climbs from a row's text to the nearest ancestor that listens for `onLayout`, or to the root if
 * there is none.
 */
const withLayout = (element: Element): Element =>
  element.props.onLayout || !element.parent ? element : withLayout(element.parent);

/** Measures what the list renders, as a phone does, until it renders nothing more. */
async function layOut() {
  const rows = () => screen.queryAllByText(/^row/);
  // Counts rounds without new rows. New rows set `steps` to 0 and the loop raises it to 1, so five
  // quiet rounds must follow, 300 ms in all, which outlasts the list's 200 ms timer.
  for (let steps = 0, before = 0; steps < STABLE_STEPS; steps++) {
    for (const [index, row] of rows().entries()) {
      const layout = { x: 0, y: index * ROW_HEIGHT, width: 400, height: ROW_HEIGHT };
      await fireEvent(withLayout(row) as typeof row, 'layout', { nativeEvent: { layout } });
    }
    if (before !== rows().length) {
      before = rows().length;
      steps = 0;
      // Ten rows make 700 px: too few for a window of 1000, so the list asks for page 2; twenty
      // make 1400 and it stops.
      await fireEvent(screen.getByTestId('list'), 'contentSizeChange', 400, before * ROW_HEIGHT);
    }
    await act(() => wait(60));
  }
  return rows().length;
}

type Row = { id: string };
const idOf = ({ id }: Row) => id;
type ListProps = { fetchPage: Parameters<typeof usePagedQuery<Row>>[0] };
function List({ fetchPage }: ListProps) {
  const { rows, pager } = usePagedQuery(fetchPage, { size: 10, idOf });
  const renderItem = ({ item }: { item: Row }) => <Text>{item.id}</Text>;
  return <PagedList testID="list" data={rows} pager={pager} keyExtractor={idOf} renderItem={renderItem} />;
}

/** A list on a phone of this height, which loads ten rows at a time. The server gives `limit` rows at most. */
async function openList(total: number, height: number, limit = total) {
  const all = Array.from({ length: total }, (_, index) => ({ id: `row ${index}` }));
  // Returned by reference, so a test that reads it later also sees the requests made after
  // `openList`.
  const requests: number[] = [];
  const state = { fails: false };
  const fetchPage = async (page: number, size: number) => {
    requests.push(page);
    // An answer of undefined counts as a failed request; page 1 still succeeds, so the first rows
    // stay.
    if (state.fails && page > 1) return undefined;
    // The page is cut out first and then shortened to `limit`, while `total` remains the full
    // count.
    const records = all.slice((page - 1) * size, page * size).slice(0, limit);
    return { success: true as const, data: { records, total } };
  };
  await render(<List fetchPage={fetchPage} />);
  await fireEvent(screen.getByTestId('list'), 'layout', { nativeEvent: { layout: { width: 400, height } } });
  const refresh = () => act(async () => pullToRefresh(screen.getByText('row 0')));
  return { requests, state, refresh };
}

test.each([
  [9, 1000, 9, [1]],
  [11, 1000, 11, [1, 2]],
  [25, 2000, 25, [1, 2, 3]],
  // The others load once the user scrolls.
  [60, 400, 10, [1]],
  [60, 1000, 20, [1, 2]],
])('a list of %i rows fills a window of %i px', async (total, height, loaded, pages) => {
  const { requests, refresh } = await openList(total, height);
  // `layOut` is awaited first, so `requests` is compared once loading has settled.
  expect([await layOut(), requests]).toEqual([loaded, pages]);
  await refresh();
  expect([await layOut(), requests]).toEqual([loaded, [...pages, 1]]);
});

test.each([10, 25])('no row is missing after a refresh from a server that gives %i rows at most', async (limit) => {
  const { refresh } = await openList(60, 5000, limit);
  expect(await layOut()).toBe(60);
  await refresh();
  expect(await layOut()).toBe(60);
});

test('after a failed page, a refresh loads it again', async () => {
  const { requests, state, refresh } = await openList(15, 2000);
  state.fails = true;
  expect(await layOut()).toBe(10);
  await screen.findByText('加载失败');
  state.fails = false;
  await refresh();
  // Pages 1 and 2 come from the first load, where 2 failed; the refresh adds 1 and then 2 again.
  expect([await layOut(), requests]).toEqual([15, [1, 2, 1, 2]]);
});

test('another filter shows from the top, and the one before where the user left it', async () => {
  const rows = Array.from({ length: 30 }, (_, index) => ({ id: `row ${index}` }));
  const list = (folder: string) => (
    <PagedList testID="list" data={rows} filterKey={folder} renderItem={({ item }) => <Text>{item.id}</Text>} />
  );
  await render(list('a'));
  const scroll = (y: number) =>
    fireEvent.scroll(screen.getByTestId('list'), {
      nativeEvent: {
        contentOffset: { y },
        contentSize: { height: 2100 },
        layoutMeasurement: { width: 400, height: 500 },
      },
    });
  // Every scroll view of the tests shares its methods.
  const { scrollTo } = new ScrollView({});
  await scroll(700);
  await screen.rerender(list('b'));
  expect(scrollTo).toHaveBeenLastCalledWith({ y: 0, animated: false });
  // Stores a place for "b" too, which must not replace the 700 kept for "a".
  await scroll(0);
  await screen.rerender(list('a'));
  expect(scrollTo).toHaveBeenLastCalledWith({ y: 700, animated: false });
});
