import type { ApiResponse, RefusedResponse } from '#/actions/action';
import { isEmpty } from '#/domain/json';
import { messageOf } from './errors';

export type { ApiResponse, RefusedResponse };

/** Maps the data of an accepted response; a refused or missing one stays as it is. */
export async function mapData<A, B>(request: Promise<ApiResponse<A>>, change: (data: A) => B): Promise<ApiResponse<B>> {
  const answer = await request;
  return answer?.success ? { success: true, data: change(answer.data) } : answer;
}

/**
 * Whether the server has refused with an error code. A missing response doesn't count, nor does the error of a server
 * that lacks the path: they don't show that the user may not go on.
 */
export const isExplicitRefusal = (answer: ApiResponse): answer is RefusedResponse =>
  answer?.success === false && answer.code !== 0;

type Body = Record<string, unknown>;
const refused = (code: unknown, message: unknown): RefusedResponse => ({
  success: false,
  code: Number(code ?? 0),
  message: messageOf(message),
});

const coded =
  (...accepted: unknown[]) =>
  (body: Body): ApiResponse<unknown> =>
    accepted.includes(body.code) ? { success: true, data: body.result } : refused(body.code, body.msg);

/** The services wrap their responses in different envelopes; which one depends on the path. */
export const envelopes = {
  /** `success`, `code`, `message`, `data`. The code of an error without `success` is not the service's own. */
  ov({ success, code, message, data }: Body): ApiResponse<unknown> {
    return success === true ? { success, data } : refused(success === false ? code : undefined, message);
  },
  /** the same, but some servers put the fields of `data` beside `success`; an empty record counts as no data */
  ovBare({ success, code, message, data, ...rest }: Body): ApiResponse<unknown> {
    const found = data ?? rest;
    return envelopes.ov({ success, code, message, data: isEmpty(found) ? undefined : found });
  },
  /** `code` 200, `result`, `msg` */
  qm: coded(200),
  /** as `qm`, but an empty result is a refusal, too */
  qmFull: (body: Body) => (isEmpty(body.result) ? refused(body.code, body.msg) : coded(200)(body)),
  /** as `qm`, but the data is `msg` */
  qmMessage: (body: Body) => coded(200)({ ...body, result: body.msg }),
  /** as `qm`, but success is `code` 0 */
  qm0: coded(0),
  /** either of the two */
  qmAny: coded(0, 200),
} satisfies Record<string, (body: Body) => ApiResponse<unknown>>;
export type Envelope = keyof typeof envelopes;
