import type { Member, TeachingClass } from './records';
import { STUDENT } from './roles';

type Searched = 'nickname' | 'student_number' | 'class_name';

/** Members who have the text in one of these fields, as it was typed. Blanks alone look for nobody. */
export const findMembers = <Found extends Member>(members: Found[], text: string, fields: Searched[]) =>
  text.trim() ? members.filter((member) => fields.some((field) => member[field]?.includes(text))) : members;

/** "学号：2026010123"; those who are no students have the number of their work. */
export const numberLine = ({ role, student_number }: Member) =>
  `${role === STUDENT ? '学号' : '工号'}：${known(student_number)}`;

export const ONLINE = 'Online';
export const onlineCount = (members: Member[]) =>
  members.filter(({ online_status }) => online_status === ONLINE).length;

/** `ban` of a member's record; whoever has none is muted. */
export const MAY_SPEAK = -1;
export const MUTED = 1;

const UNKNOWN = '暂无数据';
/** A value of a member's record, where there is one. */
export const known = (value = '') => (value.trim() ? value : UNKNOWN);

/** The same for those who may not see a phone number or e-mail address whole: "13******011". */
export function masked(value = '') {
  const text = value.trim();
  const hidden = Math.max(0, text.length - 5);
  return known(text.slice(0, 2) + '*'.repeat(hidden) + text.slice(2 + hidden));
}

/** Members, each with the name of their class. */
export function withClassNames(members: Member[], classes: TeachingClass[]) {
  const known = new Map(classes.map(({ class_id, class_name }) => [class_id, class_name]));
  return members.map((member) => ({ ...member, class_name: known.get(member.class_id ?? '') }));
}

const WHOLE = /^(0|[1-9]\d*)$/;

/** The classes of some members: those that are a mere number first, in their order, the others as they come. */
export function classNames(members: Member[]) {
  const names = [...new Set(members.flatMap(({ class_name }) => (class_name ? [class_name] : [])))];
  const numbers = names.filter((name) => WHOLE.test(name)).sort((a, b) => Number(a) - Number(b));
  return [...numbers, ...names.filter((name) => !WHOLE.test(name))];
}
