/*
 * Checks the addresses and scripts that tell a web page who is signed in, in which role, and
 * whether the course is over. Addresses are compared whole, so the order of their parameters
 * counts, while scripts are run by `flags` and judged by the globals they leave. The sample
 * courses `running` and `over` differ only in their end, and the tokens `tokens` and `visiting`
 * only in the group token.
 */
import { runInNewContext } from 'node:vm';
import type { Course, Role } from './records';
import {
  classDiscussionAddress,
  classQuestionsAddress,
  classScript,
  discussionAddress,
  discussionScript,
  questionsAddress,
  questionsScript,
  sharedAnswerAddress,
  signedAddress,
} from './webPages';

const site = 'https://school.example/m/';
/**
 * The empty group token must leave no parameter in an address; only `visiting` adds
 * `access_group_token=G`.
 */
const tokens = { access_token: 'A', refresh_token: 'R', access_group_token: '' };
const visiting = { ...tokens, access_group_token: 'G' };
const signIn = 'access_token=A&&refresh_token=R';
/**
 * The two ends lie so far from the present that the results don't depend on the day of the run.
 */
const running: Partial<Course> = { id: 'math', site_id: '17', end_time: '2999-01-01 00:00:00' };
const over = { ...running, end_time: '2020-01-01 00:00:00' };

/** The globals that a script sets. */
const flags = (script: string) => {
  // The script writes to this very object, so its flags can be read after the run.
  const window = {};
  runInNewContext(script, { window });
  return window;
};

const STUDENTS = `${site}paper_mobile/exam/info/student/course/null/p/n/math`;
const TEACHERS = `${site}paper_mobile/exam/info/teacher/null/p/n/math`;
// The page and the flag are chosen separately: a student in a sub-group gets the teachers' page
// but still counts as `isStudent`. Assistants, creators and teachers have no flag.
test.each<[string, Role, object, string, string | undefined]>([
  ['a student', 1, {}, STUDENTS, 'isStudent'],
  ['a student in a sub-group', 1, { isSub: true }, TEACHERS, 'isStudent'],
  ['an assistant', 2, {}, TEACHERS, undefined],
  ['the creator', 3, {}, TEACHERS, undefined],
  ['a teacher', 4, {}, TEACHERS, undefined],
  ['a supervisor', 5, {}, TEACHERS, 'isSpecial'],
  ['an administrator', 6, {}, TEACHERS, 'isSpecial'],
  ['a visitor in a sub-group', 7, { isSub: true }, TEACHERS, 'isVisit'],
  ['a reviewer', 8, {}, TEACHERS, 'isSpecial'],
])('URL and script of a question set for %s, during the course and after it', (_, role, place, page, flag) => {
  const item = { id: 'n', group_id: 'math', paper_id: 'p' };
  const set = { item, role, isSub: false, isMooc: false, ...place };
  const address = (course: Partial<Course>, given = tokens) => questionsAddress(site, set, course, given);
  // The same flag is written as `=1` in an address and as true in a script.
  const asked = flag ? `&&${flag}=1` : '';
  const shown = flag ? { [flag]: true } : {};

  expect(address(running)).toBe(`${page}?${signIn}&&site_id=17${asked}`);
  // The record holds the site id as the text "17"; the script must hand it over as a number.
  expect(flags(questionsScript(role, running))).toEqual({ courseEnd: false, site_id: 17, ...shown });
  expect(address(over, visiting)).toBe(`${page}?${signIn}&&site_id=17&&courseEnd=1&&access_group_token=G${asked}`);
  expect(flags(questionsScript(role, over))).toEqual({ courseEnd: true, site_id: 17, ...shown });
  // Opened from outside a course.
  expect(address({})).toBe(`${page}?${signIn}&&site_id=${asked}`);
  // Without a course the address keeps an empty `site_id`, while the script sets only the flag of
  // the role.
  expect(flags(questionsScript(role, {}))).toEqual(shown);
  expect(questionsAddress(site, { ...set, isMooc: true }, running, tokens)).toBe(
    `${page}?${signIn}&&site_id=17&&is_mooc=1${asked}`,
  );
});

