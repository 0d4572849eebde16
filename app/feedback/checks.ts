import * as validate from '#/domain/validate';
import { toast_fail, toast_info } from './toast';

/** Runs a check just before a request: true when all is well, else the user sees what is wrong. */
const tell =
  <Args extends unknown[]>(check: (...args: Args) => string | undefined, show = toast_fail) =>
  (...args: Args) => {
    const problem = check(...args);
    if (problem) show(problem);
    return !problem;
  };

export const checkNoChinese = tell(validate.noChinese);
export const checkPassWord = tell(validate.passWord);
export const checkUserName = tell(validate.userName);
export const checkIdCard = tell(validate.idCard);
export const checkOldPassWord = tell(validate.oldPassWord);
export const checkPassWordSame = tell(validate.passWordSame);
export const checkCode = tell(validate.code);
export const verifyPassWord = tell(validate.newPassWord);
export const checkPeriod = tell(validate.period, toast_info);
/** For forms and dialogs that ask for a name: `nameRules({ subject: '分组标题', max: 255 })`. */
export const nameRules = (rule: validate.NameRule) =>
  tell((name: string, before?: string) => validate.newName(name, rule, before));

/** For a rule that belongs to one form alone. */
export function ensure(holds: boolean, problem: string, show = toast_fail) {
  if (!holds) show(problem);
  return holds;
}

const passwordRules = tell(validate.readingPassword);
/** For fields with the password that guards documents. */
export const checkReadingPassword = (value: string, label: string) =>
  ensure(value.trim() !== '', `${label}不能为空`, toast_info) && passwordRules(value);

/** For fields with a limit: cuts what is typed beyond it, and says so. */
export function limitText(text: string, max: number, message: string) {
  if (text.length <= max) return text;
  toast_info(message);
  return validate.cut(text, max);
}
