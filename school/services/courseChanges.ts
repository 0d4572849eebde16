/*
 * Handles requests that create, edit, delete, join and leave a course. Creating and updating share
 * one form shape: what was sent goes through `written`, which renames it to record fields, and the
 * end is then checked against the start before anything is stored. Both ways of joining pass
 * `openTo` first, then either enter the caller at once or leave an application with the teachers.
 * A new course is spread over several lists of the school, tied together by its id, and deleting
 * it has to clear those lists again.
 */
import { randomUUID } from 'node:crypto';
import { classOf, courseOf, memberOf, recordOf, removeMember, timeFlag } from '../course';
import { EVENT } from '../eventCodes';
import { sendEvent, unanswered } from '../events';
import { paths } from '../prefixes';
import { newOutlines, newSettings } from '../records/courseNews';
import { type Course, daysFromNow, newCourse } from '../records/courses';
import { refuse } from '../refusal';
import { needTeacher, ROLE, roleIn } from '../rights';
import type { School } from '../school';
import { type Caller, on, service } from '../service';
import { anyText, type Fields, number, oneOf, optional, readFields, record, text } from '../shapes';
import { enter } from './applications';
import { endClassOf } from './classroom';

/** What the form of a course holds, under the names that apps use for it. */
const form = {
  siteName: text,
  description: anyText,
  startTime: text,
  endTime: text,
  lock: oneOf(1, 2),
  schoolId: anyText,
  termCode: anyText,
  joinType: oneOf(1, 2, 3),
  publicType: oneOf(1, 2, 3, 4),
};

/** Apps send times in UTC; the school writes them as its own clock shows them. */
function localTime(sent: string) {
  // Counts the days from now as a fraction, so a time 36 hours ahead gives 1.5 and one in the past
  // gives a negative number. Text that is no date makes this NaN, which the next line refuses.
  const days = (new Date(sent).getTime() - Date.now()) / (24 * 60 * 60 * 1000);
  return Number.isFinite(days) ? daysFromNow(days) : refuse(400, 'wrong time');
}

/** The fields of the course's record that were sent. */
function written(sent: Partial<Fields<typeof form>>) {
  // A time that was not sent stays undefined instead of being parsed and refused. The public type
  // arrives as a number but is kept as text, which is why the checks in these services compare it
  // with '1' or '3'.
  const { siteName, startTime, endTime, publicType } = sent;
  const fields = {
    name: siteName,
    description: sent.description,
    start_time: startTime && localTime(startTime),
    end_time: endTime && localTime(endTime),
    lock: sent.lock,
    school_id: sent.schoolId,
    term_code: sent.termCode,
    join_type: sent.joinType,
    public_type: publicType && String(publicType),
  };
  // Only undefined is dropped, so an empty description still overwrites the old one. Without this
  // filter, an update that sends just the lock would set the name, times and other unsent fields
  // of the stored course to undefined.
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined)) as Partial<Course>;
}

/**
 * A missing role counts as student. The class is optional here because `askToJoin` demands an
 * existing one from students only.
 */
const joining = { group_id: text, class_id: optional(text), role: optional(oneOf(1, 2, 4)) };
/** The course, if the caller can join it. */
function openTo({ school, me }: Caller, group_id: string) {
  const course = courseOf(school, group_id);
  // The order decides which code the caller gets: a member of an archived course is told about the
  // membership, not about the archive.
  if (memberOf(school, group_id, me.authorId)) refuse(50003, "You're already a member of the group");
  if (course.filed === 1) refuse(50053, 'course is archived');
  if (course.lock === 2) refuse(50002, 'group is lock');
  if (course.join_type === 3) refuse(50004, 'nobody may join');
  if (course.public_type === '1') refuse(3003189, 'course is private');
  if (timeFlag(course) === 3) refuse(3003115, 'course is over');
  // Somebody of no school may have created it.
  const isOfSchool = course.public_type === '3' && course.school_id;
  // A course of type '3' without a school skips this check, so callers without departments can
  // join it.
  if (isOfSchool && !me.departments.length) refuse(3003216, '该课程仅面向本校师生，请先加入学校。');
  return course;
}

