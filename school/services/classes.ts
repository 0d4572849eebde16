/*
 * Manages the teaching classes into which a course divides its students. A class record holds no
 * members: each student's membership names the class, so counts and member lists are worked out
 * from the students, and moving somebody means changing their class_id. Changes go through
 * changeable, which checks the teacher before it looks for the class. Deleting a class also
 * settles the applications of students who wanted to join it.
 */
import { randomUUID } from 'node:crypto';
import { classOf, courseOf, memberOf } from '../course';
import { EVENT } from '../eventCodes';
import { unanswered } from '../events';
import { paths } from '../prefixes';
import { refuse } from '../refusal';
import { needReader, needTeacher, ROLE, studentsOf } from '../rights';
import { type Caller, on, service } from '../service';
import { list, text } from '../shapes';
import { decide, REFUSE } from './applications';
import { memberSeenBy } from './members';

const named = { group_id: text, class_name: text };
const known = { group_id: text, class_id: text };
/** Tells applicants why they are refused. */
const CLASS_GONE = { refuse_type: 1 };

/** The class, for somebody who may change it. */
function changeable(caller: Caller, group_id: string, class_id: string) {
  needTeacher(caller, group_id);
  return classOf(caller.school, group_id, class_id) ?? refuse(3003196, 'class is not exist');
}
/**
 * Names are unique within a course, not across courses. For a new class own is undefined and every
 * class is compared; for a renaming it leaves the class itself out, so that saving an unchanged
 * name isn't refused.
 */
function needNewName({ school }: Caller, group_id: string, class_name: string, own?: string) {
  const taken = school.classes.some(
    (other) => other.group_id === group_id && other.class_name === class_name && other.class_id !== own,
  );
  if (taken) refuse(3003197, 'name is taken');
}

export const classService = service(paths.baseApi_inner, 'ov', {
  /** Whoever wants to join a course chooses from this list. */
  'GET group/class/list/:group_id': on({ group_id: text }, ({ school, fields }) => {
    const { id } = courseOf(school, fields.group_id);
    // Fetched once for the whole list, then counted for each class.
    const students = studentsOf(school, id);
    return school.classes
      .filter(({ group_id }) => group_id === id)
      .map((own) => ({ ...own, member_count: students.filter(({ class_id }) => class_id === own.class_id).length }));
  }),
  'POST group/class': on(named, (call) => {
    needTeacher(call, call.fields.group_id);
    needNewName(call, call.fields.group_id, call.fields.class_name);
    const made = { class_id: randomUUID(), ...call.fields };
    // Lists show the newest first.
    call.school.classes.unshift(made);
    return made;
  }),
  'PUT group/class/:class_id': on({ ...named, class_id: text }, (call) => {
    const { group_id, class_id, class_name } = call.fields;
    // This is the stored record itself, so the assignment below changes the school's list without
    // putting anything back.
    const own = changeable(call, group_id, class_id);
    needNewName(call, group_id, class_name, class_id);
    return Object.assign(own, { class_name });
  }),
  'DELETE group/class/:class_id': on(known, (call) => {
    const { school, fields } = call;
    const own = changeable(call, fields.group_id, fields.class_id);
    // A course keeps at least one class. This and the next check come before the applications are
    // touched, so a deletion that is refused leaves them unanswered.
    if (school.classes.filter(({ group_id }) => group_id === own.group_id).length === 1) refuse(3003199, 'last class');
    if (studentsOf(school, own.group_id).some(({ class_id }) => class_id === own.class_id)) {
      refuse(3003200, 'class has members');
    }
    // Left open, these applications would point to a class that is gone. Those of people applying
    // in another role, or for another class, stay as they are.
    for (const application of unanswered(school, own.group_id, EVENT.application)) {
      const { operator, content } = application.body.msgBody;
      if (operator.role === ROLE.student && content.class_id === own.class_id)
        decide(call, application, REFUSE, CLASS_GONE);
    }
    // Compares the records themselves, as own came from this very list.
    school.classes = school.classes.filter((kept) => kept !== own);
  }),
  'GET group/class/member/:class_id': on(known, (call) => {
    const { school, fields } = call;
    needReader(call, fields.group_id);
    return studentsOf(school, fields.group_id)
      .filter(({ class_id }) => class_id === fields.class_id)
      .map(memberSeenBy(call, fields.group_id));
  }),
  'POST group/member/to_class': on({ group_id: text, to_class_id: text, user_ids: list(text) }, (call) => {
    const { school, fields } = call;
    const { class_id } = changeable(call, fields.group_id, fields.to_class_id);
    const students = fields.user_ids.map((id) => memberOf(school, fields.group_id, id));
    // Everybody is checked before anybody is moved, so one wrong id refuses the whole request.
    // Somebody who isn't a member has no role and fails here, too.
    if (students.some((member) => member?.role !== ROLE.student)) refuse(3003203, 'only students');
    for (const student of students) Object.assign(student ?? {}, { class_id });
  }),
});
