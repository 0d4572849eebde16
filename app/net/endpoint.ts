import { type Reader, readAs } from '#/domain/read';
import type { PrefixKey } from '#/domain/school';
import { type Answer, type Form, forms } from './answer';
import { markStale } from './connectivity';
import { getApiPrefix } from './prefix';
import { type Headers, isInBackground, type Method, request, withQuery } from './request';

export type Fields = Record<string, unknown>;
type Options = {
  /** How the answer is wrapped, where it differs from the rest of the service. */
  form?: Form;
  /** Fields that travel in the body of a DELETE; the others are its query. */
  inBody?: string[];
  /** The field that is the whole body, where that is a list and the path needs fields too. */
  body?: string;
  /**
   * Whether it changes something that screens show: then it is sent once, and after a failure they load anew. Not so for
   * what a whole class sends at the same moment. By default, what is no GET and `gives` nothing that is needed.
   */
  changes?: boolean;
};

let changesMade = 0;
/** Another number after each change that the user has made. */
export const changeCount = () => changesMade;
/** Asks once more if the user has changed something meanwhile: the answer may be from before. */
export async function queryFresh<Data>(ask: () => Promise<Answer<Data>>) {
  const before = changesMade;
  const answer = await ask();
  return before === changesMade ? answer : ask();
}

/** One operation of the server. Calling it sends the request; `F` is what goes out, `A` what comes back. */
export type Endpoint<F, A> = (
  ...args: undefined extends F ? [fields?: F, headers?: Headers] : [fields: F, headers?: Headers]
) => Promise<Answer<A>>;

/** A row before it says how its answer is read. */
type Row<F, A> = Endpoint<F, A> & {
  /** What can't be read as this counts as no answer. */
  gives<T>(reader: Reader<T>): Endpoint<F, T>;
  /**
   * The same where the server may have nothing to tell, and for changes: what it has accepted must not look lost, even
   * if it tells of it in words that can't be read.
   */
  mayGive<T>(reader: Reader<T>): Endpoint<F, T | undefined>;
};

/** Puts fields into the `:name` places of a path and gives the remaining ones. */
function fillPath(path: string, fields: Fields) {
  const rest = { ...fields };
  const filled = path.replace(/:(\w+)/g, (_, name: string) => {
    const value = rest[name];
    delete rest[name];
    return encodeURIComponent(String(value ?? ''));
  });
  return { filled, rest };
}

const pick = (fields: Fields, wanted: (name: string) => boolean) =>
  Object.fromEntries(Object.entries(fields).filter(([name]) => wanted(name)));

/** The endpoints of one service of the school: `const inner = service('baseApi_inner')`. */
export function service(prefix: PrefixKey, usual: Form = 'ov') {
  const row =
    (method: Method) =>
    <F = Fields | undefined, A = unknown>(
      path: string,
      { form = usual, inBody = [], body: whole, changes = method !== 'GET' }: Options = {},
    ): Row<F, A> => {
      const exchange = async (fields?: unknown, headers?: Headers) => {
        const list = Array.isArray(fields);
        const { filled, rest } = fillPath(path, list ? {} : ((fields ?? {}) as Fields));
        const address = (getApiPrefix(prefix) ?? '') + filled;
        const query = method === 'GET' || method === 'DELETE' ? pick(rest, (name) => !inBody.includes(name)) : {};
        const body = list ? fields : whole ? rest[whole] : pick(rest, (name) => !(name in query));
        const sent = method === 'GET' || (method === 'DELETE' && !inBody.length) ? undefined : body;
        const mayRepeat = method === 'GET' && !changes;
        const answer = await request(method, withQuery(address, query), sent, headers, mayRepeat);
        return answer && (forms[form](answer) as Answer<A>);
      };
      const send = async (fields?: unknown, headers?: Headers) => {
        // What repeats itself would have everything loaded anew each time.
        const isRepeated = isInBackground();
        const answer = await exchange(fields, headers);
        if (changes) changesMade++;
        // It may have been done all the same, or by somebody else: the user sees what is so.
        if (changes && !answer?.success && !isRepeated) markStale();
        return answer;
      };
      const reading =
        (isNeeded: boolean) =>
        <T>(reader: Reader<T>) =>
        async (fields?: unknown, headers?: Headers) => {
          const answer = await (isNeeded ? exchange : send)(fields, headers);
          if (!answer?.success) return answer;
          const isNothing = answer.data == null && !isNeeded;
          const data = isNothing ? undefined : readAs(reader, answer.data, path);
          const isLost = data === undefined && !isNothing && (isNeeded || method === 'GET');
          return isLost ? undefined : { success: true as const, data };
        };
      return Object.assign(send, { gives: reading(true), mayGive: reading(false) }) as Row<F, A>;
    };
  return { get: row('GET'), post: row('POST'), put: row('PUT'), del: row('DELETE') };
}
