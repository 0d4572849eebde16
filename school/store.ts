import { isUtf8 } from 'node:buffer';
import { createHmac, randomBytes } from 'node:crypto';
import { sample } from './samples';
import type { School } from './school';
import { open, service } from './service';
import { type Check, optional, text } from './shapes';

const ACCESS_ID = 'orvia-store';
const secret = randomBytes(16);
const sign = (policy: string) => createHmac('sha1', secret).update(policy).digest('base64');

const pack = (record: object) => Buffer.from(JSON.stringify(record)).toString('base64');
function unpack(packed: string) {
  try {
    return JSON.parse(Buffer.from(packed, 'base64').toString());
  } catch {
    return {};
  }
}

/** What an upload may contain. The form has it beside the file, signed so that nobody can change it. */
type Allowed = { key: string; size: number };
/** A file that the school is told of once it has arrived. */
type Announced = { id: string; filename: string };

/** The fields of a form that opens the store for one file. */
export function permit(allowed: Allowed, announced?: Announced) {
  const policy = pack(allowed);
  return {
    key: allowed.key,
    OSSAccessKeyId: ACCESS_ID,
    policy,
    signature: sign(policy),
    ...(announced && { callback: pack(announced) }),
  };
}
/** The same in one text, as the uploaders of videos take it. */
export const permitText = (allowed: Allowed, announced: Announced) => pack(permit(allowed, announced));

/** The store is another host than the school, so that apps have to treat it as one. */
export function storeAt(origin: string) {
  const other = origin.includes('//localhost') ? ['localhost', '127.0.0.1'] : ['127.0.0.1', 'localhost'];
  return `${origin.replace(other[0] ?? '', other[1] ?? '')}/store/`;
}

export const contentOf = (school: School, key: string) => {
  const file = school.files.find(({ id }) => `files/${id}` === key);
  return school.objects.get(key) ?? (file && sample(file));
};

/** The part of a file that a player asks for. One that seeks and is sent everything starts from the beginning. */
function partOf(bytes: Uint8Array, range = ''): { status: number; body?: Uint8Array; headers: Record<string, string> } {
  const [, start, end] = /^bytes=(\d+)-(\d*)$/.exec(range) ?? [];
  if (!start) return { status: 200, body: bytes, headers: { 'accept-ranges': 'bytes' } };
  const first = Number(start);
  const last = Math.min(end ? Number(end) : bytes.length, bytes.length - 1);
  if (first > last) return { status: 416, headers: { 'content-range': `bytes */${bytes.length}` } };
  const headers = { 'content-range': `bytes ${first}-${last}/${bytes.length}` };
  return { status: 206, body: bytes.subarray(first, last + 1), headers };
}

const file: Check<File> = { read: (value) => (value instanceof File ? value : undefined) };
const denied = (reason: string) => new Response(`<Error><Message>${reason}</Message></Error>`, { status: 403 });

const form = {
  key: optional(text),
  OSSAccessKeyId: optional(text),
  policy: optional(text),
  signature: optional(text),
  callback: optional(text),
  /** in place of all others */
  upload_auth: optional(text),
  file: optional(file),
};

/** The object store. It knows signatures, not people: somebody's token from the school is an error here. */
export const objectStore = service('store/', 'ov', {
  'POST ': open(form, async ({ school, fields, header }) => {
    if (header('authorization') || header('x-course-access')) return denied('Only one way to sign in is allowed');
    const { file, upload_auth } = fields;
    const { key, OSSAccessKeyId, policy = '', signature, callback } = upload_auth ? unpack(upload_auth) : fields;
    if (OSSAccessKeyId !== ACCESS_ID || signature !== sign(policy)) return denied('Wrong signature');
    const allowed: Allowed = unpack(policy);
    if (!file || key !== allowed.key || file.size > allowed.size) return denied('Not what was signed');

    const mimetype = file.type || 'application/octet-stream';
    school.objects.set(key, { mimetype, bytes: Buffer.from(await file.arrayBuffer()) });
    if (!callback) return new Response();
    const stored = { ...(unpack(callback) as Announced), mimetype };
    school.files.push(stored);
    return { ...stored, created_at: new Date().toISOString() };
  }),
  'GET :folder/:name': open({ folder: text, name: text }, ({ school, fields, header }) => {
    const found = contentOf(school, `${fields.folder}/${fields.name}`);
    if (!found) return new Response('', { status: 404 });
    const { status, body, headers } = partOf(found.bytes, header('range'));
    // A page that somebody uploaded must not act as one of the school's.
    const policy = "script-src 'none'; form-action 'none'";
    // Browsers would guess the encoding of a text.
    const encoding = found.mimetype.startsWith('text/') && isUtf8(found.bytes) ? '; charset=utf-8' : '';
    return new Response(body && new Uint8Array(body), {
      status,
      headers: { 'content-type': found.mimetype + encoding, 'content-security-policy': policy, ...headers },
    });
  }),
});
