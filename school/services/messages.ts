import { paths } from '../prefixes';
import { teaches } from '../rights';
import { on, service } from '../service';
import { list, oneOf, text } from '../shapes';
import { AGREED, INVITATION, REFUSED } from './applications';

const READ = 1;

/** What became of the messages that somebody got. */
export const messageService = service(paths.baseApi_inner, 'ov', {
  'PUT message/im/updateStatus': on({ message_ids: list(text), status: oneOf(READ, AGREED, REFUSED) }, (call) => {
    const { school, me, fields } = call;
    const { message_ids, status } = fields;
    if (status === READ) {
      const read = school.announcements.filter(({ id }) => message_ids.includes(id));
      for (const { read_by } of read) if (!read_by.includes(me.authorId)) read_by.push(me.authorId);
      return;
    }
    // Invitations are for the person invited, applications for the teachers of the course.
    for (const event of school.events.filter(({ body }) => message_ids.includes(body.msgId))) {
      const { msgCode, msgBody } = event.body;
      const isMine = msgCode === INVITATION ? msgBody.content.user_id === me.authorId : teaches(call, msgBody.group.id);
      if (isMine) event.msgStatus = [{ status }];
    }
  }),
});
