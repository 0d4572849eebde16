import * as validate from '#/domain/validate';
import { toast_fail } from './toast';

/** Runs a check just before a request: true when all is well, else the user sees what is wrong. */
const tell =
  <Args extends unknown[]>(check: (...args: Args) => string | undefined) =>
  (...args: Args) => {
    const problem = check(...args);
    if (problem) toast_fail(problem);
    return !problem;
  };

export const checkNoSpace = tell(validate.noSpace);
export const checkNoChinese = tell(validate.noChinese);
export const checkPassWord = tell(validate.passWord);
export const checkUserName = tell(validate.userName);
export const checkIdCard = tell(validate.idCard);
export const checkOldPassWord = tell(validate.oldPassWord);
export const checkPassWordSame = tell(validate.passWordSame);
export const checkCode = tell(validate.code);
export const verifyPassWord = tell(validate.newPassWord);

/** For a rule that belongs to one form alone. */
export function ensure(holds: boolean, problem: string, show = toast_fail) {
  if (!holds) show(problem);
  return holds;
}