// An id becomes a number only if nothing is lost. The one with 19 digits is above the largest
// exact integer, 9007199254740991, and would be rounded; "0017" would lose its zeros. Other text
// must arrive as a string, since as bare code the last row would break the script.
test.each([
  ['123456789012345', 123456789012345],
  ['1234567890123456789', '1234567890123456789'],
  ['0017', '0017'],
  ['', ''],
  ['1;alert(1)</script>', '1;alert(1)</script>'],
])('the course id %j reaches the page whole', (site_id, read) => {
  expect(flags(questionsScript(1, { ...running, site_id }))).toMatchObject({ site_id: read, isStudent: true });
});

// The first parameter follows "?", and later ones "&&", so an address that already has a query is
// continued. Without tokens it stays as it was. The group token comes before the sign-in in
// `signedAddress` but after it in the others. The slash in "a/1" is encoded, or it would split the
// path; without answer records the last segment is empty.
test.each([
  ['a mind map', signedAddress(`${site}map/n`, tokens), `map/n?${signIn}`],
  ['one for a visitor', signedAddress(`${site}map/n?a=1`, visiting), `map/n?a=1&&access_group_token=G&&${signIn}`],
  ['a page of another site', signedAddress(`${site}map/n`, {}), 'map/n'],
  ['a discussion', discussionAddress(`${site}d?role=1`, running, tokens), `d?role=1&&${signIn}`],
  [
    'one of a course that is over',
    discussionAddress(`${site}d?role=7`, over, visiting),
    `d?role=7&&${signIn}&&courseEnd=1&&access_group_token=G`,
  ],
  [
    'an answer that is shared with a student',
    sharedAnswerAddress(
      site,
      { paper_id: 'p', node_id: 'n', group_id: 'g', answer_records: [{ answer_record_id: 'a/1' }] },
      1,
      visiting,
    ),
    `paper_mobile/exam/share/p/n/g/a%2F1?${signIn}&&isStudent=1&&access_group_token=G`,
  ],
  [
    'one whose answers are gone',
    sharedAnswerAddress(site, { paper_id: 'p', node_id: 'n', group_id: 'g' }, 4, tokens),
    `paper_mobile/exam/share/p/n/g/?${signIn}`,
  ],
])('the address of %s', (_, address, expected) => {
  expect(address).toBe(site + expected);
});

const played = { course_id: 'c/1', resource_id: 'p', node_id: 'n', group_id: 'math' };
test.each<[string, Role, string, string]>([
  ['a student', 1, 'student/class', ''],
  ['a teacher', 4, 'teacher', ''],
  ['a visitor', 7, 'teacher', '&&isVisit=1'],
  ['a reviewer', 8, 'teacher', '&&isSpecial=1'],
])('in a live class %s sees the question set of that class', (_, role, page, flag) => {
  // The course id takes the place that is "null" outside a live class, with its slash encoded as
  // `%2F`.
  expect(classQuestionsAddress(site, played, role, over, visiting)).toBe(
    `${site}paper_mobile/exam/info/${page}/c%2F1/p/n/math?${signIn}&&is_in_course=1&&site_id=17&&courseEnd=1&&access_group_token=G${flag}`,
  );
});

test('a discussion in a live class has no header of its own', () => {
  // The path runs group, node, resource, the reverse of a question set's "p/n/math".
  expect(classDiscussionAddress(site, played, 1, running, tokens)).toBe(
    `${site}paper_mobile/discuss/math/n/p?hideBack=1&&role=1&&is_in_course=1&&${signIn}`,
  );
  // `classScript` gets no role, so no flag of a role is expected.
  expect(flags(classScript(running))).toEqual({ is_in_course: true, courseEnd: false, site_id: 17 });
});

test('the page of a discussion knows whether its course is over', () => {
  // A course without an end leaves `courseEnd` unset instead of false.
  expect([running, over, {}].map((course) => flags(discussionScript(course)))).toEqual([
    { courseEnd: false },
    { courseEnd: true },
    {},
  ]);
});
