import { useState } from 'react';
import { withPage } from '#/domain/pages';
import type { Answer } from '#/net/answer';
import type { Concern } from './useOnStale';
import { type Pager, usePager } from './usePager';
import { useStableResults } from './useStableResults';

type Page<Entry> = { records: Entry[]; total?: number };
type Held<Entry> = { rows: Entry[]; total?: number /** by which the rows were looked for */; filter: string };
type Options<Entry> = Concern & { size: number; idOf: (entry: Entry) => string; filter?: string };

/**
 * A list that only its screen shows, as far as it was loaded. Whoever returns to it sees what has become of it, and
 * keeps the place.
 */
export function usePagedQuery<Entry>(
  ask: (page: number, size: number) => Promise<Answer<Page<Entry>>>,
  { size, idOf, filter = '', ...concern }: Options<Entry>,
): Held<Entry> & { pager: Pager } {
  const [held, setHeld] = useState<Held<Entry>>({ rows: [], filter });
  const pager = usePager(
    (page, rows = size) => ask(page, rows),
    filter,
    ({ records, total }, page) =>
      setHeld((before) =>
        page === 1
          ? { rows: records, total, filter }
          : // A later page that is empty does not tell how many there are.
            { ...before, rows: withPage(before.rows, records, idOf), total: total || before.total },
      ),
    { rows: held.rows.length, size, ...concern },
  );
  const isWhole = held.total !== undefined && held.rows.length >= held.total;
  const shown = useStableResults(held, held.filter, held.rows.length === 0);
  return { ...shown, pager: isWhole ? { ...pager, next: undefined } : pager };
}
