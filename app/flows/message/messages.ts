import { ImActions, MessageActions } from '#/actions';
import type { MessageKind } from '#/actions/message';
import { AGREE, statusAfter } from '#/domain/applications';
import { endOf, READ, UNREAD, withPage } from '#/domain/messages';
import type { MessageCounts, MessageItem, MessageStatus } from '#/domain/records';
import { toast_fail, toast_success, toastIfNoResponse } from '#/feedback/toast';
import type { Answer } from '#/net/answer';
import { MessageApi } from '#/net/api';
import { dispatch, readState } from '#/session/session';
import { debounce } from '../debounce';
import { loads, takeEvery, toastRefusal } from '../flow';
import { answerOnce, todoAnswered } from '../todo';
import { kinds } from './kinds';

const PAGE_SIZE = 20;
const names = Object.keys(kinds) as MessageKind[];

const countUnread = debounce(() => dispatch(MessageActions.getMsgUnReadCount()));

/** What the open list of a kind shows; the others count unread messages only. */
const filterOf = (kind: MessageKind) => {
  const { [kind]: msg_status = UNREAD } = readState(({ message }) => message.filters);
  return msg_status;
};
/** Loads the head of a kind's list anew. Nobody who reads further down loses the place. */
export const renewMessages = (kind: MessageKind) => dispatch(kinds[kind].load({ msg_status: filterOf(kind) }));

/** One page of a kind. Answers for another filter than the open list's bring its counter only. */
const pageFlow = (kind: MessageKind) => {
  const { load, list, show, count, query } = kinds[kind];
  return loads(load, {
    leaving: () => {
      const before = filterOf(kind);
      return () => filterOf(kind) !== before;
    },
    held: ({ message }) => message[list],
    ask: ({ msg_status, last_msg_id, page_size = PAGE_SIZE }) => query({ page_size, msg_status, last_msg_id }),
    done: (page, { msg_status = null, last_msg_id: after, page_size = PAGE_SIZE }) => {
      const { [list]: held } = readState(({ message }) => message);
      const isFull = page.list.length >= page_size;
      if (msg_status === filterOf(kind)) dispatch(show(withPage(held, page.list, { after, isFull })));
      dispatch(MessageActions.setMsgCount({ [count]: page.unread }));
      countUnread();
    },
  });
};

/** Whatever is told may have become a message: open lists look for it. */
const renewOpenLists = debounce(() => {
  const { filters } = readState(({ message }) => message);
  for (const kind of names) if (filters[kind] !== undefined) renewMessages(kind);
});

/** Shows in a kind's list what has become of some of its messages, and counts the kind anew. */
function settle(kind: MessageKind, isMeant: (message: MessageItem) => boolean, status: MessageStatus) {
  const { list, show } = kinds[kind];
  const { [list]: held } = readState(({ message }) => message);
  dispatch(show(held.map((message) => (isMeant(message) ? { ...message, status } : message))));
  renewMessages(kind);
}

/** Also what no list has loaded. */
async function allUnread(kind: MessageKind): Promise<Answer<MessageItem[]>> {
  const all: MessageItem[] = [];
  let last_msg_id: string | undefined;
  do {
    const page = await kinds[kind].query({ page_size: 100, msg_status: UNREAD, last_msg_id });
    if (!page?.success) return page;
    all.push(...page.data.list);
    last_msg_id = endOf(page.data.list, kind === 'todo');
  } while (last_msg_id);
  return { success: true, data: all };
}
async function readAll(kind: MessageKind): Promise<Answer> {
  const unread = await allUnread(kind);
  if (!unread?.success) return unread;
  if (!unread.data.length) return { success: true, data: undefined };
  return MessageApi.updateMsgStatus({ message_ids: unread.data.map(({ id }) => id), status: READ });
}

