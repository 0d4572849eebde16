import { useState } from 'react';
import { appendPage } from '#/domain/paging';
import type { ApiResponse } from '#/net/response';
import type { StaleOptions } from './useOnStale';
import { type Pager, usePager } from './usePager';
import { useStableResults } from './useStableResults';

type Page<Entry> = { records: Entry[]; total?: number };
type Loaded<Entry> = { rows: Entry[]; total?: number /** that the rows were loaded with */; filter: string };
type Options<Entry> = StaleOptions & { size: number; idOf: (entry: Entry) => string; filter?: string };

/**
 * A paged list that only one screen shows. When it is stale, all loaded rows are fetched again, which keeps the scroll
 * position.
 */
export function usePagedQuery<Entry>(
  fetchPage: (page: number, size: number) => Promise<ApiResponse<Page<Entry>>>,
  { size, idOf, filter = '', ...staleOptions }: Options<Entry>,
): Loaded<Entry> & { pager: Pager } {
  const [loaded, setLoaded] = useState<Loaded<Entry>>({ rows: [], filter });
  const pager = usePager(
    (page, rows = size) => fetchPage(page, rows),
    filter,
    ({ records, total }, page) =>
      setLoaded((previous) =>
        page === 1
          ? { rows: records, total, filter }
          : // An empty later page doesn't report the total.
            { ...previous, rows: appendPage(previous.rows, records, idOf), total: total || previous.total },
      ),
    { rows: loaded.rows.length, size, ...staleOptions },
  );
  const isComplete = loaded.total !== undefined && loaded.rows.length >= loaded.total;
  const visible = useStableResults(loaded, loaded.filter, loaded.rows.length === 0);
  return { ...visible, pager: isComplete ? { ...pager, next: undefined } : pager };
}
