/*
 * Works out attendance and learning figures from the school's records whenever they are asked for,
 * and stores nothing itself. Past check-ins come from two places, the recorded attendance and the
 * registers of live classes, which checkInsOf brings into one shape. The counts per student build
 * on that list, and figuresIn joins them with learning time and finished tasks. The first service
 * answers members and live classes, the second gives statistics, mostly to those who aren't
 * students.
 */
import { classOf, moment, nameIn } from '../course';
import { paths } from '../prefixes';
import type { PastCheckIn } from '../records/attendance';
import type { Register } from '../records/classroom';
import { refuse } from '../refusal';
import { needMember, needNonStudent, needTeacher, studentsOf } from '../rights';
import type { School } from '../school';
import { on, service } from '../service';
import { anyText, number, optional, text } from '../shapes';
import { peopleFor, peopleIn } from './subgroups';
import { doneBy, tasksIn } from './tasks';

const ofCourse = { group_id: text };
/**
 * PRESENT, ABSENT and LATE are what is noted for a student, while RUNNING is the state of a
 * register; that two of them are 1 means nothing.
 */
const PRESENT = 1;
const RUNNING = 1;
const ABSENT = 2;
const LATE = 3;

/** What became of a check-in of this school's own classes, class by class. */
function outcomesOf(school: School, register: Register): PastCheckIn[] {
  const { id, group_id, course_id, creator, created_at, asked, marks } = register;
  // A register doesn't list its classes, so they come from its live class. If that isn't found,
  // the list is empty and the register yields no outcomes.
  const { class_ids = [] } = school.liveClasses.find((live) => live.id === course_id) ?? {};
  const known = Object.fromEntries(marks.map(({ user_id, status }) => [user_id, status]));
  return class_ids.map((class_id) => {
    // Goes by the class that was noted when the student was asked, not by the present one, so
    // moving to another class later doesn't change past check-ins.
    const students = Object.keys(asked).filter((user_id) => asked[user_id] === class_id);
    // Whoever was asked but has no mark is absent. With a and b asked and a mark of 1 for a, the
    // status is 1 for a and 2 for b.
    const status = Object.fromEntries(students.map((user_id) => [user_id, known[user_id] ?? ABSENT]));
    return { register_id: id, group_id, class_id, creator, start_time: created_at, status };
  });
}
export const checkInsOf = (school: School, group_id: string) => {
  // A running register is left out, since those yet to check in would look absent. One that was
  // opened again stays in, so its earlier results go on counting meanwhile.
  const ended = school.registers.filter(({ status, reopened }) => status !== RUNNING || reopened);
  return [...school.attendance, ...ended.flatMap((register) => outcomesOf(school, register))].filter(
    (one) => one.group_id === group_id,
  );
};
/**
 * Being late counts as having come. Somebody who wasn't asked has no status and gets 0, which is
 * neither PRESENT nor LATE.
 */
export const countFor = (school: School, group_id: string, user_id: string) =>
  checkInsOf(school, group_id).filter(({ status }) => [PRESENT, LATE].includes(status[user_id] ?? 0)).length;

export const attendanceService = service(paths.baseApi_inner, 'ov', {
  'GET register/student': on(ofCourse, (call) => {
    const { school, me, fields } = call;
    needMember(call, fields.group_id);
    // Check-ins for which the caller wasn't asked are left out instead of being shown as absences.
    return checkInsOf(school, fields.group_id)
      .filter(({ status }) => me.authorId in status)
      .map(({ register_id, class_id, start_time, status }) => ({
        register_id,
        class_name: classOf(school, fields.group_id, class_id)?.class_name,
        status: status[me.authorId],
        start_time: moment(start_time),
      }));
  }),
  /** Somebody uses a tool in a live class; 4 is the timer. */
  'POST course/tool_use': on({ ...ofCourse, course_id: text, tool_type: number }, (call) => {
    const { group_id, course_id } = call.fields;
    needTeacher(call, group_id);
    const isKnown = call.school.liveClasses.some(({ id, group_id: course }) => id === course_id && course === group_id);
    if (!isKnown) refuse(3003110, 'class is over');
  }),
});

