import { useLayoutEffect, useState } from 'react';
import { useSelector } from 'react-redux';
import { MessageActions } from '#/actions';
import type { MessageKind } from '#/actions/message';
import { type Pager, useOnStale, usePager } from '#/components';
import { endOf } from '#/domain/messages';
import type { MessageItem } from '#/domain/records';
import { kinds } from '#/flows/message/kinds';
import { renewMessages } from '#/flows/message/messages';
import { dispatch, dispatchAsync, readState } from '#/session/session';
import type { RootState } from '#/state';

/** The messages of a kind, page by page: all, or with `msg_status` 0 the unread ones. */
export function useMessages(msgType: MessageKind, msg_status: number | null) {
  const { list, load, show } = kinds[msgType];
  const read = ({ message }: RootState) => message[list];
  const rows = useSelector(read);
  const end = (held: MessageItem[]) => endOf(held, msgType === 'todo');
  /** Behind this one there is nothing more. */
  const [last, setLast] = useState<string>();

  useLayoutEffect(() => {
    dispatch(MessageActions.setMsgFilter({ msgType, msg_status }));
    dispatch(show([]));
    setLast(undefined);
    return () => dispatch(MessageActions.setMsgFilter({ msgType }));
  }, [msgType, msg_status, show]);

  const pager = usePager(async (page) => {
    const last_msg_id = page > 1 ? end(readState(read)) : undefined;
    const answer = await dispatchAsync(load({ msg_status, last_msg_id }));
    if (answer?.success && last_msg_id && last_msg_id === end(readState(read))) setLast(last_msg_id);
    return answer;
  }, String(msg_status));
  useOnStale(() => {
    if (!pager.busy && !pager.failed) renewMessages(msgType);
  });

  const isWhole = rows.length === 0 || end(rows) === last;
  return { rows, pager: { ...pager, next: isWhole ? undefined : pager.next } satisfies Pager };
}
