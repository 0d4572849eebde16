import { type DateLike, readDate } from './dates';

/**
 * Validators for user input. Each returns an error message, or undefined if the input is valid. `label` is the name of
 * the field in the message.
 */
type Problem = string | undefined;
type Typed = string | undefined;

const isEntered = (value: Typed): value is string => Boolean(value) && value !== 'undefined';

export const noSpace = (value: Typed, label = '密码'): Problem =>
  /\s/.test(value ?? '') ? `${label}禁止输入空格` : undefined;

export const noChinese = (value: Typed, label = '密码'): Problem =>
  /[\u4e00-\u9fa5]/.test(value ?? '') ? `${label}中不能包括中文字符` : undefined;

export const passWord = (value: Typed, label = '密码'): Problem =>
  isEntered(value) ? noSpace(value, label) : `请输入${label}`;

export const userName = (value: Typed, label = '手机号/邮箱'): Problem => passWord(value, label);

export const idCard = (value: Typed, label = '账号'): Problem =>
  value?.trim() ? noSpace(value, label) : `请输入${label}`;

/** For passwords that were set before today's rules. */
export function oldPassWord(value: Typed, label = '密码'): Problem {
  if (!isEntered(value)) return `请输入${label}`;
  if (value.length < 6 || value.length > 20) return `${label}长度为6-20位`;
  return noSpace(value, label);
}

export const passWordSame = (first: Typed, second: Typed, label = '密码'): Problem =>
  passWord(first, label) ?? passWord(second, label) ?? (first === second ? undefined : `${label}与首次输入的不一致`);

export function code(value: Typed): Problem {
  if (!value) return '请输入手机验证码';
  return /^\d{6}$/.test(value) ? undefined : '验证码不正确';
}

/** The password that guards documents. */
export function readingPassword(value: string): Problem {
  if (value.length < 6) return '阅读密码不能小于6个字符';
  if (value.length > 20) return '阅读密码不能超过20个字符';
  return noSpace(value, '');
}

const KINDS = [/[A-Z]/, /[a-z]/, /[0-9]/, /[^A-Za-z0-9]/];

export function newPassWord(value = ''): Problem {
  const problem = noSpace(value) ?? noChinese(value);
  if (problem) return problem;
  const kinds = KINDS.filter((kind) => kind.test(value)).length;
  return value.length >= 8 && value.length <= 18 && kinds >= 3
    ? undefined
    : '密码长度8-18，由3种及以上字符类型（大写字母/小写字母/数字/特殊字符）组成';
}

/**
 * Normalizes a typed code or number: removes whitespace and converts full-width characters. Some phones add invisible
 * marks to a number that is copied from the contacts.
 */
export const normalizeCode = (typed: string) => typed.normalize('NFKC').replace(/[\s\u200B-\u200F\u202A-\u202E]/g, '');
/** The same for the number of a course, which may have been copied with its label. */
export const normalizeCourseNumber = (typed: string) => normalizeCode(typed).replace(/^.*(:|编号)/, '');

/** Whether a name has characters that aren't allowed in file names. */
export const verifyNameIsSpecial = (value: string) => /[\\|/:*?"<>]/.test(value);

/** A kind of name that users give: what toasts call it, and how long it may be. */
export type NameRule = {
  subject: string;
  max: number;
  /** some toasts have a word between the subject and what is wrong */
  within?: string;
};
/** Special characters of the old name may stay: the app itself calls question sets "作业/测练". */
export function nameProblem(value: string, { subject, max, within = '' }: NameRule, before = ''): Problem {
  if (value.length > max) return `${subject}不能超过${max}个字符`;
  const isNew = (character: string) => verifyNameIsSpecial(character) && !before.includes(character);
  return [...value].some(isNew) ? `${subject}${within}不能包含\\ / : * ? " < > | 等特殊字符` : undefined;
}

export const verifyNameIsEmail = (value: string) =>
  /^[A-Za-z0-9.!#$%&’*+/=?^_`{|}~-]+@[A-Za-z0-9-]+(\.[A-Za-z0-9-]+)*$/.test(value);
export const verifyNameIsMobile = (value: string) => /^1[3-9]\d{9}$/.test(value);

/** Truncates a text without splitting a surrogate pair. */
export const truncate = (text: string, max: number) => text.slice(0, max).replace(/[\uD800-\uDBFF]$/, '');

type Period = { startDate?: DateLike; endDate?: DateLike };
const moment = (date?: DateLike) => (date ? readDate(date).valueOf() : undefined);

/**
 * Checks the start or end that the user has just chosen. `present` is passed by forms that refuse the past; `of` names
 * what the times belong to, such as "答题".
 */
export function periodProblem(
  chosen: keyof Period,
  { startDate, endDate }: Period,
  present?: DateLike,
  of = '',
): Problem {
  const [start, end, earliest = 0] = [moment(startDate), moment(endDate), moment(present)];
  if (start === undefined) return `请先选择${of}开始时间!`;
  if (chosen === 'startDate') {
    if (end !== undefined && start >= end) return `${of}开始时间不能大于${of}截止时间!`;
    return start < earliest ? `${of}开始时间不能小于当前时间!` : undefined;
  }
  if (end === undefined) return;
  if (end < start) return `${of}截止时间不能小于${of}开始时间!`;
  return end < earliest ? `${of}截止时间不能小于当前时间!` : undefined;
}
