import { useState } from 'react';
import { usePager, useTimeout } from '#/components';
import { isFor } from '#/domain/applications';
import { withPage } from '#/domain/pages';
import { type Application, EventCode } from '#/domain/records';
import { HomeApi } from '#/net/api';

const PAGE_SIZE = 20;

/** Those who want to join a course, or one class of it, as far as they are loaded. */
export function useApplications(group_id: string, class_id: string | undefined) {
  const [all, setAll] = useState<Application[]>();
  const isMeant = isFor(class_id);
  const pager = usePager(
    (page_index, page_size = PAGE_SIZE) =>
      HomeApi.getGroupApply({ group_id, msg_codes: EventCode.application, page_index, page_size }),
    group_id,
    ({ list }, page) => {
      setAll((before) => (page === 1 ? list : withPage(before ?? [], list, ({ id }) => id)));
      // The list asks for more when it has grown and is at its end, which a page with nobody for it would prevent.
      if (list.length && !list.some(isMeant)) pager.next();
    },
    // Somebody else may settle them.
    { rows: all?.length ?? 0, size: PAGE_SIZE, group_id, hears: [EventCode.application, EventCode.memberJoined] },
  );
  const later = useTimeout();
  return {
    /** nothing before the first ones have come */
    rows: all?.filter(isMeant),
    pager,
    /** Shows what has become of an application, before the list tells so itself. */
    settle: (id: string, status: number) =>
      setAll((before) => before?.map((row) => (row.id === id ? { ...row, msgStatus: [{ status }] } : row))),
    /** After several verdicts in a row the list loads once. */
    reloadIn: (time: number) => later(pager.refresh, time),
  };
}
