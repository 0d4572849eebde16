import { MessageActions } from '#/actions';
import { AGREED, REFUSED, statusAfter } from '#/domain/applications';
import { UNREAD } from '#/domain/messages';
import { toast_info } from '#/feedback/toast';
import { showRefusal } from '#/net/endpoint';
import type { ApiResponse, RefusedResponse } from '#/net/response';
import { dispatch, readState } from '#/session/session';
import { kinds } from './message/kinds';

const decrement = (count: number) => Math.max(0, count - 1);

/** Updates the message centre after the user has answered a request in a message. */
export function todoAnswered({ message_id, verify, msg_status }: TodoAnswer) {
  const { msgCountInfo, msgTodoNotices } = readState(({ message }) => message);
  // This list also shows read messages, so the row stays.
  if (msg_status !== UNREAD) {
    const answered = { status: statusAfter(verify) };
    const rows = msgTodoNotices.map((row) => (row.id === message_id ? { ...row, ...answered } : row));
    return dispatch(MessageActions.setMsgTodoNotices(rows));
  }
  const { todo_msg_count, msg_total_count } = msgCountInfo;
  dispatch(
    MessageActions.setMsgCount({
      todo_msg_count: decrement(todo_msg_count),
      msg_total_count: decrement(msg_total_count),
    }),
  );
  dispatch(MessageActions.setMsgTodoNotices(msgTodoNotices.filter(({ id }) => id !== message_id)));
}
type TodoAnswer = { message_id: string; verify: number; msg_status?: number | null };

/**
 * If the request in a message was already answered, perhaps by a colleague, the user is told how, else why the server
 * refuses.
 */
export async function answerOnce(
  request: Promise<ApiResponse>,
  { message_id }: { message_id: string },
  showReason: (refusal: RefusedResponse) => void = showRefusal,
): Promise<ApiResponse> {
  const answer = await request;
  if (!answer || answer.success) return answer;
  const listed = await kinds.todo.query({ page_size: 100, msg_status: null });
  const status = listed?.success ? listed.data.list.find(({ id }) => id === message_id)?.status : undefined;
  if (status !== AGREED && status !== REFUSED) {
    showReason(answer);
    return answer;
  }
  const message = `该待办已处理：${status === AGREED ? '已同意' : '已拒绝'}`;
  toast_info(message);
  return { ...answer, message };
}
