import { MessageActions } from '#/actions';
import { MessageApi } from '#/net/api';
import { put } from '#/session/session';
import { every } from '../flow';

/** How many messages wait for the user, for the badge of the message tab. */
export const unreadFlows = () => [
  every(MessageActions.getMsgUnReadCount, {
    ask: () => MessageApi.msgUnReadCount(),
    done: ({ un_read_count }) => put(MessageActions.setMsgCount({ msg_total_count: un_read_count })),
  }),
];