/** Deletes a course with all that belongs to it, to-dos included. Other messages stay. */
function dropCourse(school: School, course: Course) {
  // Events are set apart so that the loop leaves them alone, even those that name this course,
  // such as the one `delGroup` sends just before.
  const { events: _, ...lists } = school;
  // The course itself is matched by identity because it carries its own id as `id`, not as
  // `group_id`. Other entries go if they point to the course by either of its two ids.
  const stays = (entry: { group_id?: string; siteId?: string }) =>
    entry !== course && entry.group_id !== course.id && entry.siteId !== course.site_id;
  for (const [name, list] of Object.entries(lists)) {
    // Puts a new array in place of the old one, so an array taken from the school earlier still
    // holds the deleted entries. Values that are not arrays are passed over.
    if (Array.isArray(list)) Object.assign(school, { [name]: (list as object[]).filter(stays) });
  }
  // Messages name the course inside their event, where `stays` does not look, so the to-dos need a
  // pass of their own.
  school.messages = school.messages.filter(({ kind, event }) => kind !== 'todo' || event.group_id !== course.id);
}

/** Leaves an application with the course's teachers. */
function askToJoin(caller: Caller, { group_id, class_id, role = ROLE.student }: Fields<typeof joining>) {
  const { school, me } = caller;
  // One open application per person and course is enough; a second is refused while the first is
  // unanswered.
  if (unanswered(school, group_id, EVENT.application, me.authorId).length) refuse(3003224, 'asked already');
  const teachingClass = classOf(school, group_id, class_id);
  // Those who apply for another role may leave out the class; the application then has no class
  // name.
  if (role === ROLE.student && !teachingClass) refuse(3003196, 'class is not exist');
  sendEvent(caller, group_id, EVENT.application, { class_id, class_name: teachingClass?.class_name }, { role });
}

