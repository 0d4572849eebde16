/*
 * Keeps the user's message lists, one for each kind, with their counts and the filter chosen for a
 * kind. The three are independent: setting a filter neither reloads a list nor changes a count, so
 * whoever dispatches it must also dispatch the matching list.
 */
import { MessageActions } from '#/actions';
import type { MessageKind } from '#/actions/message';
import type { MessageCounts, MessageItem } from '#/domain/records';
import { replace, slice } from './slice';

export type MessageState = {
  msgTaskNotices: MessageItem[];
  msgCourseNotices: MessageItem[];
  msgTodoNotices: MessageItem[];
  msgPersonNotices: MessageItem[];
  msgSystemNotices: MessageItem[];
  /**
   * Begins with zeros, so that counts can be shown before the first answer.
   */
  msgCountInfo: MessageCounts;
  /** what the open list of a kind shows: 0 unread messages, null all */
  filters: Partial<Record<MessageKind, number | null>>;
};
const initial: MessageState = {
  msgTaskNotices: [],
  msgCourseNotices: [],
  msgTodoNotices: [],
  msgPersonNotices: [],
  msgSystemNotices: [],
  msgCountInfo: {
    task_msg_count: 0,
    course_msg_count: 0,
    todo_msg_count: 0,
    person_msg_count: 0,
    sys_msg_count: 0,
    msg_total_count: 0,
  },
  filters: {},
};

export const message = slice(initial, (on) => {
  on(MessageActions.setMsgTaskNotices, replace('msgTaskNotices'));
  on(MessageActions.setMsgCourseNotices, replace('msgCourseNotices'));
  on(MessageActions.setMsgTodoNotices, replace('msgTodoNotices'));
  on(MessageActions.setMsgPersonalNotices, replace('msgPersonNotices'));
  on(MessageActions.setMsgSystemNotices, replace('msgSystemNotices'));
  // Merged, so an update with some of the counts keeps the others.
  on(MessageActions.setMsgCount, (state, counts) => ({ ...state, msgCountInfo: { ...state.msgCountInfo, ...counts } }));
  // A kind without an entry has had no filter set, which differs from null.
  on(MessageActions.setMsgFilter, (state, { msgType, msg_status }) => ({
    ...state,
    filters: { ...state.filters, [msgType]: msg_status },
  }));
  on(MessageActions.initMsgState, () => initial);
});
