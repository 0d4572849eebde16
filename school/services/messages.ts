/*
 * Shows people their messages, counts the unread ones, and takes the answers to requests for
 * clones, mergers and friendship. Nearly everything starts from messagesTo, which limits a handler
 * to the caller's own messages. Reading is noted on the message itself, while the status of a
 * to-do is taken from its event. An answer first has to find an open request through asked, and
 * settling that request is what makes a second answer fail.
 */
import { nameIn } from '../course';
import { EVENT } from '../eventCodes';
import { messageId, sendEvent, settle } from '../events';
import { paths } from '../prefixes';
import type { Kind, Message, SchoolEvent } from '../records/events';
import { refuse } from '../refusal';
import { teaches } from '../rights';
import type { School } from '../school';
import { type Caller, on, service } from '../service';
import { anyText, list, number, oneOf, optional, text } from '../shapes';
import { AGREE, AGREED, REFUSE, REFUSED } from './applications';

const READ = 1;

/** Applications are only for those who still teach the course. */
const messagesTo = (caller: Caller) =>
  caller.school.messages.filter(
    ({ user_id, event: { body, group_id } }) =>
      user_id === caller.me.authorId && (body.msgCode !== EVENT.application || teaches(caller, group_id)),
  );
/** A to-do stays open until somebody has answered it; anything else only has to be read. */
const statusOf = ({ kind, event, isRead }: Message) =>
  kind === 'todo' ? (event.msgStatus[0]?.status ?? 0) : Number(isRead);
/**
 * Works for both kinds of status: a to-do without any entry counts as 0, and so does an unread
 * message.
 */
const isOpen = (message: Message) => statusOf(message) === 0;

function recordOf(message: Message) {
  const { kind, event } = message;
  const status = statusOf(message);
  // Spreads into a new object, so the stored event keeps its own msgStatus while the caller sees
  // the status worked out for this message.
  if (kind !== 'announcement') return { ...event, msgStatus: [{ status }] };
  const { id, group_id, createdAt, body } = event;
  const { group, content } = body.msgBody;
  // Announcements have a flat form with the status at the top, unlike the other kinds. Their body
  // carries only the group, and the text moves up into content.
  const about = { id, msg_id: messageId(message), group_id, group_name: group?.name, createdAt, status };
  return { ...about, content: { data: content.data }, body: { msgBody: { group } } };
}

const listed = (kind: Kind) =>
  on(
    {
      page_size: number,
      // An empty field requests all of them.
      msg_status: optional(oneOf<0 | ''>(0, '')),
      last_msg_id: optional(anyText),
      group_id: optional(text),
    },
    (call) => {
      const { page_size, msg_status, last_msg_id, group_id } = call.fields;
      // Kept apart from the narrower list below: the unread count comes from here, so neither
      // paging nor msg_status changes it.
      const all = messagesTo(call).filter(
        (message) => message.kind === kind && (!group_id || message.event.group_id === group_id),
      );
      // last_msg_id continues after the last message that the app has, so ids have to grow with
      // time. A missing or empty one starts at the newest.
      const wanted = all.filter(
        (message) => (msg_status !== 0 || isOpen(message)) && (!last_msg_id || message.event.id < last_msg_id),
      );
      // reverse changes an array in place, but filter has just made this one, so the stored order
      // stays. With the ids a, b and c, a page of one after c holds b.
      return { list: wanted.reverse().slice(0, page_size).map(recordOf), un_read_count: all.filter(isOpen).length };
    },
  );

/**
 * Compares the objects themselves, so gone has to come from school.messages and not from copies.
 * The array is replaced, and a reference to the old one would still hold the dropped messages.
 */
const drop = (school: School, gone: Message[]) => {
  school.messages = school.messages.filter((message) => !gone.includes(message));
};
/**
 * Also removes to-dos that are still open, but only from the caller's own list.
 */
const emptied = (kind: Kind) =>
  on({}, (call) =>
    drop(
      call.school,
      messagesTo(call).filter((message) => message.kind === kind),
    ),
  );

/** What the caller was asked in a message, and has not answered yet. */
function asked(caller: Caller, code: number, isMeant: (event: SchoolEvent) => boolean) {
  const found = messagesTo(caller).find(
    (message) => message.event.body.msgCode === code && isOpen(message) && isMeant(message.event),
  );
  // An answered request and an unknown one get the same refusal.
  return found?.event ?? refuse(40411, '该申请已处理或不存在');
}
/** Texts with these words are not published. */
const REFUSED_WORDS = /赌博|毒品|色情|代考|办证/g;
/**
 * Requests and stored states use different values for the same answer. Anything but AGREE becomes
 * REFUSED, so the shapes of the requests have to limit what arrives here.
 */
const verdict = (verify: number) => (verify === AGREE ? AGREED : REFUSED);

