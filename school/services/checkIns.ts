/*
 * Runs the check-ins of live classes: teachers open, set up, close and correct registers, and
 * students check in by code or by tap. A register notes in asked which students it concerns, with
 * their class, and in marks what is known of them. The ways to check in differ in how they find
 * the register; all then go through checkIn, which decides whether the student may, and mark,
 * which a teacher's correction uses, too. Codes are renewed when they are read, without a timer.
 * Opening and closing send events to the course.
 */
import { randomInt, randomUUID } from 'node:crypto';
import { memberOf, nameIn } from '../course';
import { EVENT } from '../eventCodes';
import { sendEvent } from '../events';
import { paths } from '../prefixes';
import type { Register } from '../records/classroom';
import { instant } from '../records/tasks';
import { refuse } from '../refusal';
import { needMember, needTeacher, studentsOf } from '../rights';
import type { School } from '../school';
import { type Caller, on, service } from '../service';
import { number, oneOf, optional, text } from '../shapes';
import { inClass, runningClass, taughtClass } from './classroom';

/**
 * These numbers belong to different fields: RUNNING and CLOSED to status, BY_CODE and BY_TAP to
 * sign_in_type, CODE_ALLOWED to is_allow_code, THERE and ABSENT to a mark's status, BY_TEACHER to
 * its check_type.
 */
const RUNNING = 1;
const CLOSED = 2;
const BY_CODE = 1;
const BY_TAP = 2;
const CODE_ALLOWED = 2;
/**
 * As refresh_second this isn't a length of time but means that the code doesn't expire.
 */
const FOR_GOOD = 36000;
const THERE = 1;
const ABSENT = 2;
const BY_TEACHER = 5;

/**
 * The upper bound of randomInt is exclusive, so codes run from 100000 to 999999 and have six
 * digits without padding.
 */
const newCode = () => ({ code: String(randomInt(100_000, 1_000_000)), code_at: Date.now() });
/** An expired code is replaced when it is next requested. */
function codeOf(register: Register) {
  const { refresh_second, code_at } = register;
  // With a refresh_second of 10, a code lasts for 9999 milliseconds and is replaced from 10000 on.
  const isOver = refresh_second !== FOR_GOOD && Date.now() - code_at >= refresh_second * 1000;
  // Assigning false changes nothing, so a code that is still good is returned as it is; otherwise
  // code and code_at are replaced together.
  return Object.assign(register, isOver && newCode()).code;
}
/**
 * Leaves out what is for the server's own reckoning. The code stays in, so an answer for students
 * has to drop it separately.
 */
const recordOf = ({ asked: _, marks: __, code_at: ___, ...register }: Register) => register;
const settingsOf = (register: Register) => {
  const { refresh_second, is_allow_code, sign_in_type } = register;
  return { code: codeOf(register), refresh_second, is_allow_code, sign_in_type };
};

/** The classes that are asked to check in. */
const classesOf = ({ liveClasses }: School, { course_id }: { course_id: string }) =>
  liveClasses.find(({ id }) => id === course_id)?.class_ids ?? [];
/** Their students at present, each with the class. */
function studentsNow(school: School, place: { group_id: string; course_id: string }): Register['asked'] {
  const class_ids = classesOf(school, place);
  // Students without a class get an empty class_id, which keeps them out unless the live class
  // lists such an id.
  const students = studentsOf(school, place.group_id).filter(({ class_id = '' }) => class_ids.includes(class_id));
  return Object.fromEntries(students.map(({ user_id, class_id = '' }) => [user_id, class_id]));
}

const ofRegister = { ...inClass, register_id: text };
type OfRegister = { group_id: string; register_id: string };
function taughtRegister(caller: Caller, { group_id, register_id }: OfRegister) {
  needTeacher(caller, group_id);
  // The register must belong to the course for which the caller has just been found to be a
  // teacher; an id from another course is answered like an unknown one.
  const isIt = (register: Register) => register.id === register_id && register.group_id === group_id;
  return caller.school.registers.find(isIt) ?? refuse(3003111, 'register is over');
}

/**
 * Notes a status for somebody in place of any earlier one, so there is at most one mark per
 * person. Students' check-ins and teachers' corrections both end here.
 */
