import { nameRules } from '#/feedback/checks';

export const checkName = nameRules({ subject: '资源名称', max: 255, within: '中' });
export const checkNameInSubgroup = nameRules({ subject: '资源名称', max: 255 });
export const checkTag = nameRules({ subject: '标签名称', max: 20 });