/** What each student of a course has done; the time in minutes. */
function figuresIn(school: School, group_id: string) {
  // One list of finishers for each task, made once before the loop over the students, who are then
  // just looked up in it.
  const finishers = tasksIn(school, group_id).map((task) =>
    peopleFor(school, task).filter((id) => doneBy(school, task, id)),
  );
  return studentsOf(school, group_id).map(({ user_id }) => ({
    user_id,
    nickname: nameIn(school, group_id, user_id),
    learn_length: school.studied.filter((one) => one.group_id === group_id && one.user_id === user_id).length,
    register_count: countFor(school, group_id, user_id),
    task_count: finishers.filter((people) => people.includes(user_id)).length,
  }));
}

/** Up to so many hours of learning. */
const SPANS = [
  { name: '还没有学习', hours: 0 },
  { name: '1小时以内', hours: 1 },
  { name: '1至5小时', hours: 5 },
  { name: '5至10小时', hours: 10 },
  { name: '10小时以上', hours: Number.POSITIVE_INFINITY },
];
/**
 * Takes the first span that is long enough, so SPANS must stay in ascending order. 0 minutes is
 * the first span, 60 still the second, 61 the third, and anything above 600 falls to the infinite
 * one.
 */
const spanOf = (minutes: number) => SPANS.find(({ hours }) => minutes <= 60 * hours);

export const attendanceStatService = service(paths.statApi, 'ov', {
  'GET register/detail': on({ ...ofCourse, class_id: anyText }, (call) => {
    const { school, fields } = call;
    needNonStudent(call, fields.group_id);
    // An empty class_id stands for all classes of the course.
    return studentsOf(school, fields.group_id)
      .filter(({ class_id }) => !fields.class_id || class_id === fields.class_id)
      .map(({ user_id }) => ({
        user_id,
        nickname: nameIn(school, fields.group_id, user_id),
        register_count: countFor(school, fields.group_id, user_id),
      }));
  }),
  'GET register/event': on(ofCourse, (call) => {
    needNonStudent(call, call.fields.group_id);
    // A check-in for several classes counts once.
    const ids = new Set(checkInsOf(call.school, call.fields.group_id).map(({ register_id }) => register_id));
    return [...ids].map((register_id) => ({ register_id }));
  }),
  'GET group/rank': on(ofCourse, (call) => {
    needNonStudent(call, call.fields.group_id);
    return figuresIn(call.school, call.fields.group_id);
  }),
  /** What students may know of each other: the sums of all, or of one sub-group, and their own figures. */
  'GET group/students/total': on({ ...ofCourse, subgroup_id: optional(text), user_id: optional(text) }, (call) => {
    const { school, me, fields } = call;
    // Without a user_id the caller's own figures are meant; those of somebody else need more than
    // membership.
    const { group_id, subgroup_id, user_id = me.authorId } = fields;
    needMember(call, group_id);
    if (user_id !== me.authorId) needNonStudent(call, group_id);
    // Undefined means no restriction, which differs from a sub-group without people: that one
    // counts nobody.
    const people = subgroup_id === undefined ? undefined : peopleIn(school, subgroup_id);
    const counted = figuresIn(school, group_id).filter((one) => !people || people.includes(one.user_id));
    const sum = (measure: 'learn_length' | 'register_count' | 'task_count') =>
      counted.reduce((all, one) => all + one[measure], 0);
    // The student is looked up among those counted, so it is undefined for a teacher, or for a
    // student outside the chosen sub-group.
    return {
      count: counted.length,
      learn_length: sum('learn_length'),
      register_count: sum('register_count'),
      task_count: sum('task_count'),
      learn_spans: SPANS.map((span) => ({
        name: span.name,
        count: counted.filter(({ learn_length }) => spanOf(learn_length) === span).length,
      })),
      student: counted.find((one) => one.user_id === user_id),
    };
  }),
});
