import * as validate from '#/domain/validate';
import { toast_fail, toast_info } from './toast';

/** Makes a check from a rule: it returns whether the input is valid, and else shows the problem as a toast. */
const withToast =
  <Args extends unknown[]>(rule: (...args: Args) => string | undefined, show = toast_fail) =>
  (...args: Args) => {
    const problem = rule(...args);
    if (problem) show(problem);
    return !problem;
  };

export const checkNoChinese = withToast(validate.noChinese);
export const checkPassWord = withToast(validate.passWord);
export const checkUserName = withToast(validate.userName);
export const checkIdCard = withToast(validate.idCard);
export const checkOldPassWord = withToast(validate.oldPassWord);
export const checkPassWordSame = withToast(validate.passWordSame);
export const checkCode = withToast(validate.code);
export const verifyPassWord = withToast(validate.newPassWord);
export const checkPeriod = withToast(validate.periodProblem, toast_info);
/** For forms and dialogs that ask for a name: `nameCheck({ subject: '分组标题', max: 255 })`. */
export const nameCheck = (rule: validate.NameRule) =>
  withToast((name: string, before?: string) => validate.nameProblem(name, rule, before));

/** For a condition of a single form: shows the problem as a toast unless it holds. */
export function ensure(condition: boolean, problem: string, show = toast_fail) {
  if (!condition) show(problem);
  return condition;
}

const checkPasswordRules = withToast(validate.readingPassword);
/** For the reading password of documents. */
export const checkReadingPassword = (value: string, label: string) =>
  ensure(value.trim() !== '', `${label}不能为空`, toast_info) && checkPasswordRules(value);

/** For fields with a limit: cuts longer texts and shows a toast. */
export function limitText(text: string, max: number, message: string) {
  if (text.length <= max) return text;
  toast_info(message);
  return validate.truncate(text, max);
}
