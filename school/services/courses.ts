import { paths } from '../prefixes';
import type { Course } from '../records/courses';
import type { School } from '../school';
import { type Call, on, service } from '../service';
import { number, oneOf } from '../shapes';

const STUDENT = 1;
const now = () => new Date().toISOString();
const time = (text: string) => new Date(text.replace(' ', 'T')).toISOString();

/** 1 running, 2 about to start, 3 over */
const timeFlag = ({ start_time, end_time }: Course) => (time(end_time) < now() ? 3 : time(start_time) > now() ? 2 : 1);

/** A course as its members see it. */
function courseFor(school: School, course: Course, userId: string) {
  const people = school.members.filter(({ group_id }) => group_id === course.id);
  const name = (id: string) => school.accounts.find(({ authorId }) => authorId === id)?.nickname ?? id;
  return {
    ...course,
    role: people.find(({ user_id }) => user_id === userId)?.role ?? 7,
    teachers: people
      .filter(({ role }) => role !== STUDENT)
      .map(({ user_id, role }) => ({ role, nickname: name(user_id) })),
    member_count: people.length,
    course_status: null,
  };
}

const myCourses = ({ school, me }: Pick<Call, 'school' | 'me'>, studied: boolean) =>
  school.members
    .filter(({ user_id, role }) => user_id === me.authorId && (role === STUDENT) === studied)
    .flatMap(({ group_id }) => school.courses.filter(({ id, filed }) => id === group_id && !filed))
    .map((course) => courseFor(school, course, me.authorId));

const listed = (studied: boolean) =>
  on({ time_flag: oneOf(1, 2, 3) }, (call) => {
    const { time_flag } = call.fields;
    return myCourses(call as never, studied).filter((course) => timeFlag(course) === time_flag);
  });

const page = { page_num: number, page_size: number };

export const courseService = service(paths.baseApi_inner, 'ov', {
  'GET group/student/groups': listed(true),
  'GET group/teacher/groups': listed(false),
  'GET group/myVisited': on(page, () => ({ groupInfos: [] })),
  'GET group/myCollect': on(page, () => ({ groups: [] })),
});

export const courseCountService = service(paths.qmApi_common, 'qm0', {
  'GET ovSite/mySiteCountNum': on({}, (call) => {
    const count = (studied: boolean, flag: number) =>
      myCourses(call as never, studied).filter((course) => timeFlag(course) === flag).length;
    return Object.fromEntries(
      [1, 2, 3].flatMap((flag) => [
        [`s${flag}`, count(true, flag)],
        [`t${flag}`, count(false, flag)],
      ]),
    );
  }),
});
