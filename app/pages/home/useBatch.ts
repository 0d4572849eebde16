import { useState } from 'react';
import { type Pager, useQuery } from '#/components';
import type { Answer } from '#/net/answer';
import { QMApi } from '#/net/api';

/**
 * The batches in which the user reviews, and what one of them holds: the first one's until another is chosen. Whoever
 * returns from a review sees what has become of it.
 */
export function useBatch<Found>(status: '0' | '1', ask: (fields: { batchId?: string }) => Promise<Answer<Found>>) {
  const batches = useQuery(QMApi.getCourseAssessBatchInfoListByUserId, { status });
  const [batchId, setBatchId] = useState<string>();
  const first = batches.data?.[0]?.id;
  // It stays, whatever later answers begin with.
  if (batchId === undefined && first !== undefined) setBatchId(first);
  const found = useQuery(ask, batches.data && { batchId });

  const options = (batches.data ?? []).map(({ id, activityName = '', batchCode = '' }) => ({
    label: `${activityName}_${batchCode}`,
    value: id,
  }));
  const refresh = () => {
    batches.refresh();
    found.refresh();
  };
  const pager: Pager = { ...(batches.data ? found : batches), refresh };
  const choose = (id: string) => {
    setBatchId(id);
    batches.refresh();
  };
  return { options, batchId, choose, data: found.data, pager };
}
