import type { MessageStatus } from '#/domain/records';
import type { CourseAnnouncement } from '#/domain/study';
import { service } from '../endpoint';

const inner = service('baseApi_inner');
const qm = service('qmApi', 'qm');

type NextPage = { page_size: number; msg_status?: number | null; last_msg_id?: string };
/** Raw messages; they are given their words on the device. */
type MessagePage<Message = unknown> = { list?: Message[]; un_read_count?: number };

/** The message centre. */
export const MessageApi = {
  updateMsgStatus: inner.put<{ message_ids: string[]; status: MessageStatus }>('message/im/updateStatus'),
  queryTaskNotices: inner.get<NextPage, MessagePage>('message/im/task_notice'),
  queryCourseNotices: inner.get<NextPage & { group_id?: string }, MessagePage<CourseAnnouncement>>(
    'message/im/announcement',
  ),
  queryTodoNotices: inner.get<NextPage, MessagePage>('message/im/todo'),
  querySystemNotices: inner.get<NextPage, MessagePage>('message/im/system'),
  queryPersonalNotices: inner.get<NextPage, MessagePage>('message/im/personal'),
  delMessage: inner.del<{ id: string }>('message/im/user/:id'),
  delAllCourseMsg: inner.del<undefined>('message/im/empty_announcement'),
  delAllTaskMsg: inner.del<undefined>('message/im/empty_task_notice'),
  delAllTodoMsg: inner.del<undefined>('message/im/todo/empty'),
  delAllSystemMsg: inner.del<undefined>('message/im/system/empty'),
  delAllPersonalMsg: inner.del<undefined>('message/im/personal/empty'),
  msgUnReadCount: inner.get<undefined, { un_read_count: number }>('message/im/un_read_count'),
  verifyCloneSite: inner.post<{ applay_id: string; verify: number }>('group/verifyCloneSite'),
  verifyFriend: inner.post<{ friend_id: string; status: MessageStatus }>('friend/verify'),
  mergeSiteVerify: qm.post<{ siteId: string; mergeSiteId: string; applyStatus: number }>('site/mergeSiteVerify'),
};
