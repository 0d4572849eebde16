import { ImActions, MessageActions } from '#/actions';
import type { MessageKind } from '#/actions/message';
import { AGREE, statusAfter } from '#/domain/applications';
import { mergePage, nextCursor, READ, UNREAD } from '#/domain/messages';
import type { MessageItem, MessageStatus } from '#/domain/records';
import { toast_fail, toast_success } from '#/feedback/toast';
import { MessageApi } from '#/net/api';
import { inBackground } from '#/net/request';
import type { ApiResponse } from '#/net/response';
import { dispatch, readState } from '#/session/session';
import { debounce } from '../debounce';
import { loads, takeEvery } from '../flow';
import { dropMessage, kinds } from './kinds';
import { answerOnce, type TodoAnswer, todoAnswered } from './todo';

const MESSAGE_PAGE_SIZE = 20;
const names = Object.keys(kinds) as MessageKind[];

const countUnread = debounce(() => dispatch(MessageActions.getMsgUnReadCount()));

/** The filter of a kind's open list. Kinds without an open list load only unread messages, for their counter. */
const filterOf = (kind: MessageKind) => {
  const { [kind]: msg_status = UNREAD } = readState(({ message }) => message.filters);
  return msg_status;
};
/** Reloads the first page of a kind. The pages below it stay, so the list doesn't jump. */
export const reloadMessages = (kind: MessageKind) =>
  inBackground(() => dispatch(kinds[kind].load({ msg_status: filterOf(kind) })));

/** Loads pages of a kind. An answer for another filter than that of the open list only updates the counter. */
const pageFlow = (kind: MessageKind) => {
  const { load, list, show, count, query } = kinds[kind];
  return loads(load, {
    createStaleCheck: () => {
      const before = filterOf(kind);
      return () => filterOf(kind) !== before;
    },
    refetchIfChanged: ({ message }) => message[list],
    request: ({ msg_status, last_msg_id, page_size = MESSAGE_PAGE_SIZE }) =>
      query({ page_size, msg_status, last_msg_id }),
    onSuccess: (page, { msg_status = null, last_msg_id: after, page_size = MESSAGE_PAGE_SIZE }) => {
      const { [list]: messages } = readState(({ message }) => message);
      const isFull = page.list.length >= page_size;
      if (msg_status === filterOf(kind)) dispatch(show(mergePage(messages, page.list, { after, isFull })));
      dispatch(MessageActions.setMsgCount({ [count]: page.unread }));
      countUnread();
    },
  });
};

/** Any event may have created a message, so open lists are reloaded. */
const renewOpenLists = debounce(() => {
  const { filters } = readState(({ message }) => message);
  for (const kind of names) if (filters[kind] !== undefined) reloadMessages(kind);
});

/** Sets the status of some messages in a kind's list, and reloads its counter. */
function setStatus(kind: MessageKind, isMatch: (message: MessageItem) => boolean, status: MessageStatus) {
  const { list, show } = kinds[kind];
  const { [list]: messages } = readState(({ message }) => message);
  dispatch(show(messages.map((message) => (isMatch(message) ? { ...message, status } : message))));
  reloadMessages(kind);
}

/** Loads all unread messages of a kind, including pages that its list hasn't loaded. */
async function allUnread(kind: MessageKind): Promise<ApiResponse<MessageItem[]>> {
  const all: MessageItem[] = [];
  let last_msg_id: string | undefined;
  do {
    const page = await kinds[kind].query({ page_size: 100, msg_status: UNREAD, last_msg_id });
    if (!page?.success) return page;
    all.push(...page.data.list);
    last_msg_id = nextCursor(page.data.list, kind === 'todo');
  } while (last_msg_id);
  return { success: true, data: all };
}
async function readAll(kind: MessageKind): Promise<ApiResponse> {
  const unread = await allUnread(kind);
  if (!unread?.success) return unread;
  if (!unread.data.length) return { success: true, data: undefined };
  return MessageApi.updateMsgStatus({ message_ids: unread.data.map(({ id }) => id), status: READ });
}

function showAnswered(verdict: TodoAnswer) {
  const { message_id, verify } = verdict;
  dispatch(MessageActions.updateMsgStatus({ message_id, status: statusAfter(verify) }));
  toast_success(verify === AGREE ? '已同意该申请' : '已拒绝该申请');
  todoAnswered(verdict);
}

const answerFlows = () => [
  takeEvery(MessageActions.verifyCloneSite, {
    request: ({ applay_id, ...verdict }) =>
      answerOnce(MessageApi.verifyCloneSite({ applay_id, verify: verdict.verify }), verdict),
    onSuccess: (_, verdict) => showAnswered(verdict),
  }),
  takeEvery(MessageActions.verifyFriend, {
    request: ({ friend_id, ...verdict }) =>
      answerOnce(MessageApi.verifyFriend({ friend_id, status: statusAfter(verdict.verify) }), verdict),
    onSuccess: (_, verdict) => showAnswered(verdict),
  }),
  takeEvery(MessageActions.mergeSiteVerify, {
    request: ({ siteId, mergeSiteId, ...verdict }) =>
      answerOnce(
        MessageApi.mergeSiteVerify({ siteId, mergeSiteId, applyStatus: verdict.verify }),
        verdict,
        ({ message }) => toast_fail(message),
      ),
    onSuccess: (_, verdict) => showAnswered(verdict),
  }),
];

/** The message centre: lists and counters of five kinds, and changes of single messages. */
export const messageFlows = () => [
  ...names.map(pageFlow),
  takeEvery(ImActions.textMessageReceive, () => void renewOpenLists()),
  // The total comes from the server, since the counters of kinds that were not loaded yet are unknown.
  loads(MessageActions.getMsgUnReadCount, {
    request: () => inBackground(() => MessageApi.msgUnReadCount()),
    onSuccess: ({ un_read_count }) => dispatch(MessageActions.setMsgCount({ msg_total_count: un_read_count })),
  }),
  takeEvery(MessageActions.updateMsgStatus, {
    request: ({ message_id, status }) => MessageApi.updateMsgStatus({ message_ids: [message_id].flat(), status }),
    onSuccess: (_, { message_id, status }) => {
      const isMeant = ({ id }: MessageItem) => [message_id].flat().includes(id);
      const held = readState(({ message }) => message);
      for (const kind of names) if (held[kinds[kind].list].some(isMeant)) setStatus(kind, isMeant, status);
      countUnread();
    },
  }),

  takeEvery(MessageActions.deleteMsgNotice, {
    request: ({ id }) => MessageApi.delMessage({ id }),
    onSuccess: (_, { key, id, status }) => {
      toast_success('删除成功');
      dropMessage(key, id, status === UNREAD);
    },
  }),
  takeEvery(MessageActions.clearMessagesByType, {
    request: ({ msgType }) => kinds[msgType].clear(),
    onSuccess: (_, { msgType }) => {
      const { name, show, count } = kinds[msgType];
      toast_success(`${name}全部删除成功`);
      dispatch(show([]));
      dispatch(MessageActions.setMsgCount({ [count]: 0 }));
      countUnread();
    },
  }),
  takeEvery(MessageActions.readAllMessagesByType, {
    request: ({ msgType }) => {
      // To-dos can't be answered any more once they are marked as read.
      if (msgType !== 'todo') return readAll(msgType);
      toast_fail('待办事项需要逐条处理');
    },
    onSuccess: (_, { msgType }) => {
      toast_success(`${kinds[msgType].name}全部已读设置成功`);
      setStatus(msgType, ({ status }) => status === UNREAD, READ);
      countUnread();
    },
  }),
  ...answerFlows(),
];
