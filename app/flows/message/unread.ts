import { MessageActions } from '#/actions';
import { MessageApi } from '#/net/api';
import { put } from '#/session/session';
import { every } from '../flow';

/** Messages that wait for the user: how many there are, for the badge of the message tab, and what became of them. */
export const unreadFlows = () => [
  every(MessageActions.getMsgUnReadCount, {
    ask: () => MessageApi.msgUnReadCount(),
    done: ({ un_read_count }) => put(MessageActions.setMsgCount({ msg_total_count: un_read_count })),
  }),
  // Lists show it after their next load.
  every(MessageActions.updateMsgStatus, {
    ask: ({ message_id, status }) => MessageApi.updateMsgStatus({ message_ids: [message_id].flat(), status }),
  }),
];
