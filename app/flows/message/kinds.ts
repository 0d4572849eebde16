/*
 * Describes the five kinds of messages in one table, so that the flows can treat them alike. An
 * entry ties a kind to its load action, its list and counter in the state, and its server calls.
 * `query` wraps a server call and a formatter, so callers receive finished rows whichever record
 * type the server sends. `dropMessage` uses the same table to take one row out of the state after
 * a deletion.
 */
import { MessageActions } from '#/actions';
import type { ActionCreator } from '#/actions/action';
import type { MessageKind, MessageQuery } from '#/actions/message';
import type { MessageCounts, MessageItem } from '#/domain/records';
import { MessageApi } from '#/net/api';
import type { ApiResponse } from '#/net/response';
import { dispatch, readState } from '#/session/session';
import type { MessageState } from '#/state/message';
import { formatCourseMessage, formatPersonMessage, formatSysMessage, formatTaskMessage } from './format';

/**
 * `unread` is the count that the server sends along with a page, not the number of rows in `list`.
 */
type Page = { list: MessageItem[]; unread: number };
/**
 * A null `msg_status` asks for messages of every status. Without `last_msg_id` the first page is
 * meant.
 */
type PageRequest = { page_size: number; msg_status?: number | null; last_msg_id?: string };

/** What differs between the five kinds of messages. */
type Kind = {
  /**
   * Shown to the user, as the start of the notices after clearing or reading a whole kind.
   */
  name: string;
  load: ActionCreator<MessageQuery>;
  /**
   * Keeps the names of those state fields that hold message rows. Other fields map to never and
   * drop out of the union, so naming a counter or filter field here doesn't compile.
   */
  list: {
    [Field in keyof MessageState]: MessageState[Field] extends MessageItem[] ? Field : never;
  }[keyof MessageState];
  show: ActionCreator<MessageItem[]>;
  count: keyof MessageCounts;
  query: (page: PageRequest) => Promise<ApiResponse<Page>>;
  clear: () => Promise<ApiResponse>;
};

/** Loads a page and formats its messages. */
const query =
  <Message>(
    request: (page: PageRequest) => Promise<ApiResponse<{ list: Message[]; un_read_count?: number }>>,
    format: (message: Message) => MessageItem,
  ) =>
  async (page: PageRequest): Promise<ApiResponse<Page>> => {
    const answer = await request(page);
    // A failed answer goes back unchanged, so the caller still has its code and message.
    if (!answer?.success) return answer;
    const { list, un_read_count: unread = 0 } = answer.data;
    // A row that the formatter can't read, such as null, throws here and rejects the whole page,
    // so no partial list gets out.
    return { success: true, data: { list: list.map(format), unread } };
  };

/**
 * The record type demands an entry for each `MessageKind`. To-dos share the formatter of the task
 * messages, whose table holds the texts of the requests as well.
 */
export const kinds: Record<MessageKind, Kind> = {
  task: {
    name: '任务通知',
    load: MessageActions.getMsgTaskNotices,
    list: 'msgTaskNotices',
    show: MessageActions.setMsgTaskNotices,
    count: 'task_msg_count',
    query: query(MessageApi.queryTaskNotices, formatTaskMessage),
    clear: MessageApi.delAllTaskMsg,
  },
  course: {
    name: '课程公告',
    load: MessageActions.getMsgCourseNotices,
    list: 'msgCourseNotices',
    show: MessageActions.setMsgCourseNotices,
    count: 'course_msg_count',
    query: query(MessageApi.queryCourseNotices, formatCourseMessage),
    clear: MessageApi.delAllCourseMsg,
  },
  todo: {
    name: '待办事项',
    load: MessageActions.getMsgTodoNotices,
    list: 'msgTodoNotices',
    show: MessageActions.setMsgTodoNotices,
    count: 'todo_msg_count',
    query: query(MessageApi.queryTodoNotices, formatTaskMessage),
    clear: MessageApi.delAllTodoMsg,
  },
  sys: {
    name: '系统消息',
    load: MessageActions.getMsgSystemNotices,
    list: 'msgSystemNotices',
    show: MessageActions.setMsgSystemNotices,
    count: 'sys_msg_count',
    query: query(MessageApi.querySystemNotices, formatSysMessage),
    clear: MessageApi.delAllSystemMsg,
  },
  person: {
    name: '个人消息',
    load: MessageActions.getMsgPersonalNotices,
    list: 'msgPersonNotices',
    show: MessageActions.setMsgPersonalNotices,
    count: 'person_msg_count',
    query: query(MessageApi.queryPersonalNotices, formatPersonMessage),
    clear: MessageApi.delAllPersonalMsg,
  },
};

/** Removes a message from the list of its kind, and an unread one from the counters, too. */
export function dropMessage(kind: MessageKind, id: string, isUnread: boolean) {
  const { list, show, count } = kinds[kind];
  const { [list]: listed, msgCountInfo } = readState(({ message }) => message);
  dispatch(show(listed.filter((message) => message.id !== id)));
  // Messages already read are not part of the counters, so those stay as they are.
  if (!isUnread) return;
  // Counters may still be 0 because they were not loaded. With 0 to-dos and a total of 3, the
  // result is 0 and 2, not -1 and 2.
  const less = (name: keyof MessageCounts) => Math.max(0, msgCountInfo[name] - 1);
  dispatch(MessageActions.setMsgCount({ [count]: less(count), msg_total_count: less('msg_total_count') }));
}
