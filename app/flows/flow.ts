import type { SagaIterator } from 'redux-saga';
import * as effects from 'redux-saga/effects';
import { HomeActions } from '#/actions';
import type { On, Settled } from '#/actions/action';
import { toast_fail } from '#/feedback/toast';
import type { Answer, Refused } from '#/net/answer';
import { wait } from '#/platform/wait';
import { currentScreen, type Screen } from '#/session/navigation';
import { select } from '#/session/session';

/** A request as most flows make it: what to ask, and what to do with the answer. */
type Request<P, A> = {
  /** For data of the open course: the answer is dropped when another one is open by then, or none any more. */
  ofCourse?: boolean;
  /** Sends the request; nothing returned means that none is needed. */
  ask: (payload: P) => Promise<Answer<A>> | undefined;
  done?: (data: A, payload: P, screen: Screen) => void;
  /** The user has seen the server's reason; this is for what else a refusal needs. */
  refused?: (refusal: Refused, payload: P, screen: Screen) => void;
};

/** For services whose requests say nothing of a refusal by themselves. */
export const tell = ({ message }: Refused) => toast_fail(message);

/**
 * A flow written out, for steps that no `Request` describes: a generator, or a plain function where nothing is waited
 * for. `screen` is the one that asked.
 */
type Steps<P> = (payload: P, screen: Screen) => SagaIterator<void> | undefined;

/** Waits for a promise or for other steps inside a flow: `const answer = yield* call(HomeApi.queryGroup, { … })`. */
export function* call<Args extends unknown[], R>(
  work: (...args: Args) => R,
  ...args: Args
): Generator<effects.Effect, R extends Generator<unknown, infer T> ? T : Awaited<R>> {
  return (yield effects.call(work as (...args: unknown[]) => unknown, ...args)) as never;
}
export const pause = (time: number) => call(wait, time);

const openCourseId = () => select((state) => state.home.currentTeam.id);

const steps = <P, A>({ ofCourse, ask, done, refused }: Request<P, A>): Steps<P> =>
  function* (payload, screen) {
    const before = openCourseId();
    // Named by most requests, which may come just before their course opens, or after it was left.
    const { group_id = before } = { ...(payload as { group_id?: string } | undefined) };
    const isLeft = () => {
      const course = openCourseId();
      return course ? course !== group_id : before !== undefined;
    };
    let accepted = false;
    try {
      const answer = yield* call(async () => ask(payload));
      if (!answer || (ofCourse && isLeft())) return;
      accepted = answer.success;
      if (answer.success) done?.(answer.data, payload, screen);
      else refused?.(answer, payload, screen);
    } finally {
      (payload as Settled | undefined)?.settled?.(accepted);
    }
  };

type Take = (type: string, worker: (action: { payload: unknown }) => SagaIterator) => effects.ForkEffect;

const flow =
  (take: Take) =>
  <P, A = unknown>(on: On<P>, work: Request<P, A> | Steps<P>) => {
    const run = typeof work === 'function' ? work : steps(work);
    return take(on.type, function* ({ payload }) {
      const screen = currentScreen();
      try {
        // `call`, not `yield*`: it also catches what a fork inside the steps throws.
        yield effects.call(run, payload as P, screen);
      } catch (error) {
        // One flow that fails must not end the others.
        console.error(on.type, error);
      }
    });
  };

/** Serves every action of the type; several may be under way at once. */
export const every = flow(effects.takeEvery as Take);
/** A new action drops what is still under way for the one before. */
export const latest = flow(effects.takeLatest as Take);
/** Actions that come while one is served are lost, unless the user has left the course or sub-group since. */
export const leading = flow((type, worker) => {
  const { type: leaving } = HomeActions.clearClassroomData;
  let served = new Set<string>();
  return effects.takeEvery([type, leaving], function* (action: { type: string; payload: unknown }) {
    if (action.type === leaving) {
      // The same course may be opened again, and then lacks what was loaded before.
      served = new Set();
      return;
    }
    const here = served;
    const place = select(({ home }) => `${home.currentTeam.id} ${home.currentSubGroup.id}`);
    if (here.has(place)) return;
    here.add(place);
    yield* worker(action);
    here.delete(place);
  });
});