export const courseChangeService = service(paths.baseApi_inner, 'ov', {
  'POST group/addGroup': on(
    {
      ...form,
      domainCode: anyText,
      courseProperty: oneOf('1', '2'),
      download: number,
      reourceTree: number,
      statistics: number,
    },
    ({ school, me, fields, origin }) => {
      const own = school.courses.filter(({ creator }) => creator === me.authorId);
      // Archived courses count too. Without a capacity of their own, callers may have 10 courses:
      // with 9 the next one passes, with 10 it is refused.
      if (own.length >= (me.capacity?.selfCreateSiteCount ?? 10)) refuse(50033, 'too many courses');
      // The key is one above the highest in the school, so keys 7 and 12 lead to '13'. The fields
      // from `written` come last and win over those named before them.
      const course = newCourse({
        name: fields.siteName,
        id: randomUUID(),
        key: String(Math.max(...school.courses.map(({ key }) => Number(key))) + 1),
        creator: me.authorId,
        domain_code: fields.domainCode,
        course_property: fields.courseProperty,
        ...written(fields),
      });
      // Equal times are refused as well. This runs before the first push, so a refused course
      // leaves nothing behind.
      if (course.end_time <= course.start_time) refuse(400, 'ends before it starts');
      const group_id = course.id;
      school.courses.push(course);
      school.members.push({ group_id, user_id: me.authorId, role: ROLE.creator });
      school.classes.push({ class_id: randomUUID(), group_id, class_name: '一班' });
      school.outlines.push(...newOutlines(group_id));
      // The course needs this entry: `settingsOf` in the course settings refuses a course that has
      // none.
      school.courseSettings.push(newSettings(group_id));
      return recordOf({ school, origin }, course);
    },
  ),
  'POST group/updateGroup': on({ group_id: text, updateInfo: record }, (call) => {
    const { school, fields } = call;
    const { group_id, ...sent } = fields.updateInfo;
    // Checks only the fields that were sent, so a partial update is not refused for lacking the
    // rest. Sending just a lock leaves a shape with `lock` alone.
    const shape = Object.fromEntries(Object.entries(form).filter(([name]) => name in sent)) as typeof form;
    const { fields: read, wrong } = readFields(shape, sent, () => false);
    const unknown = Object.keys(sent).filter((name) => !(name in form));
    // The course is named twice, in the request and inside `updateInfo`, and the two must agree.
    if (wrong.length || unknown.length || group_id !== fields.group_id) refuse(400, 'parameters error');

    needTeacher(call, fields.group_id);
    const course = courseOf(school, fields.group_id);
    const change = written(read);
    const closed = change.public_type === '1' || change.public_type === '2';
    if (closed && course.origin_type !== '2') refuse(3003191, 'opened by the academic office');
    // Anybody besides the creator counts here, students and teachers alike, and keeps the course
    // from being made private.
    const others = school.members.some((member) => member.group_id === course.id && member.role !== ROLE.creator);
    if (others && change.public_type === '1') refuse(3003188, 'course has members');
    // A merged copy lets a new start be checked against the stored end when only one of them is
    // sent. The stored course stays untouched until the checks have passed.
    const changed = { ...course, ...change };
    if (changed.end_time <= changed.start_time) refuse(400, 'ends before it starts');
    if (changed.name.length > 255) refuse(400, 'too long');
    Object.assign(course, change);
    const { start_time, end_time } = change;
    if (start_time || end_time) sendEvent(call, course.id, EVENT.courseTimesChanged, { start_time, end_time });
    return { ...recordOf(call, course), role: roleIn(call, course.id) };
  }),
  'POST group/customInfo': on({ group_id: text, custom_info: anyText }, (call) => {
    const { group_id, custom_info } = call.fields;
    needTeacher(call, group_id);
    if (custom_info.length > 50) refuse(400, 'too long');
    courseOf(call.school, group_id).custom_info = custom_info;
    return { custom_info };
  }),
  'POST group/delGroup': on({ group_id: text }, (call) => {
    const { school, fields } = call;
    const course = courseOf(school, fields.group_id);
    if (roleIn(call, course.id) !== ROLE.creator) refuse(50001, 'no permission');
    if (course.origin_type !== '2') refuse(3003226, 'opened by the academic office');
    if (course.lock === 2) refuse(50002, 'group is lock');
    // Sent while the course and its members are still in the school, since the next step removes
    // both.
    sendEvent(call, course.id, EVENT.courseDeleted);
    dropCourse(school, course);
    return [{ id: course.id, name: course.name }];
  }),
  'POST group/quitGroup': on({ group_id: text }, (call) => {
    const { school, me, fields } = call;
    const mine = memberOf(school, fields.group_id, me.authorId) ?? refuse(50007, 'not in the group');
    if (mine.role === ROLE.creator) refuse(50008, 'creators stay');
    sendEvent(call, fields.group_id, EVENT.memberLeft, { id: me.authorId });
    removeMember(school, mine);
    endClassOf(call, mine);
  }),

  'POST group/joinGroup': on(joining, (call) => {
    openTo(call, call.fields.group_id);
    askToJoin(call, call.fields);
  }),
  'POST group/joinGroupNoVerify': on(joining, (call) => {
    const { role = ROLE.student, ...place } = call.fields;
    // `openTo` has already refused type 3, so this turns away type 1, whose courses take
    // applications through `joinGroup`.
    if (openTo(call, place.group_id).join_type !== 2) refuse(50004, 'needs approval');
    // Students join at once; other roles need a teacher's approval.
    if (role === ROLE.student) enter(call.school, call.me, { ...place, role });
    else askToJoin(call, call.fields);
  }),
});
