/*
 * Pages through one kind of message whose rows live in the store and not in the hook. Each page is
 * loaded by a dispatched action, and the cursor for the following one is worked out from the rows
 * the store then holds.
 */
import { useLayoutEffect, useState } from 'react';
import { useSelector } from 'react-redux';
import { MessageActions } from '#/actions';
import type { MessageKind } from '#/actions/message';
import { type Pager, useOnStale, usePager } from '#/components';
import { nextCursor } from '#/domain/messages';
import type { MessageItem } from '#/domain/records';
import { kinds } from '#/flows/message/kinds';
import { reloadMessages } from '#/flows/message/messages';
import { dispatch, dispatchAsync, readState } from '#/session/session';
import type { RootState } from '#/state';

/** The messages of a kind, page by page: all, or with `msg_status` 0 the unread ones. */
export function useMessages(msgType: MessageKind, msg_status: number | null) {
  const { list, load, show } = kinds[msgType];
  const selectRows = ({ message }: RootState) => message[list];
  const rows = useSelector(selectRows);
  const cursorOf = (messages: MessageItem[]) => nextCursor(messages, msgType === 'todo');
  /** The cursor after which the server had no more messages. */
  const [lastCursor, setLastCursor] = useState<string>();

  // A layout effect runs before the screen is painted, so rows left over from another filter are
  // emptied before anybody sees them. The cleanup sets the filter without a msg_status.
  useLayoutEffect(() => {
    dispatch(MessageActions.setMsgFilter({ msgType, msg_status }));
    dispatch(show([]));
    setLastCursor(undefined);
    return () => dispatch(MessageActions.setMsgFilter({ msgType }));
  }, [msgType, msg_status, show]);

  const pager = usePager(async (page) => {
    // Reads the store at the time of the call, since rows belongs to the render that created this
    // function.
    const last_msg_id = page > 1 ? cursorOf(readState(selectRows)) : undefined;
    const answer = await dispatchAsync(load({ msg_status, last_msg_id }));
    // If the cursor is the same after a successful load as the one sent, the page brought nothing
    // older. Page 1 sends no cursor and so can't mark the end.
    if (answer?.success && last_msg_id && last_msg_id === cursorOf(readState(selectRows))) setLastCursor(last_msg_id);
    return answer;
  }, String(msg_status));
  useOnStale(() => {
    if (!pager.busy && !pager.failed) reloadMessages(msgType);
  });

  // An empty list has no cursor to go on from. Once the last row changes, its cursor differs from
  // lastCursor and next is offered again.
  const isComplete = rows.length === 0 || cursorOf(rows) === lastCursor;
  return { rows, pager: { ...pager, next: isComplete ? undefined : pager.next } satisfies Pager };
}
