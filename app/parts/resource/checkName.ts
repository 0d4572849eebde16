/*
 * Checks for resource names and tags; the limit for tags equals their dialog's `maxLength`.
 */
import { nameCheck } from '#/feedback/checks';

export const checkName = nameCheck({ subject: '资源名称', max: 255, within: '中' });
export const checkNameInSubgroup = nameCheck({ subject: '资源名称', max: 255 });
export const checkTag = nameCheck({ subject: '标签名称', max: 20 });
