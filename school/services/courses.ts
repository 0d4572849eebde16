/*
 * Shows courses to the caller, singly, in lists or as counts, and keeps track of visits and
 * favourites. The lists start either from the caller's memberships or from the remembered entries,
 * and `courseFor` then adds what depends on the person, such as the role. Visits and favourites
 * share one form: `remember` writes them with the latest in front and `remembered` reads them back
 * in that order. `needAccess` stands before the two requests that let somebody into a course, so a
 * refused caller gets no token and leaves no visit.
 */
import { randomUUID } from 'node:crypto';
import { courseAt, courseOf, nameIn, pageOf, recordOf, timeFlag } from '../course';
import { paths } from '../prefixes';
import type { Course } from '../records/courses';
import { refuse } from '../refusal';
import { needTeacher, ROLE, roleIn } from '../rights';
import type { School } from '../school';
import { type Call, type Caller, on, service } from '../service';
import { flag, number, oneOf, text } from '../shapes';

/** A course as one person sees it. */
function courseFor(call: Caller & Pick<Call, 'origin'>, course: Course) {
  const { school, me } = call;
  // Gathered once, because the caller's role, the teachers and the member count come from it. The
  // teachers here are all members but students, while `teachersOf` names only creators and those
  // with the teacher role.
  const people = school.members.filter(({ group_id }) => group_id === course.id);
  const mine = people.find(({ user_id }) => user_id === me.authorId);
  return {
    ...recordOf(call, course),
    role: mine?.role ?? ROLE.visitor,
    member_staus: mine ? 2 : 1,
    enshrine_status: isCollected(call, course),
    teachers: people
      .filter(({ role }) => role !== ROLE.student)
      .map(({ user_id, role }) => ({ role, nickname: nameIn(school, course.id, user_id) })),
    member_count: people.length,
  };
}

/** The teachers of a course in one text. */
export const teachersOf = (school: School, course: string) =>
  school.members
    .filter(({ group_id, role }) => group_id === course && (role === ROLE.creator || role === ROLE.teacher))
    .map(({ user_id }) => nameIn(school, course, user_id))
    .join('、');

/**
 * With `studied` false this gives the courses where the caller has any role but student. Archived
 * courses are left out, and a membership whose course is missing adds nothing instead of an
 * undefined entry.
 */
const myCourses = ({ school, me }: Caller, studied: boolean) =>
  school.members
    .filter(({ user_id, role }) => user_id === me.authorId && (role === ROLE.student) === studied)
    .flatMap(({ group_id }) => school.courses.filter(({ id, filed }) => id === group_id && !filed));

/**
 * Builds the handler for both the student and the teacher list; they differ only in the
 * memberships they start from.
 */
const listed = (studied: boolean) =>
  on({ time_flag: oneOf(1, 2, 3) }, (call) =>
    myCourses(call, studied)
      .filter((course) => timeFlag(course) === call.fields.time_flag)
      .map((course) => courseFor(call, course)),
  );

/** The courses that a user has visited, or has among their favourites. */
type Remembered = 'visits' | 'collected';
/**
 * `name` is the key under which the answer holds the courses, as the two requests differ in it.
 * Archived courses stay in these lists, unlike in `myCourses`. The page is cut before `courseFor`
 * runs, so members are gathered only for courses that are shown.
 */
const remembered = (list: Remembered, name: string) =>
  on({ page_num: number, page_size: number }, (call) => {
    const { school, me, fields } = call;
    const courses = school[list]
      .filter(({ user_id }) => user_id === me.authorId)
      .flatMap(({ group_id }) => school.courses.filter(({ id }) => id === group_id));
    return { [name]: pageOf(courses, fields.page_num, fields.page_size).map((course) => courseFor(call, course)) };
  });
const isCollected = ({ school, me }: Caller, course: Course) =>
  school.collected.some(({ group_id, user_id }) => group_id === course.id && user_id === me.authorId);
function remember({ school, me }: Caller, list: Remembered, group_id: string, keep = true) {
  // Dropping the old entry first moves a course to the front instead of listing it twice: after
  // visits to A, B and C, the list C, B, A becomes A, C, B when A is visited again. With `keep`
  // false the entry is just removed.
  const others = school[list].filter((old) => old.group_id !== group_id || old.user_id !== me.authorId);
  school[list] = keep ? [{ group_id, user_id: me.authorId }, ...others] : others;
}

