/*
 * Defines the actions of the message centre. Each kind of message has its own pair of actions, one
 * that asks with a `MessageQuery` and one that sets the items, while clearing, filtering and
 * marking as read take the kind as a field. In `msg_status`, 0 is a real filter and differs from
 * `null` and from a missing field, so test for it explicitly: a check for truthiness would treat
 * all three alike.
 */
import type { MessageCounts, MessageItem, MessageStatus } from '#/domain/records';
import { action } from './action';

/**
 * Names the list that an action is for. Most actions carry it as `msgType`, but `deleteMsgNotice`
 * carries it as `key`. A new kind also needs its own get and set actions below.
 */
export type MessageKind = 'task' | 'course' | 'todo' | 'sys' | 'person';

/** `msg_status` 0 asks for unread messages only. */
export type MessageQuery = { msg_status?: number | null; last_msg_id?: string; page_size?: number };

/** The user agrees (1) or refuses (2) from the list that `msg_status` filters. */
type Decision = { verify: number; message_id: string; msg_status?: number | null };

/** The message centre. */
export const MessageActions = {
  initMsgState: action('MSG_INIT_STATE'),
  updateMsgStatus: action<{ message_id: string | string[]; status: MessageStatus }>('NOTIFICATIONS_UPDATE_STATUS'),
  getMsgTaskNotices: action<MessageQuery>('GET_MSG_TASK_NOTICES'),
  setMsgTaskNotices: action<MessageItem[]>('SET_MSG_TASK_NOTICES'),
  getMsgCourseNotices: action<MessageQuery>('GET_MSG_COURSE_NOTICES'),
  setMsgCourseNotices: action<MessageItem[]>('SET_MSG_COURSE_NOTICES'),
  getMsgTodoNotices: action<MessageQuery>('GET_MSG_TODO_NOTICES'),
  setMsgTodoNotices: action<MessageItem[]>('SET_MSG_TODO_NOTICES'),
  getMsgPersonalNotices: action<MessageQuery>('GET_MSG_PERSONAL_NOTICES'),
  setMsgPersonalNotices: action<MessageItem[]>('SET_MSG_PERSONAL_NOTICES'),
  getMsgSystemNotices: action<MessageQuery>('GET_MSG_SYSTEM_NOTICES'),
  setMsgSystemNotices: action<MessageItem[]>('SET_MSG_SYSTEM_NOTICES'),
  deleteMsgNotice: action<{ key: MessageKind; id: string; status: MessageStatus }>('DELETE_MSG_NOTICES'),
  /** the filter of the open list of a kind; without `msg_status` once it has closed */
  setMsgFilter: action<{ msgType: MessageKind; msg_status?: number | null }>('SET_MSG_FILTER'),
  setMsgCount: action<Partial<MessageCounts>>('SET_MSG_NOTICES_COUNT'),
  clearMessagesByType: action<{ msgType: MessageKind }>('MSG_CENTER_CLEAR_MESSAGES_BY_TYPE'),
  getMsgUnReadCount: action('MSG_GET_UN_READ_COUNT'),
  verifyCloneSite: action<Decision & { applay_id: string }>('MSG_VERIFY_CLONE_SITE'),
  mergeSiteVerify: action<Decision & { siteId: string; mergeSiteId: string }>('MSG_MERGE_SITE_VERIFY'),
  verifyFriend: action<Decision & { friend_id: string }>('MESG_VERIFY_FRIEND'),
  readAllMessagesByType: action<{ msgType: MessageKind }>('MSG_CENTER_READ_ALL_MESSAGES_BY_TYPE'),
};