function mark(school: School, register: Register, user_id: string, status: number, check_type: number) {
  const noted = { user_id, status, check_type, register_time: instant() };
  // Whoever joined while it was open was asked, too.
  register.asked[user_id] ??= memberOf(school, register.group_id, user_id)?.class_id ?? '';
  // The old mark is taken out and the new one put at the end, so marks are in the order of their
  // last change.
  register.marks = [...register.marks.filter((known) => known.user_id !== user_id), noted];
  return noted;
}

/**
 * Checks from the general to the personal: the register exists, is running, its live class is
 * still open, the student's class takes part, and no mark stands in the way. Callers pass
 * undefined for a register that they couldn't find or match.
 */
function checkIn(caller: Caller, register: Register | undefined, check_type: number) {
  const { school, me } = caller;
  if (!register) return refuse(3003111, 'register is over');
  if (register.status !== RUNNING) refuse(50010, 'register is closed');
  const { class_ids } = runningClass(school, register);
  // Goes by the student's present class, so somebody who joined after the opening can check in,
  // too.
  if (!class_ids.includes(memberOf(school, register.group_id, me.authorId)?.class_id ?? ''))
    refuse(3003244, 'not in the class');
  // What the teacher has noted counts, too, except an absence.
  if (register.marks.some(({ user_id, status }) => user_id === me.authorId && status !== ABSENT))
    refuse(50011, "You've already register");
  mark(school, register, me.authorId, THERE, check_type);
}

