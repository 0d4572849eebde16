import { MessageActions } from '#/actions';
import { put, select } from '#/session/session';

/** The user's verdict; 2 refuses. */
export const AGREE = 1;
/** The list shows unread messages only. */
const UNREAD = 0;
const oneLess = (count: number) => Math.max(0, count - 1);

/** What a message shows after the user's verdict. */
export const statusOf = (verify: number) => (verify === AGREE ? 2 : 3);

/** Shows in the message centre that the user has answered what a message asked. */
export function todoAnswered({ message_id, verify, msg_status }: TodoAnswer) {
  const { msgCountInfo, msgTodoNotices } = select(({ message }) => message);
  if (msg_status !== UNREAD) {
    const answered = { status: statusOf(verify) };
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
