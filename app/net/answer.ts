import type { Answer, Refused } from '#/actions/action';
import { isEmpty } from '#/domain/json';
import { wait } from '#/platform/wait';
import { askTwice } from '#/session/session';
import { wordsOf } from './errors';

export type { Answer, Refused };

/** The same answer with other data; a refused or missing one stays what it is. */
export async function withData<A, B>(asked: Promise<Answer<A>>, change: (data: A) => B): Promise<Answer<B>> {
  const answer = await asked;
  return answer?.success ? { success: true, data: change(answer.data) } : answer;
}

/** What may have been made, while no look could tell; each with what knows it in its list. */
const unsure = new Map<string, (entry: never) => boolean>();
const keyOf = (what: object) => JSON.stringify(what);
/** Whether `madeOnce` has sent this without an answer, and has not been able to look since. */
export const isUnsure = (what: object) => unsure.has(keyOf(what));

/**
 * What is made twice is there twice. So where no answer came to the making of something, `list` shows whether it was made
 * all the same; `isIt` knows it there. If that can't be had either, the next attempt at the same, `what`, looks first.
 */
export async function madeOnce<Made>(
  what: object,
  make: () => Promise<Answer<Made | undefined>>,
  list: () => Promise<Answer<Made[]>>,
  isIt: (entry: Made) => boolean,
): Promise<Answer<Made | undefined>> {
  const key = keyOf(what);
  const look = async (isMade: (entry: Made) => boolean) => {
    const listed = await withData(askTwice(list), (entries) => entries.find(isMade));
    if (listed?.success) unsure.delete(key);
    return listed;
  };
  const before = unsure.get(key) as typeof isIt | undefined;
  if (before) {
    const found = await look(before);
    if (!found?.success || found.data) return found;
  }

  const answer = await make();
  if (answer) return answer;
  unsure.set(key, isIt);
  const made = await look(isIt);
  return made?.success && made.data ? made : undefined;
}

/**
 * What was not accepted may have been done all the same: only its answer was lost, or it came twice, since browsers repeat
 * by themselves what was cut off, and the school refuses the second one. So `look` shows what the school has by now, and
 * `isDone` knows there what was asked for.
 */
export async function doneAnyway<Data, Seen>(
  asked: Promise<Answer<Data | undefined>>,
  look: () => Promise<Answer<Seen>>,
  isDone: (seen: Seen) => boolean,
): Promise<Answer<Data | undefined>> {
  const answer = await asked;
  if (answer?.success) return answer;
  const seen = await askTwice(look);
  return seen?.success && isDone(seen.data) ? { success: true, data: undefined } : answer;
}

/** The same for what may have been so before: then the user has to read why the school refuses it. */
export async function newlyDone<Data, Seen>(
  send: () => Promise<Answer<Data | undefined>>,
  look: () => Promise<Answer<Seen>>,
  isDone: (seen: Seen) => boolean,
) {
  const before = await look();
  const isNew = before?.success === true && !isDone(before.data);
  return doneAnyway(send(), look, (seen) => isNew && isDone(seen));
}

/**
 * The same for what the school takes once and shows nobody who has sent it: where no answer came, it is sent again. The
 * refusal that follows says that it is there.
 */
export async function sentOnce(send: () => Promise<Answer>, isThere: (refusal: Refused) => boolean): Promise<Answer> {
  const answer = await send();
  if (answer) return answer;
  // A whole class may be at it.
  await wait(1000 * Math.random());
  const again = await send();
  return again?.success === false && isThere(again) ? { success: true, data: undefined } : again;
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
