import type { Answer, Refused } from '#/actions/action';
import { isEmpty } from '#/domain/json';
import { wordsOf } from './errors';

export type { Answer, Refused };

/** The same answer with other data; a refused or missing one stays what it is. */
export async function withData<A, B>(asked: Promise<Answer<A>>, change: (data: A) => B): Promise<Answer<B>> {
  const answer = await asked;
  return answer?.success ? { success: true, data: change(answer.data) } : answer;
}

/**
 * Whether the school has clearly said no, with a code by which the user reads why. A lost answer doesn't, nor does an error
 * of a server that lacks the path: they keep nobody from what may be there.
 */
export const isClearlyRefused = (answer: Answer): answer is Refused => answer?.success === false && answer.code !== 0;

type Body = Record<string, unknown>;
const refused = (code: unknown, message: unknown): Refused => ({
  success: false,
  code: Number(code ?? 0),
  message: wordsOf(message),
});

const coded =
  (...accepted: unknown[]) =>
  (body: Body): Answer<unknown> =>
    accepted.includes(body.code) ? { success: true, data: body.result } : refused(body.code, body.msg);

/** The school's services wrap their answers in two ways; which one depends on the path. */
export const forms = {
  /** `success`, `code`, `message`, `data`. The code of an error without `success` is not the service's own. */
  ov({ success, code, message, data }: Body): Answer<unknown> {
    return success === true ? { success, data } : refused(success === false ? code : undefined, message);
  },
  /** the same, where some servers write the data right beside `success`, and none or an empty record is nothing */
  ovBare({ success, code, message, data, ...beside }: Body): Answer<unknown> {
    const found = data ?? beside;
    return forms.ov({ success, code, message, data: isEmpty(found) ? undefined : found });
  },
  /** `code` 200, `result`, `msg` */
  qm: coded(200),
  /** as `qm`, but an answer that brings nothing is a refusal too */
  qmFull: (body: Body) => (isEmpty(body.result) ? refused(body.code, body.msg) : coded(200)(body)),
  /** as `qm`, where the words that come with a success are what counts */
  qmWords: (body: Body) => coded(200)({ ...body, result: body.msg }),
  /** as `qm`, but success is `code` 0 */
  qm0: coded(0),
  /** either of the two */
  qmAny: coded(0, 200),
} satisfies Record<string, (body: Body) => Answer<unknown>>;
export type Form = keyof typeof forms;
