import { useLayoutEffect, useState } from 'react';
import { useLatestCallback, usePager, useTimeout } from '#/components';
import { isForClass } from '#/domain/applications';
import { appendPage } from '#/domain/paging';
import { type Application, EventCode } from '#/domain/records';
import { HomeApi } from '#/net/api';

const PAGE_SIZE = 20;

/** The applications to join a course, or one of its classes, as far as they have loaded. */
export function useApplications(group_id: string, class_id: string | undefined) {
  const [all, setAll] = useState<Application[]>();
  const rows = all?.filter(isForClass(class_id));
  const pager = usePager(
    (page_index, page_size = PAGE_SIZE) =>
      HomeApi.getGroupApply({ group_id, msg_codes: EventCode.application, page_index, page_size }),
    group_id,
    ({ list }, page) => setAll((before) => (page === 1 ? list : appendPage(before ?? [], list, ({ id }) => id))),
    // Another teacher may answer them.
    { rows: all?.length ?? 0, size: PAGE_SIZE, group_id, staleOn: [EventCode.application, EventCode.memberJoined] },
  );
  // A list without rows doesn't load the next page by itself, but all applications may be for other classes so far.
  const findFirst = useLatestCallback(() => {
    if (!rows?.length) pager.next();
  });
  useLayoutEffect(() => {
    if (all?.length) findFirst();
  }, [all, findFirst]);
  const startTimeout = useTimeout();
  return {
    /** undefined until the first page has loaded */
    rows,
    pager,
    /** Shows the new status of an application before the list reloads. */
    setStatus: (id: string, status: number) =>
      setAll((before) => before?.map((row) => (row.id === id ? { ...row, msgStatus: [{ status }] } : row))),
    /** Debounced, so that several answers in a row reload the list once. */
    reloadIn: (time: number) => startTimeout(pager.refresh, time),
  };
}