/** The user's verdict on what a message asks for. */
type Verdict = { verify: number; message_id: string; msg_status?: number | null };
function answered(verdict: Verdict) {
  const { message_id, verify } = verdict;
  dispatch(MessageActions.updateMsgStatus({ message_id, status: statusAfter(verify) }));
  toast_success(verify === AGREE ? '已同意该申请' : '已拒绝该申请');
  todoAnswered(verdict);
}

const answerFlows = () => [
  takeEvery(MessageActions.verifyCloneSite, {
    ask: ({ applay_id, ...verdict }) =>
      answerOnce(MessageApi.verifyCloneSite({ applay_id, verify: verdict.verify }), verdict),
    done: (_, verdict) => answered(verdict),
  }),
  takeEvery(MessageActions.verifyFriend, {
    ask: ({ friend_id, ...verdict }) =>
      answerOnce(MessageApi.verifyFriend({ friend_id, status: statusAfter(verdict.verify) }), verdict),
    done: (_, verdict) => answered(verdict),
  }),
  takeEvery(MessageActions.mergeSiteVerify, {
    ask: ({ siteId, mergeSiteId, ...verdict }) =>
      answerOnce(MessageApi.mergeSiteVerify({ siteId, mergeSiteId, applyStatus: verdict.verify }), verdict),
    done: (_, verdict) => answered(verdict),
    refused: toastRefusal,
  }),
];

/** The message centre: pages and counters of five kinds, and what becomes of single messages. */
export const messageFlows = () => [
  ...names.map(pageFlow),
  takeEvery(ImActions.textMessageReceive, () => void renewOpenLists()),
  // The counters of the kinds are known only once all of them were loaded: the total is always the school's own.
  loads(MessageActions.getMsgUnReadCount, {
    ask: () => MessageApi.msgUnReadCount(),
    done: ({ un_read_count }) => dispatch(MessageActions.setMsgCount({ msg_total_count: un_read_count })),
  }),
  takeEvery(MessageActions.updateMsgStatus, {
    ask: ({ message_id, status }) => MessageApi.updateMsgStatus({ message_ids: [message_id].flat(), status }),
    done: (_, { message_id, status }) => {
      const isMeant = ({ id }: MessageItem) => [message_id].flat().includes(id);
      const held = readState(({ message }) => message);
      for (const kind of names) if (held[kinds[kind].list].some(isMeant)) settle(kind, isMeant, status);
      countUnread();
    },
  }),

  takeEvery(MessageActions.deleteMsgNotice, {
    ask: ({ id }) => MessageApi.delMessage({ id }),
    done: (_, { key, id, status }) => {
      toast_success('删除成功');
      const { list, show, count } = kinds[key];
      const { [list]: held, msgCountInfo } = readState(({ message }) => message);
      dispatch(show(held.filter((item) => item.id !== id)));
      if (status !== UNREAD) return;
      const less = (name: keyof MessageCounts) => ({ [name]: Math.max(0, msgCountInfo[name] - 1) });
      dispatch(MessageActions.setMsgCount({ ...less(count), ...less('msg_total_count') }));
    },
  }),
  takeEvery(MessageActions.clearMessagesByType, {
    ask: ({ msgType }) => kinds[msgType].clear(),
    done: (_, { msgType }) => {
      const { name, show, count } = kinds[msgType];
      toast_success(`${name}全部删除成功`);
      dispatch(show([]));
      dispatch(MessageActions.setMsgCount({ [count]: 0 }));
      countUnread();
    },
  }),
  takeEvery(MessageActions.readAllMessagesByType, {
    ask: ({ msgType }) => {
      // Those that were read can't be answered any more.
      if (msgType !== 'todo') return toastIfNoResponse(readAll(msgType));
      toast_fail('待办事项需要逐条处理');
    },
    done: (_, { msgType }) => {
      toast_success(`${kinds[msgType].name}全部已读设置成功`);
      settle(msgType, ({ status }) => status === UNREAD, READ);
      countUnread();
    },
  }),
  ...answerFlows(),
];
