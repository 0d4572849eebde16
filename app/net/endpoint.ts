import { isEmpty } from '#/domain/json';
import { type Reader, readAs } from '#/domain/read';
import type { PrefixKey } from '#/domain/school';
import { toast_fail, toastUnreachable } from '#/feedback/toast';
import { markStale } from './connectivity';
import { getFriendlyMsg, messageOf, SILENT } from './errors';
import { getApiPrefix } from './prefix';
import { enqueue } from './queue';
import { type Body, type Method, type RequestHeaders, request, type Told, toldOf, withQuery } from './request';
import { type ApiResponse, type Envelope, envelopes } from './response';

export type Fields = Record<string, unknown>;
type Options = {
  /** The envelope of the response, where it differs from the rest of the service. */
  envelope?: Envelope;
  /** Fields that travel in the body of a DELETE; the others are its query. */
  inBody?: string[];
  /** The field that is the whole body, where that is a list and the path needs fields too. */
  body?: string;
  /**
   * Whether the request changes data that screens show: then they reload after a failure. False for what a whole class
   * sends at the same moment. By default true unless it is a GET; rows with `gives` never reload.
   */
  changes?: boolean;
  /** Whether it only reads: by default a GET. `toldOf` says who hears if it fails. */
  isQuery?: boolean;
  /** A refusal shows no toast: the app does without the answer, or its flow explains it. */
  isSilent?: boolean;
  /** Whether a lost request is sent once more; by default only queries are. */
  mayRetry?: boolean;
  /** Requests for which it returns the same are sent one after the other. */
  queue?: (fields: Fields) => string;
};

/** Shows the reason of a refusal as a toast, unless its code leaves that to the caller. */
export function showRefusal({ success, code, message, msg }: Body) {
  // The course platform writes its `msg` for users; errors of the other services are translated.
  const text = success === false ? getFriendlyMsg(code, message) : msg === undefined ? SILENT : messageOf(msg);
  if (text !== SILENT) toast_fail(text);
}

let total = 0;
/** Called after each change of the user, and after the events that a screen listens for. */
export const countChange = () => {
  total++;
};
export const changeCount = () => total;
/** Repeats a query if something has changed meanwhile: the first response may be outdated. */
export async function queryFresh<Data>(query: () => Promise<ApiResponse<Data>>) {
  const before = total;
  const answer = await query();
  return before === total ? answer : query();
}

/** One operation of the server. Calling it sends the request; `F` is what goes out, `A` what comes back. */
export type Endpoint<F, A> = (
  ...args: undefined extends F ? [fields?: F, headers?: RequestHeaders] : [fields: F, headers?: RequestHeaders]
) => Promise<ApiResponse<A>>;

/** An endpoint whose response has no reader yet. */
type Row<F, A> = Endpoint<F, A> & {
  /** Data that the reader rejects counts as no response. */
  gives<T>(reader: Reader<T>): Endpoint<F, T>;
  /**
   * The same where data may be missing, and for changes: an accepted change must not look lost because its data is
   * invalid.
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

const pick = (fields: Fields, isPicked: (name: string) => boolean) =>
  Object.fromEntries(Object.entries(fields).filter(([name]) => isPicked(name)));

/** Makes the endpoints of one service: `const inner = service('baseApi_inner')`. */
export function service(prefix: PrefixKey, defaultEnvelope: Envelope = 'ov') {
  const row =
    (method: Method) =>
    <F = Fields | undefined, A = unknown>(
      path: string,
      {
        envelope = defaultEnvelope,
        inBody = [],
        body: wholeBody,
        changes = method !== 'GET',
        isQuery = method === 'GET' && !changes,
        isSilent = false,
        mayRetry = isQuery,
        queue,
      }: Options = {},
    ): Row<F, A> => {
      const exchange = async (fields: unknown, headers: RequestHeaders | undefined, told: Told) => {
        const isList = Array.isArray(fields);
        const named = isList ? {} : ((fields ?? {}) as Fields);
        const { filled, rest } = fillPath(path, named);
        const address = (getApiPrefix(prefix) ?? '') + filled;
        const query = method === 'GET' || method === 'DELETE' ? pick(rest, (name) => !inBody.includes(name)) : {};
        const body = isList ? fields : wholeBody ? rest[wholeBody] : pick(rest, (name) => !(name in query));
        const sent = method === 'GET' || (method === 'DELETE' && !inBody.length) ? undefined : body;
        const sendNow = () => request(method, withQuery(address, query), sent, headers, { mayRetry, told });
        const response = await (queue ? enqueue(queue(named), sendNow) : sendNow());
        if (!response) return;
        const answer = envelopes[envelope](response);
        if (!answer?.success && !isSilent && told !== 'nothing') showRefusal(response);
        // An error without a reason counts as no response.
        return answer?.success || answer?.code || answer?.message ? (answer as ApiResponse<A>) : undefined;
      };
      const send = async (fields?: unknown, headers?: RequestHeaders, told = toldOf(isQuery)) => {
        const answer = await exchange(fields, headers, told);
        if (changes) countChange();
        // The server may have made the change all the same, or somebody else has. Background requests repeat: each
        // failure would make all screens reload.
        if (changes && !answer?.success && told !== 'nothing') markStale();
        return answer;
      };
      const withReader =
        (isRequired: boolean) =>
        <T>(reader: Reader<T>) =>
        async (fields?: unknown, headers?: RequestHeaders) => {
          const told = toldOf(isQuery);
          const answer = await (isRequired ? exchange : send)(fields, headers, told);
          if (!answer?.success) return answer;
          const data = readAs(reader, answer.data, path);
          const isLost = data === undefined && (isRequired || (method === 'GET' && !isEmpty(answer.data)));
          if (isLost && told === 'everything') toastUnreachable();
          return isLost ? undefined : { success: true as const, data };
        };
      return Object.assign(send, { gives: withReader(true), mayGive: withReader(false) }) as Row<F, A>;
    };
  return { get: row('GET'), post: row('POST'), put: row('PUT'), del: row('DELETE') };
}
