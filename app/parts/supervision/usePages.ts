import { useState } from 'react';
import { type Pager, usePager, useReturn } from '#/components';
import type { Answer } from '#/net/answer';

type Page<Entry> = { records: Entry[]; total?: number };
type Held<Entry> = { rows: Entry[]; total?: number };

/**
 * A list of the platform, as far as it was loaded. Whoever returns to it sees what has become of it, and keeps the
 * place.
 */
export function usePages<Entry>(
  ask: (page: number, size: number) => Promise<Answer<Page<Entry>>>,
  size: number,
): Held<Entry> & { pager: Pager } {
  const [held, setHeld] = useState<Held<Entry>>({ rows: [] });
  const pager = usePager(
    (page) => ask(page, size),
    '',
    ({ records, total }, page) =>
      setHeld((before) =>
        // A later page that is empty does not tell how many there are.
        page === 1 ? { rows: records, total } : { rows: [...before.rows, ...records], total: total || before.total },
      ),
  );
  useReturn(async () => {
    if (pager.busy || pager.failed) return;
    const pages = Math.max(1, Math.ceil(held.rows.length / size));
    const answer = await ask(1, pages * size);
    // Another page may have come meanwhile.
    if (answer?.success) setHeld((now) => (now === held ? { ...answer.data, rows: answer.data.records } : now));
  });
  const isWhole = held.total !== undefined && held.rows.length >= held.total;
  return { ...held, pager: isWhole ? { ...pager, next: undefined } : pager };
}
