import { schoolNow } from '#/platform/clock';
import { toScriptLiteral } from './address';
import { hasEnded } from './courses';
import type { SharedAnswers } from './questions';
import type { Course, Courseware, Role } from './records';
import { judgeRoleIsSpecial, STUDENT, VISITOR } from './roles';

/** Tokens that the school's pages expect in their storage, and some of them in their URL. */
export type PageTokens = { refresh_token: string; access_token: string; access_group_token: string };
/** Pages of other sites get none. */
type Tokens = Partial<PageTokens>;
/** The current course, or an empty record. */
type CurrentCourse = Partial<Course>;
/** Pages only learn it when they open. */
const isOver = (course: CurrentCourse) => hasEnded(course, schoolNow());

/** A URL below that of a service, with an encoded path. */
export const addressBelow = (service = '', ...path: (string | undefined)[]) =>
  service + path.map((piece) => encodeURIComponent(piece ?? '')).join('/');

/**
 * Adds query fields, separated by two ampersands as the school's pages and those inside the app expect. Undefined
 * values are left out.
 */
export function withPageFields(address: string, fields: Record<string, string | undefined>) {
  const given = Object.entries(fields)
    .flatMap(([name, value]) => (value === undefined ? [] : `${name}=${encodeURIComponent(value)}`))
    .join('&&');
  return given ? `${address}${address.includes('?') ? '&&' : '?'}${given}` : address;
}

const signInFields = ({ access_token, refresh_token }: Tokens) => ({ access_token, refresh_token });
const courseAccessFields = ({ access_group_token }: Tokens) => ({
  access_group_token: access_group_token || undefined,
});
const flagValue = (is: boolean) => (is ? '1' : undefined);

/** The flag that tells question sets the role of the reader; none for teaching staff. */
function readerFlag(role: Role) {
  if (role === STUDENT) return 'isStudent';
  if (role === VISITOR) return 'isVisit';
  return judgeRoleIsSpecial(role) ? 'isSpecial' : undefined;
}

/** A page that only needs to know the user. */
export const signedAddress = (address: string, tokens: Tokens) =>
  withPageFields(address, { ...courseAccessFields(tokens), ...signInFields(tokens) });

export const discussionAddress = (address: string, course: CurrentCourse, tokens: Tokens) =>
  withPageFields(address, {
    ...signInFields(tokens),
    courseEnd: flagValue(isOver(course)),
    ...courseAccessFields(tokens),
  });

type QuestionSet = {
  item: { id: string; group_id: string; paper_id?: string };
  role: Role;
  isSub: boolean;
  isMooc: boolean;
};
/** Students answer on a page of their own, but not what belongs to a sub-group. */
export function questionsAddress(service: string | undefined, set: QuestionSet, course: CurrentCourse, tokens: Tokens) {
  const { item, role, isSub, isMooc } = set;
  const page = role === STUDENT && !isSub ? ['student', 'course'] : ['teacher'];
  const path = ['paper_mobile', 'exam', 'info', ...page, 'null', item.paper_id, item.id, item.group_id];
  const flag = readerFlag(role);
  return withPageFields(addressBelow(service, ...path), {
    ...signInFields(tokens),
    site_id: course.site_id ?? '',
    courseEnd: flagValue(isOver(course)),
    ...courseAccessFields(tokens),
    is_mooc: flagValue(isMooc),
    ...(flag && { [flag]: '1' }),
  });
}

/** An answer that everybody in the course may read. */
export function sharedAnswerAddress(service: string | undefined, answer: SharedAnswers, role: Role, tokens: Tokens) {
  const { paper_id, node_id, group_id, answer_records = [] } = answer;
  const path = ['paper_mobile', 'exam', 'share', paper_id, node_id, group_id, answer_records[0]?.answer_record_id];
  const address = addressBelow(service, ...path);
  return withPageFields(address, {
    ...signInFields(tokens),
    isStudent: flagValue(role === STUDENT),
    ...courseAccessFields(tokens),
  });
}

/** What the user has answered wrongly in a course. */
export const wrongBookAddress = (service: string | undefined, course: CurrentCourse, tokens: Tokens) =>
  withPageFields(addressBelow(service, 'paper_mobile', 'exam', 'wrong', course.id), signInFields(tokens));

/** What students hand in here belongs to the live class in which the question set is played. */
export function classQuestionsAddress(
  service: string | undefined,
  { course_id = 'null', resource_id, node_id, group_id }: Partial<Courseware>,
  role: Role,
  course: CurrentCourse,
  tokens: Tokens,
) {
  const page = role === STUDENT ? ['student', 'class'] : ['teacher'];
  const path = ['paper_mobile', 'exam', 'info', ...page, course_id, resource_id, node_id, group_id];
  const flag = role === STUDENT ? undefined : readerFlag(role);
  return withPageFields(addressBelow(service, ...path), {
    ...signInFields(tokens),
    is_in_course: '1',
    site_id: course.site_id ?? '',
    courseEnd: flagValue(isOver(course)),
    ...courseAccessFields(tokens),
    ...(flag && { [flag]: '1' }),
  });
}

/** A discussion in a live class, which has its own header. */
export function classDiscussionAddress(
  service: string | undefined,
  { group_id, node_id, resource_id }: Partial<Courseware>,
  role: Role,
  course: CurrentCourse,
  tokens: Tokens,
) {
  const page = addressBelow(service, 'paper_mobile', 'discuss', group_id, node_id, resource_id);
  return discussionAddress(
    withPageFields(page, { hideBack: '1', role: String(role), is_in_course: '1' }),
    course,
    tokens,
  );
}

/** Sets the globals that the page of a discussion reads. */
export const discussionScript = (course: CurrentCourse) =>
  course.id === undefined ? '' : `window.courseEnd=${isOver(course)};`;

/** Pages expect numeric ids as numbers. Long ones would be rounded and leading zeros lost, so these stay strings. */
const asValue = (id = '') => (/^(0|[1-9]\d{0,14})$/.test(id) ? id : toScriptLiteral(id));

const siteScript = (course: CurrentCourse) =>
  course.id === undefined ? '' : `window.site_id=${asValue(course.site_id)};`;

/** The same for a question set. */
export function questionsScript(role: Role, course: CurrentCourse) {
  const flag = readerFlag(role);
  return `${discussionScript(course)}${siteScript(course)}${flag ? `window.${flag}=true;` : ''}`;
}

/** The same for question sets and discussions in a live class. */
export const classScript = (course: CurrentCourse) =>
  `window.is_in_course=true;${discussionScript(course)}${siteScript(course)}`;
