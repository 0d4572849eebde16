import { parseJson } from './json';
import { oneOf, type Read, record, text } from './read';

/** The raw query fields of a scanned URL. The platform separates them by one or two ampersands. */
export function resolveScanLink(link: string): Record<string, string> {
  const [, query = ''] = link.split('?');
  return Object.fromEntries(
    query
      .split('&')
      .filter((field) => field.includes('='))
      .map((field) => {
        const [name = '', value = ''] = field.split('=');
        return [name, value];
      }),
  );
}

/** What the platform's own codes say: a class to check in to, a course to join, or a browser to sign in. */
export const ScannedCode = record(
  { qrtype: oneOf('SIGNIN', 'JOIN_GROUP', 'LOGIN_BY_SCAN') },
  {
    register_id: text,
    group_id: text,
    key: text,
  },
);
export type ScannedCode = Read<typeof ScannedCode>;

/** What a scanned text leads to. */
export type Scanned =
  | { kind: 'code'; code: ScannedCode }
  | { kind: 'questionBank' | 'sharedDocument' | 'courseResource' }
  /** a URL of the platform with fields that the app doesn't know */
  | { kind: 'unknownCode' }
  /** any other text, perhaps an address */
  | { kind: 'other' }
  | { kind: 'unreadable' };

const CODE_LINKS = ['classroomSigninQRCode', 'joinGroupQrCode', 'mobile/login'];

export const isSharedDocument = (link: string) => link.includes('mynote/sharing');
export const isCourseResource = (link: string) => link.includes('/resource/') && link.includes('/mycourse/');

export function readScanned(scanned: string): Scanned {
  if (!scanned.trim()) return { kind: 'unreadable' };
  const json = parseJson(scanned);
  if (json) {
    const code = ScannedCode(json);
    return code ? { kind: 'code', code } : { kind: 'unreadable' };
  }
  if (scanned.includes('myresource/questionbank/myShared')) return { kind: 'questionBank' };
  if (isSharedDocument(scanned)) return { kind: 'sharedDocument' };
  if (isCourseResource(scanned)) return { kind: 'courseResource' };
  if (!CODE_LINKS.some((mark) => scanned.includes(mark))) return { kind: 'other' };
  const code = ScannedCode(resolveScanLink(scanned));
  return code ? { kind: 'code', code } : { kind: 'unknownCode' };
}
