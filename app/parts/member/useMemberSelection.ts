import { useState } from 'react';
import { useSubmit } from '#/components';
import type { Member } from '#/domain/records';
import { ensure } from '#/feedback/checks';
import { judgeGroupIsEnd } from '#/feedback/courses';
import { toast_info } from '#/feedback/toast';
import type { ApiResponse } from '#/net/response';
import { whileWaiting } from '#/session/sending';
import { readState } from '#/session/session';
import { toggled } from '../choice/selection';

type Options = {
  /** who can be selected; left out if not all of them have loaded */
  members?: Member[];
  /** reloads the list */
  refresh: () => void;
  /** Members stay in the list when they are moved, and stay selected. */
  keepsMoved?: boolean;
};
type Selection = {
  ids: string[];
  /** the request for all members, who will be selected */
  loading?: Promise<unknown>;
};

const idsOf = (members: Member[]) => members.map(({ user_id }) => user_id);

/** The members that are selected in a list, to be moved elsewhere by a `MoveMemberModal`. */
export function useMemberSelection({ members, refresh, keepsMoved = false }: Options) {
  const [selection, setSelection] = useState<Selection>();
  const [isMoving, setMoving] = useState(false);
  const { busy, submit } = useSubmit();

  const held = selection?.ids ?? [];
  // Selected members may have left since.
  const remaining = members && new Set(idsOf(members));
  const ids = remaining ? held.filter((id) => remaining.has(id)) : held;

  const select = (ids: string[]) => setSelection((before) => before && { ...before, ids });
  /** Whether nobody is selected; a toast says so. */
  const toastIfNoneSelected = () => !ensure(ids.length > 0, '请选择成员', toast_info);
  return {
    ids,
    isSelecting: selection !== undefined,
    isLoadingAll: selection?.loading !== undefined,
    busy,
    start: () => setSelection({ ids: [] }),
    stop: () => setSelection(undefined),
    select,
    toggle: ({ user_id }: Member) => select(toggled(ids, user_id)),
    async selectAll(load: () => Promise<Member[] | undefined>) {
      const loading = whileWaiting(load);
      setSelection((before) => before && { ...before, loading });
      const all = idsOf((await loading) ?? []);
      // The user may have cancelled meanwhile, and have begun another selection.
      setSelection((before) => (before?.loading === loading ? { ids: [...new Set([...before.ids, ...all])] } : before));
    },
    toastIfNoneSelected,
    /** whether the dialog is open */
    isMoving,
    openMove: () => setMoving(!judgeGroupIsEnd(readState(({ home }) => home.course)) && !toastIfNoneSelected()),
    closeMove: () => setMoving(false),
    /** Sends a change of the selected members. */
    change: (request: () => Promise<ApiResponse<unknown>>) =>
      submit(async () => {
        const answer = await request();
        if (!answer?.success) return;
        if (!keepsMoved) select([]);
        refresh();
      }),
  };
}
export type MemberSelection = ReturnType<typeof useMemberSelection>;