/** What people are told, and what they answer. */
export const messageService = service(paths.baseApi_inner, 'ov', {
  'GET message/im/task_notice': listed('task_notice'),
  'GET message/im/announcement': listed('announcement'),
  'GET message/im/todo': listed('todo'),
  'GET message/im/system': listed('system'),
  'GET message/im/personal': listed('personal'),
  'GET message/im/un_read_count': on({}, (call) => ({ un_read_count: messagesTo(call).filter(isOpen).length })),
  'PUT message/im/updateStatus': on({ message_ids: list(text), status: oneOf(READ, AGREED, REFUSED) }, (call) => {
    const { message_ids, status } = call.fields;
    const mine = messagesTo(call).filter((message) => message_ids.includes(messageId(message)));
    // To-dos can be marked as read too, but they stay open, since statusOf looks at their event
    // and not at isRead.
    if (status === READ) {
      for (const message of mine) message.isRead = true;
      return;
    }
    // Applications are for all who teach the course, also those who came after them.
    const applications = call.school.events.filter(
      ({ body, group_id }) =>
        body.msgCode === EVENT.application && message_ids.includes(body.msgId) && teaches(call, group_id),
    );
    // Ids of messages of other kinds are passed over, as there is nothing to answer in them.
    const todos = mine.filter(({ kind }) => kind === 'todo').map(({ event }) => event);
    // An event can be in both lists; it is then settled twice with the same status.
    for (const event of [...applications, ...todos]) settle(event, status);
  }),
  'DELETE message/im/user/:id': on({ id: text }, (call) =>
    drop(
      call.school,
      messagesTo(call).filter((message) => messageId(message) === call.fields.id),
    ),
  ),
  'DELETE message/im/empty_task_notice': emptied('task_notice'),
  'DELETE message/im/empty_announcement': emptied('announcement'),
  'DELETE message/im/todo/empty': emptied('todo'),
  'DELETE message/im/system/empty': emptied('system'),
  'DELETE message/im/personal/empty': emptied('personal'),

  'POST group/verifyCloneSite': on({ applay_id: text, verify: oneOf(AGREE, REFUSE) }, (call) => {
    const { applay_id, verify } = call.fields;
    // Has to come first: it refuses when nothing is open, before anybody is told of an answer.
    const event = asked(call, EVENT.cloneRequest, ({ body }) => body.msgBody.content.applayId === applay_id);
    const { fromGroup } = event.body.msgBody.content;
    const verifier = { nickname: nameIn(call.school, event.group_id, call.me.authorId), avatar: call.me.avatar };
    // The reply carries verify as it was sent, and only the stored status is converted. Settling
    // comes last, so if sending throws, the request stays open and can be answered again.
    sendEvent(call, event.group_id, EVENT.cloneAnswered, { user_id: event.fromAccount, verify, fromGroup, verifier });
    settle(event, verdict(verify));
  }),
  'POST friend/verify': on({ friend_id: text, status: oneOf(AGREED, REFUSED) }, (call) => {
    const { friend_id, status } = call.fields;
    settle(
      asked(call, EVENT.friendRequest, ({ fromAccount }) => fromAccount === friend_id),
      status,
    );
    // Reached only if asked found an open request, so an answer without a request cannot create a
    // friendship. The one who agreed comes first in the pair.
    if (status === AGREED) call.school.friends.push([call.me.authorId, friend_id]);
  }),
  'POST group/green/scan_text': on({ content: anyText }, ({ fields: { content } }) => {
    // Each word becomes as many stars as it has characters, so a word of two turns into ** and the
    // text keeps its length.
    const filtered_content = content.replace(REFUSED_WORDS, (word) => '*'.repeat(word.length));
    // A text is fine exactly when nothing was replaced, which includes an empty one.
    return { is_green: filtered_content === content, filtered_content };
  }),
});

export const mergeService = service(paths.qmApi, 'qm', {
  'POST site/mergeSiteVerify': on({ siteId: text, applyStatus: oneOf(AGREE, REFUSE), mergeSiteId: text }, (call) => {
    const { siteId, applyStatus: apply_status, mergeSiteId } = call.fields;
    // Both sites have to match, since several mergers may be open at once. Note the names:
    // mergeSiteId in the request is be_merge_site_id in the event, and siteId is merge_site_id.
    const event = asked(call, EVENT.mergeRequest, ({ body: { msgBody } }) => {
      const { merge_site_id, be_merge_site_id } = msgBody.content;
      return merge_site_id === siteId && be_merge_site_id === mergeSiteId;
    });
    const { be_merge_site_name } = event.body.msgBody.content;
    sendEvent(call, event.group_id, EVENT.mergeAnswered, {
      user_id: event.fromAccount,
      apply_status,
      be_merge_site_name,
    });
    // As with clones, the reply goes out first and the request is closed last.
    settle(event, verdict(apply_status));
  }),
});
