import { quoted } from './address';
import { hasEnded } from './courses';
import type { SharedAnswers } from './questions';
import type { Course, Courseware, Role } from './records';
import { judgeRoleIsSpecial, STUDENT, VISITOR } from './roles';

/** What the school's pages look for in their own storage, and some of them in their address. */
export type PageTokens = { refresh_token: string; access_token: string; access_group_token: string };
/** Pages of other sites are given none. */
type Given = Partial<PageTokens>;
/** The open course; an empty record where there is none. */
type OpenCourse = Partial<Course>;

/** An address below that of a service. */
export const addressBelow = (service = '', ...path: (string | undefined)[]) =>
  service + path.map((piece) => encodeURIComponent(piece ?? '')).join('/');

/** The school's pages, and those inside the app, want their fields apart by two ampersands. What is undefined stays out. */
export function withFields(address: string, fields: Record<string, string | undefined>) {
  const given = Object.entries(fields)
    .flatMap(([name, value]) => (value === undefined ? [] : `${name}=${encodeURIComponent(value)}`))
    .join('&&');
  return given ? `${address}${address.includes('?') ? '&&' : '?'}${given}` : address;
}

const signIn = ({ access_token, refresh_token }: Given) => ({ access_token, refresh_token });
const courseAccess = ({ access_group_token }: Given) => ({ access_group_token: access_group_token || undefined });
const yes = (is: boolean) => (is ? '1' : undefined);

/** How question sets call their reader; nothing for whoever teaches. */
function readerFlag(role: Role) {
  if (role === STUDENT) return 'isStudent';
  if (role === VISITOR) return 'isVisit';
  return judgeRoleIsSpecial(role) ? 'isSpecial' : undefined;
}

/** A page that needs to know nothing but the user. */
export const signedAddress = (address: string, tokens: Given) =>
  withFields(address, { ...courseAccess(tokens), ...signIn(tokens) });

export const discussionAddress = (address: string, course: OpenCourse, tokens: Given) =>
  withFields(address, { ...signIn(tokens), courseEnd: yes(hasEnded(course)), ...courseAccess(tokens) });

type QuestionSet = {
  item: { id: string; group_id: string; paper_id?: string };
  role: Role;
  isSub: boolean;
  isMooc: boolean;
};
/** Students answer on a page of their own, but not what belongs to a sub-group. */
export function questionsAddress(service: string | undefined, set: QuestionSet, course: OpenCourse, tokens: Given) {
  const { item, role, isSub, isMooc } = set;
  const page = role === STUDENT && !isSub ? ['student', 'course'] : ['teacher'];
  const path = ['paper_mobile', 'exam', 'info', ...page, 'null', item.paper_id, item.id, item.group_id];
  const flag = readerFlag(role);
  return withFields(addressBelow(service, ...path), {
    ...signIn(tokens),
    site_id: course.site_id ?? '',
    courseEnd: yes(hasEnded(course)),
    ...courseAccess(tokens),
    is_mooc: yes(isMooc),
    ...(flag && { [flag]: '1' }),
  });
}

/** An answer that everybody in the course may read. */
export function sharedAnswerAddress(service: string | undefined, answer: SharedAnswers, role: Role, tokens: Given) {
  const { paper_id, node_id, group_id, answer_records = [] } = answer;
  const path = ['paper_mobile', 'exam', 'share', paper_id, node_id, group_id, answer_records[0]?.answer_record_id];
  const address = addressBelow(service, ...path);
  return withFields(address, { ...signIn(tokens), isStudent: yes(role === STUDENT), ...courseAccess(tokens) });
}

/** What the user has answered wrongly in a course. */
export const wrongBookAddress = (service: string | undefined, course: OpenCourse, tokens: Given) =>
  withFields(addressBelow(service, 'paper_mobile', 'exam', 'wrong', course.id), signIn(tokens));

/** What students hand in on this page belongs to the live class that plays it. */
export function classQuestionsAddress(
  service: string | undefined,
  { course_id = 'null', resource_id, node_id, group_id }: Partial<Courseware>,
  role: Role,
  course: OpenCourse,
  tokens: Given,
) {
  const page = role === STUDENT ? ['student', 'class'] : ['teacher'];
  const path = ['paper_mobile', 'exam', 'info', ...page, course_id, resource_id, node_id, group_id];
  const flag = role === STUDENT ? undefined : readerFlag(role);
  return withFields(addressBelow(service, ...path), {
    ...signIn(tokens),
    is_in_course: '1',
    site_id: course.site_id ?? '',
    courseEnd: yes(hasEnded(course)),
    ...courseAccess(tokens),
    ...(flag && { [flag]: '1' }),
  });
}

/** A discussion in a live class, where the class has a header of its own. */
export function classDiscussionAddress(
  service: string | undefined,
  { group_id, node_id, resource_id }: Partial<Courseware>,
  role: Role,
  course: OpenCourse,
  tokens: Given,
) {
  const page = addressBelow(service, 'paper_mobile', 'discuss', group_id, node_id, resource_id);
  return discussionAddress(withFields(page, { hideBack: '1', role: String(role), is_in_course: '1' }), course, tokens);
}

/** What the page of a discussion finds in its window. */
export const discussionScript = (course: OpenCourse) =>
  course.id === undefined ? '' : `window.courseEnd=${hasEnded(course)};`;

/** Pages expect the number that most ids are. A script would round a longer one, and read a leading zero otherwise. */
const asValue = (id = '') => (/^(0|[1-9]\d{0,14})$/.test(id) ? id : quoted(id));

const siteScript = (course: OpenCourse) =>
  course.id === undefined ? '' : `window.site_id=${asValue(course.site_id)};`;

/** The same for a question set. */
export function questionsScript(role: Role, course: OpenCourse) {
  const flag = readerFlag(role);
  return `${discussionScript(course)}${siteScript(course)}${flag ? `window.${flag}=true;` : ''}`;
}

/** The same for both in a live class. */
export const classScript = (course: OpenCourse) =>
  `window.is_in_course=true;${discussionScript(course)}${siteScript(course)}`;
