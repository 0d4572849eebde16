import { randomUUID } from 'node:crypto';
import { courseOf, pageOf } from '../course';
import { paths } from '../prefixes';
import { daysFromNow } from '../records/courses';
import { needReader, needTeacher, ROLE } from '../rights';
import type { School } from '../school';
import { type Caller, on, refuse, service } from '../service';
import { anyText, number, optional, text } from '../shapes';

const ofCourse = { group_id: text };
const outlineOf = ({ outlines }: School, id: string, course: string) =>
  outlines.find((outline) => outline.id === id && outline.group_id === course) ?? refuse(40411, 'no such outline');

const announcementOf = (school: School, id: string, group_id: string) =>
  school.announcements.find((known) => known.id === id && known.group_id === group_id) ??
  refuse(40411, 'no such announcement');
function announce(caller: Caller, group_id: string, content: string) {
  needTeacher(caller, group_id);
  const created_at = daysFromNow(0);
  caller.school.announcements.push({ id: randomUUID(), group_id, content, created_at, read_by: [] });
}
/** Latest first. */
const announcementsOf = ({ announcements }: School, ...courses: string[]) =>
  announcements.filter(({ group_id }) => courses.includes(group_id)).reverse();
/** What reaches the caller as messages: the announcements of all courses that the caller studies. */
const messagesTo = ({ school, me }: Caller) => {
  const studied = school.members.filter(({ user_id, role }) => user_id === me.authorId && role === ROLE.student);
  return announcementsOf(school, ...studied.map(({ group_id }) => group_id));
};

/** What a course says about itself and tells its people. */
export const announcementService = service(paths.baseApi_inner, 'ov', {
  'GET courseOutline/queryByGroup': on(ofCourse, (call) => {
    needReader(call, call.fields.group_id);
    return call.school.outlines.filter(({ group_id }) => group_id === call.fields.group_id);
  }),
  'POST courseOutline/update': on({ ...ofCourse, course_outline_id: text, content: anyText }, (call) => {
    const { group_id, course_outline_id, content } = call.fields;
    needTeacher(call, group_id);
    return Object.assign(outlineOf(call.school, course_outline_id, group_id), { content });
  }),
  'POST group/announcement': on({ ...ofCourse, course_outline_id: text }, (call) => {
    const { group_id, course_outline_id } = call.fields;
    announce(call, group_id, outlineOf(call.school, course_outline_id, group_id).content);
  }),
  'POST group/announcement/v2': on({ ...ofCourse, content: text }, (call) =>
    announce(call, call.fields.group_id, call.fields.content),
  ),
  'PUT group/announcement/:id': on({ ...ofCourse, id: text, content: text }, (call) => {
    const { id, group_id, content } = call.fields;
    needTeacher(call, group_id);
    // It counts as a new one: everybody gets it again.
    Object.assign(announcementOf(call.school, id, group_id), { content, read_by: [] });
  }),
  'DELETE group/announcement/:id': on({ ...ofCourse, id: text }, (call) => {
    const { school, fields } = call;
    needTeacher(call, fields.group_id);
    const gone = announcementOf(school, fields.id, fields.group_id);
    school.announcements = school.announcements.filter((kept) => kept !== gone);
  }),
  'GET group/announcement/list': on({ ...ofCourse, page_index: number, page_size: number }, (call) => {
    const { group_id, page_index, page_size } = call.fields;
    needReader(call, group_id);
    const all = announcementsOf(call.school, group_id);
    return { data: pageOf(all, page_index, page_size), count: all.length };
  }),
  /** The same as messages to the caller, of one course or of all that the caller studies. */
  'GET message/im/announcement': on(
    { group_id: optional(text), page_size: number, msg_status: optional(number), last_msg_id: optional(text) },
    ({ school, me, fields }) => {
      const all = messagesTo({ school, me }).filter(({ group_id }) => !fields.group_id || group_id === fields.group_id);
      const isRead = ({ read_by }: { read_by: string[] }) => read_by.includes(me.authorId);
      const wanted = fields.msg_status === 0 ? all.filter((announcement) => !isRead(announcement)) : all;
      const start = wanted.findIndex(({ id }) => id === fields.last_msg_id) + 1;
      return {
        list: wanted.slice(start, start + fields.page_size).map((announcement) => {
          const { id, name, cover_img } = courseOf(school, announcement.group_id);
          return {
            id: announcement.id,
            msg_id: announcement.id,
            group_id: id,
            group_name: name,
            createdAt: announcement.created_at,
            status: isRead(announcement) ? 1 : 0,
            content: { data: announcement.content },
            body: { msgBody: { group: { id, name, cover_img } } },
          };
        }),
        un_read_count: all.filter((announcement) => !isRead(announcement)).length,
      };
    },
  ),
  'GET message/im/un_read_count': on({}, (call) => ({
    un_read_count: messagesTo(call).filter(({ read_by }) => !read_by.includes(call.me.authorId)).length,
  })),
  'GET group/trends': on({ ...ofCourse, page_index: number, page_size: number, msg_codes: text }, (call) => {
    const { group_id, page_index, page_size, msg_codes } = call.fields;
    needReader(call, group_id);
    const codes = msg_codes.split(',');
    const events = call.school.events.filter(
      ({ body: { msgCode, msgBody } }) => msgBody.group.id === group_id && codes.includes(String(msgCode)),
    );
    return { list: pageOf(events.reverse(), page_index, page_size) };
  }),
});
