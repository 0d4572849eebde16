import type { Member, TeachingClass } from './records';
import { STUDENT } from './roles';

type Searched = 'nickname' | 'student_number' | 'class_name';

/** Members with the text in one of the fields; a blank text matches everybody. */
export const findMembers = <Found extends Member>(members: Found[], text: string, fields: Searched[]) =>
  text.trim() ? members.filter((member) => fields.some((field) => member[field]?.includes(text))) : members;

/** "学号：2026010123"; staff have a staff number (工号). */
export const numberLine = ({ role, student_number }: Member) =>
  `${role === STUDENT ? '学号' : '工号'}：${orPlaceholder(student_number)}`;

export const ONLINE = 'Online';
export const onlineCount = (members: Member[]) =>
  members.filter(({ online_status }) => online_status === ONLINE).length;

/** Values of `ban`; a member without it is muted. */
export const MAY_SPEAK = -1;
export const MUTED = 1;

const UNKNOWN = '暂无数据';
/** A value of a member's record, or a placeholder if it is blank. */
export const orPlaceholder = (value = '') => (value.trim() ? value : UNKNOWN);

/** Hides the middle of a phone number or e-mail address: "13******011". */
export function masked(value = '') {
  const text = value.trim();
  const hidden = Math.max(0, text.length - 5);
  return orPlaceholder(text.slice(0, 2) + '*'.repeat(hidden) + text.slice(2 + hidden));
}

/** Members, each with the name of their class. */
export function withClassNames(members: Member[], classes: TeachingClass[]) {
  const known = new Map(classes.map(({ class_id, class_name }) => [class_id, class_name]));
  return members.map((member) => ({ ...member, class_name: known.get(member.class_id ?? '') }));
}

const WHOLE = /^(0|[1-9]\d*)$/;

/** The class names of the members: purely numeric ones first and sorted, the others in the order of the members. */
export function classNames(members: Member[]) {
  const names = [...new Set(members.flatMap(({ class_name }) => (class_name ? [class_name] : [])))];
  const numbers = names.filter((name) => WHOLE.test(name)).sort((a, b) => Number(a) - Number(b));
  return [...numbers, ...names.filter((name) => !WHOLE.test(name))];
}
