import { codeTexts, messageTexts } from './errorTexts';

const textOf = (texts: Record<string, string>, key: unknown) =>
  Object.hasOwn(texts, String(key)) ? texts[String(key)] : undefined;

/** Some services send an object as message, which can't be shown. */
export const messageOf = (message: unknown) => (typeof message === 'object' ? '' : String(message ?? ''));

/** The text of errors for which the caller shows a message of its own. */
export const SILENT = '-';

/** The text that the user reads when the server refuses, or `SILENT`. */
export const getFriendlyMsg = (code: unknown, message?: unknown): string =>
  textOf(codeTexts, code) ??
  textOf(messageTexts, message) ??
  (messageOf(message) || (code == null ? '未知错误' : `未知错误:${code}`));