/** Who is in the class: teachers let their students check in, and correct what comes of it. */
export const checkInService = service(paths.baseApi_inner, 'ov', {
  'GET course/register/list': on(inClass, (call) => {
    const { group_id, course_id } = call.fields;
    needTeacher(call, group_id);
    const ofClass = (register: Register) => register.group_id === group_id && register.course_id === course_id;
    return call.school.registers.filter(ofClass).map(recordOf);
  }),
  'POST register/open': on({ ...inClass, register_id: optional(text), sign_in_type: oneOf(1, 2) }, (call) => {
    const { register_id, ...fields } = call.fields;
    // Both ways of opening need a live class that is still running, even when an old register is
    // named.
    taughtClass(call, fields);
    const tellAll = () => sendEvent(call, fields.group_id, EVENT.checkInOpened, { course_id: fields.course_id });
    if (register_id) {
      const again = taughtRegister(call, { ...fields, register_id });
      // Must be worked out before the status is set to RUNNING below. Once true it stays true, and
      // naming a register that is still in its first run leaves it as it was.
      const reopened = again.reopened || again.status !== RUNNING;
      tellAll();
      // The register keeps its id, marks and asked students; just the state and the way to sign in
      // change.
      return recordOf(Object.assign(again, { reopened, status: RUNNING, sign_in_type: fields.sign_in_type }));
    }
    // A live class has at most one register running, and a closed one doesn't stand in the way of
    // a new one.
    if (call.school.registers.some(({ course_id, status }) => course_id === fields.course_id && status === RUNNING))
      refuse(3003119, 'register is running');
    // Typing the code is off at first, since is_allow_code has to be 2 for it, and the code
    // doesn't expire until a teacher sets a shorter time.
    const settings = { is_allow_code: 1, refresh_second: FOR_GOOD, ...newCode() };
    // The students are noted at this moment; attendance later relies on this and not on the
    // classes of that day.
    const people = { asked: studentsNow(call.school, fields), marks: [] };
    const about = { creator: call.me.authorId, status: RUNNING, created_at: instant() };
    const opened = { id: randomUUID(), ...fields, ...settings, ...about, ...people };
    call.school.registers.push(opened);
    tellAll();
    return recordOf(opened);
  }),
  'POST register/close': on(ofRegister, (call) => {
    const { group_id, course_id } = call.fields;
    taughtRegister(call, call.fields).status = CLOSED;
    sendEvent(call, group_id, EVENT.checkInClosed, { course_id });
  }),
  'POST register/setting': on(
    {
      register_id: text,
      refresh_second: optional(text),
      is_allow_code: optional(oneOf(1, 2)),
      sign_in_type: optional(oneOf(1, 2)),
    },
    (call) => {
      const { register_id, refresh_second, ...fields } = call.fields;
      // The request names no course, so it is taken from the register, for the teacher check to be
      // made against it.
      const group_id = call.school.registers.find(({ id }) => id === register_id)?.group_id ?? '';
      const register = taughtRegister(call, { group_id, register_id });
      // The time arrives as text and must become a number, because codeOf compares it strictly
      // with FOR_GOOD. Without one, nothing is assigned and the old time stays.
      return settingsOf(Object.assign(register, fields, refresh_second && { refresh_second: Number(refresh_second) }));
    },
  ),
  'GET register/code': on(ofRegister, (call) => settingsOf(taughtRegister(call, call.fields))),
  'GET register/QRCode': on(ofRegister, (call) => ({ code: codeOf(taughtRegister(call, call.fields)) })),

  'POST register/one/student': on(ofRegister, (call) => {
    const { school, fields } = call;
    const register = taughtRegister(call, fields);
    const marked = register.marks.map(({ status, ...noted }) => ({ ...noted, register_status: status }));
    // While the register runs, students who have joined since are listed as well; once closed,
    // just those who were asked. Only the keys matter here.
    const asked = { ...(register.status === RUNNING && studentsNow(school, register)), ...register.asked };
    const others = Object.keys(asked)
      .filter((user_id) => !marked.some((it) => it.user_id === user_id))
      .map((user_id) => ({ user_id, register_status: ABSENT }));
    // Names and classes are the present ones, so the class can differ from the one noted in asked.
    const result = [...marked, ...others].map((student) => ({
      ...student,
      nickname: nameIn(school, fields.group_id, student.user_id),
      class_id: memberOf(school, fields.group_id, student.user_id)?.class_id,
    }));
    return { result, course_class: classesOf(school, register).map((class_id) => ({ class_id })) };
  }),
  'GET register/student/status': on({ group_id: text, register_id: text, user_id: text }, (call) => {
    const known = taughtRegister(call, call.fields).marks.find(({ user_id }) => user_id === call.fields.user_id);
    return { status: known?.status ?? ABSENT };
  }),
  'POST register/status/change': on({ ...ofRegister, register_user_id: text, status: number }, (call) => {
    const { register_user_id, status } = call.fields;
    const register = taughtRegister(call, call.fields);
    const { register_time } = mark(call.school, register, register_user_id, status, BY_TEACHER);
    return [{ status, register_time }];
  }),

  'GET register/signing': on(inClass, (call) => {
    needMember(call, call.fields.group_id);
    const { id } = runningClass(call.school, call.fields);
    // Any member may ask for this list, so the code that recordOf leaves in is blanked.
    return call.school.registers
      .filter(({ course_id, status }) => course_id === id && status === RUNNING)
      .map((register) => ({ ...recordOf(register), code: undefined }));
  }),
  'POST register/sign': on({ register_id: text, code: optional(text), check_type: oneOf('1') }, (call) => {
    const { register_id, code } = call.fields;
    const scanned = call.school.registers.find(({ id }) => id === register_id);
    if (scanned?.sign_in_type === BY_TAP) refuse(3003112, 'no codes allowed');
    // A code that doesn't match turns the register into undefined, and checkIn then refuses as if
    // it were over. Reading through codeOf first renews an expired code, so the old one no longer
    // matches.
    checkIn(call, code && scanned && code !== codeOf(scanned) ? undefined : scanned, 1);
  }),
  'POST register/sign/code': on({ code: text, check_type: oneOf(3) }, (call) => {
    // The code is all there is to find the register by. Looking through them renews expired codes
    // on the way.
    const typed = call.school.registers.find((register) => codeOf(register) === call.fields.code);
    // Two settings have to agree: the register is signed by code, and typing the code instead of
    // scanning it is allowed.
    if (typed && (typed.sign_in_type !== BY_CODE || typed.is_allow_code !== CODE_ALLOWED))
      refuse(3003112, 'no codes allowed');
    checkIn(call, typed, 3);
  }),
  'POST register/one_click/check_in': on({ ...inClass, check_type: oneOf(7) }, (call) => {
    const { id } = runningClass(call.school, call.fields);
    // The student sends no register, so it is the one of this live class that is running and
    // opened for taps.
    const isOpen = ({ course_id, status, sign_in_type }: Register) =>
      course_id === id && status === RUNNING && sign_in_type === BY_TAP;
    checkIn(call, call.school.registers.find(isOpen), 7);
  }),
});
