/*
 * Pages through the task messages of one account as a user would, against the server of the test
 * school. The first account changes a task's times twenty times to fill the list; the second one
 * then loads the first page, meets a page that fails, retries it and goes on to the end.
 */
import { act, renderHook, waitFor } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { Provider } from 'react-redux';
import { HomeApi } from '#/net/api';
import { startAs } from '../../../test/app';
import { school } from '../../../test/school';
import { useMessages } from './useMessages';

const PATH = 'message/im/task_notice';

test('older messages load page by page until the last one; a page that fails can be retried', async () => {
  await startAs('13800000001');
  const change = { group_id: 'math', task_id: 'task-math-film', start_time: 'a', end_time: 'b' };
  for (let count = 0; count < 20; count++) await HomeApi.updatePublishTime(change);
  const store = await startAs('13800000011');
  const wrapper = ({ children }: { children: ReactNode }) => <Provider store={store}>{children}</Provider>;
  const { result } = await renderHook(() => useMessages('task', null), { wrapper });
  await waitFor(() => expect(result.current.rows).toHaveLength(20));

  const next = () => act(async () => result.current.pager.next?.());
  await school.fail(PATH, { drop: true, times: 2 });
  await next();
  await waitFor(() => expect(result.current.pager.failed).toBe(true));
  await next();
  await waitFor(() => expect(result.current.rows.length).toBeGreaterThan(20));
  const cursors = result.current.rows.map(({ vernierId }) => vernierId);
  // Passes only if the cursors are free of duplicates and in descending order, so the retried page
  // was neither added twice nor put in the wrong place.
  expect(cursors).toEqual([...new Set(cursors)].sort().reverse());

  await waitFor(() => expect(result.current.pager.busy).toBe(false));
  // This request finds nothing older: next disappears and the number of rows stays as it was.
  await next();
  await waitFor(() => expect(result.current.pager.next).toBeUndefined());
  expect(result.current.rows).toHaveLength(cursors.length);
});
