import { MessageActions } from '#/actions';
import { AGREED, REFUSED, statusAfter } from '#/domain/applications';
import { UNREAD } from '#/domain/messages';
import { toast_info } from '#/feedback/toast';
import { showRefusal } from '#/net/endpoint';
import type { ApiResponse, RefusedResponse } from '#/net/response';
import { dispatch, readState } from '#/session/session';
import { dropMessage, kinds } from './kinds';

/** The user's answer to a request in a message; `msg_status` is the filter of the list that shows it. */
export type TodoAnswer = { message_id: string; verify: number; msg_status?: number | null };

/** Updates the message centre after the user has answered a request in a message. */
export function todoAnswered({ message_id, verify, msg_status }: TodoAnswer) {
  if (msg_status === UNREAD) return dropMessage('todo', message_id, true);
  // This list also shows read messages, so the row stays.
  const status = statusAfter(verify);
  const rows = readState(({ message }) => message.msgTodoNotices);
  dispatch(MessageActions.setMsgTodoNotices(rows.map((row) => (row.id === message_id ? { ...row, status } : row))));
}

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
