/*
 * Answers requests about a course's outlines, announcements and event feed, and keeps everybody's
 * messages in step with the announcements. Reading asks for a reader's rights, changing for a
 * teacher's. A new or changed announcement goes through deliverToCourse, which clears its old
 * message and then sends an event to the course; a deletion only clears the message. All of this
 * works on the one School object that comes with the call.
 */
import { randomUUID } from 'node:crypto';
import { pageOf } from '../course';
import { EVENT } from '../eventCodes';
import { messageId, sendEvent } from '../events';
import { paths } from '../prefixes';
import type { Announcement } from '../records/courseNews';
import { daysFromNow } from '../records/courses';
import { refuse } from '../refusal';
import { needReader, needTeacher } from '../rights';
import type { School } from '../school';
import { type Caller, on, service } from '../service';
import { anyText, number, text } from '../shapes';

const ofCourse = { group_id: text };
/**
 * The id alone is not enough: the course must match too, since rights are checked for the course
 * named in the request.
 */
const outlineOf = ({ outlines }: School, id: string, course: string) =>
  outlines.find((outline) => outline.id === id && outline.group_id === course) ?? refuse(40411, 'no such outline');

const announcementOf = (school: School, id: string, group_id: string) =>
  school.announcements.find((known) => known.id === id && known.group_id === group_id) ??
  refuse(40411, 'no such announcement');
/** Everybody in the course gets it as a message, also when it was only changed. */
function deliverToCourse(caller: Caller, { id, group_id, content: data }: Announcement) {
  // Has to come before the new event: both carry the same announcement id, so the other order
  // would remove the fresh message too. For a new announcement nothing matches yet.
  forget(caller.school, id);
  sendEvent(caller, group_id, EVENT.announcement, { id, data });
}
function announce(caller: Caller, group_id: string, content: string) {
  needTeacher(caller, group_id);
  const made = { id: randomUUID(), group_id, content, created_at: daysFromNow(0) };
  caller.school.announcements.push(made);
  deliverToCourse(caller, made);
}
/** Takes an announcement out of everybody's messages. */
function forget(school: School, id: string) {
  school.messages = school.messages.filter((message) => message.kind !== 'announcement' || messageId(message) !== id);
}
/** Latest first. */
const announcementsOf = ({ announcements }: School, course: string) =>
  announcements.filter(({ group_id }) => group_id === course).reverse();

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
    // Object.assign edits the stored record, so a changed announcement keeps its id, its
    // created_at and its place in the list.
    deliverToCourse(call, Object.assign(announcementOf(call.school, id, group_id), { content }));
  }),
  'DELETE group/announcement/:id': on({ ...ofCourse, id: text }, (call) => {
    const { school, fields } = call;
    needTeacher(call, fields.group_id);
    const gone = announcementOf(school, fields.id, fields.group_id);
    school.announcements = school.announcements.filter((kept) => kept !== gone);
    forget(school, gone.id);
  }),
  'GET group/announcement/list': on({ ...ofCourse, page_index: number, page_size: number }, (call) => {
    const { group_id, page_index, page_size } = call.fields;
    needReader(call, group_id);
    // Counted before paging, so count is the course's total: with 25 announcements and pages of
    // 10, every page reports 25.
    const all = announcementsOf(call.school, group_id);
    return { data: pageOf(all, page_index, page_size), count: all.length };
  }),
  'GET group/trends': on({ ...ofCourse, page_index: number, page_size: number, msg_codes: text }, (call) => {
    const { group_id, page_index, page_size, msg_codes } = call.fields;
    needReader(call, group_id);
    // The codes come as one comma-separated string, so msgCode is turned into a string to match:
    // "1,2" becomes '1' and '2', which finds a msgCode of 1. Spaces are not trimmed.
    const codes = msg_codes.split(',');
    const events = call.school.events.filter(
      ({ body, group_id: course }) => course === group_id && codes.includes(String(body.msgCode)),
    );
    // reverse changes its array, but this one was made by filter, so the school's events keep
    // their order.
    return { list: pageOf(events.reverse(), page_index, page_size) };
  }),
});