/** Keeps people out of courses that are not meant for them. */
function needAccess(caller: Caller, { id, public_type }: Course) {
  // Members pass whatever the public type is, and type '4' lets everybody in. After the next two
  // refusals type '3' is left, which asks the caller to belong to some department.
  if (roleIn(caller, id) !== ROLE.visitor || public_type === '4') return;
  if (public_type === '1') refuse(3003118, 'visitors are not allowed');
  if (public_type === '2') refuse(3003342, 'only for members');
  if (!caller.me.departments.length) refuse(3003117, 'only for the school');
}

export const courseService = service(paths.baseApi_inner, 'ov', {
  'GET config': on({}, ({ school }) => school.limits),
  'GET statistics/mobile/homeStat': on({}, (call) => ({
    teach_count: myCourses(call, false).length,
    study_count: myCourses(call, true).length,
  })),
  'GET group/student/groups': listed(true),
  'GET group/teacher/groups': listed(false),
  'GET group/myVisited': remembered('visits', 'groupInfos'),
  'GET group/myCollect': remembered('collected', 'groups'),
  'GET group/queryGroup': on({ key: text }, (call) => {
    // An unknown key is answered with undefined, not with a refusal.
    const course = call.school.courses.find(({ key }) => key === call.fields.key);
    return course && courseFor(call, course);
  }),
  'GET group/queryGroup/:group_id': on({ group_id: text }, (call) => {
    const course = courseOf(call.school, call.fields.group_id);
    return { ...courseFor(call, course), site_name: course.name };
  }),
  'GET group/site_id/:site_id': on({ site_id: text }, (call) => {
    // Takes the id out of the answer and gives it back as `group_id`, so the course has no plain
    // `id` here.
    const { id: group_id, ...course } = courseFor(call, courseAt(call.school, call.fields.site_id));
    return {
      ...course,
      group_id,
      site_name: course.name,
      teacher_names: teachersOf(call.school, group_id),
      status: course.course_status,
    };
  }),
  'GET group/access/authorization': on({ group_id: text, role_type: oneOf(1, 4) }, (call) => {
    const { school, me, fields } = call;
    // `group_id` may also be the course's id on the platform.
    const named = ({ id, site_id }: Course) => [id, site_id].includes(fields.group_id);
    const course = school.courses.find(named) ?? refuse(50005, 'group is not exist');
    needAccess(call, course);
    const access_group_token = randomUUID();
    // Ties the token to one course and one person. Each request makes a new token and leaves
    // earlier ones in place.
    school.visitors.set(access_group_token, { group_id: course.id, user_id: me.authorId });
    return { access_group_token };
  }),
  'POST statistics/group/visit': on({ group_id: text, role_type: text }, (call) => {
    const course = courseOf(call.school, call.fields.group_id);
    needAccess(call, course);
    // Repeated visits by one person all count here, although the list of visits keeps a single
    // entry for them.
    course.visit_number++;
    remember(call, 'visits', course.id);
  }),
});

export const courseCountService = service(paths.qmApi_common, 'qm0', {
  'GET ovSite/mySiteCountNum': on({}, (call) => {
    const count = (studied: boolean, flag: number) =>
      myCourses(call, studied).filter((course) => timeFlag(course) === flag).length;
    // The letter tells studied courses from the others and the digit is the time flag: `s2` counts
    // the caller's courses as a student whose flag is 2, `t2` those in another role.
    return Object.fromEntries(
      [1, 2, 3].flatMap((flag) => [
        [`s${flag}`, count(true, flag)],
        [`t${flag}`, count(false, flag)],
      ]),
    );
  }),
  'GET ovSite/checkSiteEnshrineSite': on({ siteId: text }, (call) =>
    isCollected(call, courseAt(call.school, call.fields.siteId)),
  ),
});

/**
 * The status of `enshrine` goes to `remember` as `keep`: true puts the course in front of the
 * favourites, false takes it out.
 */
export const siteService = service(paths.qmApi, 'qm0', {
  'GET ovSite/enshrine': on({ siteId: text, status: flag }, (call) =>
    remember(call, 'collected', courseAt(call.school, call.fields.siteId).id, call.fields.status),
  ),
  /** Members are the same everywhere in this school: there is nothing to carry over. */
  'GET ovSite/bc/sendSiteMemberData': on({ siteId: text }, (call) => {
    // Only the caller's right is checked; the request changes nothing and has no answer of its
    // own.
    needTeacher(call, courseAt(call.school, call.fields.siteId).id);
  }),
});
