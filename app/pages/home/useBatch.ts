import { useState } from 'react';
import { type Pager, useQuery } from '#/components';
import { QMApi } from '#/net/api';
import type { ApiResponse } from '#/net/response';

/**
 * The batches in which the user reviews, and the courses of the selected one, which is the first by default. Both are
 * reloaded when the user returns from a review.
 */
export function useBatch<Courses>(
  status: '0' | '1',
  load: (fields: { batchId?: string }) => Promise<ApiResponse<Courses>>,
) {
  const batches = useQuery(QMApi.getCourseAssessBatchInfoListByUserId, { status });
  const [batchId, setBatchId] = useState<string>();
  const first = batches.data?.[0]?.id;
  // It stays selected, even if a later response begins with another one.
  if (batchId === undefined && first !== undefined) setBatchId(first);
  const courses = useQuery(load, batches.data && { batchId });

  const options = (batches.data ?? []).map(({ id, activityName = '', batchCode = '' }) => ({
    label: `${activityName}_${batchCode}`,
    value: id,
  }));
  const refresh = () => {
    batches.refresh();
    courses.refresh();
  };
  const pager: Pager = { ...(batches.data ? courses : batches), refresh };
  const choose = (id: string) => {
    setBatchId(id);
    batches.refresh();
  };
  return { options, batchId, choose, data: courses.data, pager };
}
