import { verifyNameIsSpecial } from '#/domain/validate';
import { ensure } from '#/feedback/checks';

const SPECIAL = '\\ / : * ? " < > | 等特殊字符';

export const checkName = (name: string) =>
  ensure(name.length <= 255, '资源名称不能超过255个字符') &&
  ensure(!verifyNameIsSpecial(name), `资源名称中不能包含${SPECIAL}`);

export const checkTag = (tag: string) =>
  ensure(tag.length <= 20, '标签名称不能超过20个字符') &&
  ensure(!verifyNameIsSpecial(tag), `标签名称不能包含${SPECIAL}`);
