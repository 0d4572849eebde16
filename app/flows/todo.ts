import { MessageActions } from '#/actions';
import { statusAfter } from '#/domain/applications';
import { UNREAD } from '#/domain/messages';
import type { MessageItem } from '#/domain/records';
import type { Answer } from '#/net/answer';
import { askTwice, put, select } from '#/session/session';
import { kinds } from './message/kinds';

const oneLess = (count: number) => Math.max(0, count - 1);

/** Shows in the message centre that the user has answered what a message asked. */
export function todoAnswered({ message_id, verify, msg_status }: TodoAnswer) {
  const { msgCountInfo, msgTodoNotices } = select(({ message }) => message);
  // Else the list shows unread messages only.
  if (msg_status !== UNREAD) {
    const answered = { status: statusAfter(verify) };
    const rows = msgTodoNotices.map((row) => (row.id === message_id ? { ...row, ...answered } : row));
    return put(MessageActions.setMsgTodoNotices(rows));
  }
  const { todo_msg_count, msg_total_count } = msgCountInfo;
  put(
    MessageActions.setMsgCount({
      todo_msg_count: oneLess(todo_msg_count),
      msg_total_count: oneLess(msg_total_count),
    }),
  );
  put(MessageActions.setMsgTodoNotices(msgTodoNotices.filter(({ id }) => id !== message_id)));
}
type TodoAnswer = { message_id: string; verify: number; msg_status?: number | null };

/**
 * What a message asks is answered once: the school refuses the same answer if it comes again, and browsers repeat by
 * themselves what was cut off. So where it was not accepted, the message shows whether it counts all the same.
 */
export async function answerOnce(answering: Promise<Answer>, { message_id, verify }: TodoAnswer): Promise<Answer> {
  const answer = await answering;
  if (answer?.success) return answer;
  const todos = await askTwice(() => kinds.todo.query({ page_size: 100, msg_status: null }));
  const isGiven = ({ id, status }: MessageItem) => id === message_id && status === statusAfter(verify);
  return todos?.success && todos.data.list.some(isGiven) ? { success: true, data: undefined } : answer;
}
