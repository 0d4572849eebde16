import { codeTexts, messageTexts } from './errorTexts';

const textOf = (texts: Record<string, string>, key: unknown) =>
  Object.hasOwn(texts, String(key)) ? texts[String(key)] : undefined;

/** Some services give a record as their reason, which nobody can read. */
export const wordsOf = (message: unknown) => (typeof message === 'object' ? '' : String(message ?? ''));

/** What to tell the user about a refusal; "-" asks for silence. */
export const getFriendlyMsg = (code: unknown, message?: unknown): string =>
  textOf(codeTexts, code) ??
  textOf(messageTexts, message) ??
  (wordsOf(message) || (code == null ? '未知错误' : `未知错误:${code}`));
