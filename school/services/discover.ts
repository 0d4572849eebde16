/*
 * Lists courses for people who look around and draws cover pictures. Both lists run through
 * `listed`, which first filters what may be shown, then lets `choose` narrow or order it, and only
 * at the end cuts the page and turns its courses into site entries.
 */
import { pageOf, recordOf } from '../course';
import { drawCover } from '../covers';
import { paths } from '../prefixes';
import type { Course } from '../records/courses';
import { schoolOf } from '../records/schools';
import { refuse } from '../refusal';
import { type Call, type Caller, on, open, service } from '../service';
import { number, text } from '../shapes';
import { teachersOf } from './courses';

/** A course as the platform shows it to people who look around. */
function siteOf(call: Caller & Pick<Call, 'origin'>, course: Course) {
  const { school } = call;
  const people = school.members.filter(({ group_id }) => group_id === course.id);
  const { term_name, domain_name, cover_img } = recordOf(call, course);
  return {
    siteId: course.site_id,
    siteName: course.name,
    teacherName: teachersOf(school, course.id),
    coverImg: cover_img,
    lock1: course.lock,
    joinType: course.join_type,
    termName: term_name,
    domainName: domain_name,
    schoolShortName: schoolOf(course.school_id)?.schoolName,
    departmentName: course.department_name,
    visitNum: course.visit_number,
    courseMemberNum: people.length,
    courseProperty: course.course_property,
    creator: course.creator,
  };
}

/** The body lists schools: their courses are shown, and those that are open to everybody. */
const listed = (choose: (courses: Course[]) => Course[]) =>
  on({ pageNum: number, pageSize: number }, (call) => {
    const { school, fields, list } = call;
    // The entries are compared with school ids below, so anything but text is refused. An empty
    // list passes and leaves just the courses of type '4'.
    if (!list.every((id) => typeof id === 'string')) refuse(400, 'not a list of schools');
    const seen = school.courses.filter(
      ({ filed, public_type, school_id }) =>
        filed !== 1 && (public_type === '4' || (public_type === '3' && list.includes(school_id))),
    );
    // `choose` gets a freshly filtered array, so sorting it cannot reorder the school's own
    // courses. The total is taken before paging: 25 matches at a page size of 10 give a total of
    // 25 on each page.
    const all = choose(seen);
    const records = pageOf(all, fields.pageNum, fields.pageSize).map((course) => siteOf(call, course));
    return { records, total: all.length };
  });

/**
 * The first list leaves out courses that nobody has visited, so its total can be smaller than that
 * of the second for the same schools.
 */
export const discoverService = service(paths.qmApi_common, 'qm', {
  /** What others like: the most visited first. */
  'POST site/hkPage': listed((courses) =>
    courses.filter(({ visit_number }) => visit_number > 0).sort((a, b) => b.visit_number - a.visit_number),
  ),
  /** Everything, the latest first. */
  'POST site/courseCenterPage': listed((courses) =>
    [...courses].sort((a, b) => b.created_at.localeCompare(a.created_at)),
  ),
});

export const coverPictures = service('static/', 'ov', {
  'GET cover/:name': open({ name: text }, ({ fields }) => {
    // The name is passed on without its ending. When no picture comes back, the answer is an empty
    // 404.
    const picture = drawCover(fields.name.replace('.svg', ''));
    return new Response(picture, { status: picture ? 200 : 404, headers: { 'content-type': 'image/svg+xml' } });
  }),
});
