import { listOrEmpty, number, type Reader, record } from '#/domain/read';
import { AnnouncementRecord, MessageRecord, type MessageStatus } from '#/domain/records';
import { service } from '../endpoint';

const inner = service('baseApi_inner');
const qm = service('qmApi', 'qm');

type NextPage = { page_size: number; msg_status?: number | null; last_msg_id?: string };
/** Raw messages; the app adds their texts. */
const page = <Message>(message: Reader<Message>) => record({ list: listOrEmpty(message) }, { un_read_count: number });

/** The message centre. */
export const MessageApi = {
  updateMsgStatus: inner.put<{ message_ids: string[]; status: MessageStatus }>('message/im/updateStatus'),
  queryTaskNotices: inner.get<NextPage>('message/im/task_notice').gives(page(MessageRecord)),
  queryCourseNotices: inner
    .get<NextPage & { group_id?: string }>('message/im/announcement')
    .gives(page(AnnouncementRecord)),
  queryTodoNotices: inner.get<NextPage>('message/im/todo').gives(page(MessageRecord)),
  querySystemNotices: inner.get<NextPage>('message/im/system').gives(page(MessageRecord)),
  queryPersonalNotices: inner.get<NextPage>('message/im/personal').gives(page(MessageRecord)),
  delMessage: inner.del<{ id: string }>('message/im/user/:id'),
  delAllCourseMsg: inner.del<undefined>('message/im/empty_announcement'),
  delAllTaskMsg: inner.del<undefined>('message/im/empty_task_notice'),
  delAllTodoMsg: inner.del<undefined>('message/im/todo/empty'),
  delAllSystemMsg: inner.del<undefined>('message/im/system/empty'),
  delAllPersonalMsg: inner.del<undefined>('message/im/personal/empty'),
  msgUnReadCount: inner.get<undefined>('message/im/un_read_count').gives(record({ un_read_count: number }, {})),
  verifyCloneSite: inner.post<{ applay_id: string; verify: number }>('group/verifyCloneSite', { isSilent: true }),
  verifyFriend: inner.post<{ friend_id: string; status: MessageStatus }>('friend/verify', { isSilent: true }),
  mergeSiteVerify: qm.post<{ siteId: string; mergeSiteId: string; applyStatus: number }>('site/mergeSiteVerify', {
    isSilent: true,
  }),
};
