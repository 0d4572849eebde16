import { MessageActions } from '#/actions';
import { put } from '#/session/session';
import { startAs, until } from '../../../test/app';
import { school } from '../../../test/school';

test('messages that were read no longer count', async () => {
  await startAs('13800000012');
  put(MessageActions.getMsgUnReadCount());
  await until(({ message }) => message.msgCountInfo.msg_total_count === 1);
  put(MessageActions.updateMsgStatus({ message_id: ['announcement-2'], status: 1 }));
  await until(async () => (await school.requests('message/im/updateStatus')).length);
  put(MessageActions.getMsgUnReadCount());
  await until(({ message }) => message.msgCountInfo.msg_total_count === 0);
});
