import { MessageActions } from '#/actions';
import { statusAfter } from '#/domain/applications';
import { UNREAD } from '#/domain/messages';
import { put, select } from '#/session/session';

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
