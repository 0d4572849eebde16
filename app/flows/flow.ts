import type { SagaIterator } from 'redux-saga';
import * as effects from 'redux-saga/effects';
import { HomeActions } from '#/actions';
import type { Answer, On, Refused } from '#/actions/action';
import { isSame } from '#/domain/json';
import { toast_fail } from '#/feedback/toast';
import { wait } from '#/platform/wait';
import { currentScreen, type Screen } from '#/session/navigation';
import { select } from '#/session/session';

/** A request as most flows make it: what to ask, and what to do with the answer. */
type Request<P, Data> = {
  /** For data of the course that the payload names: dropped when another one is open by then, or none any more. */
  ofCourse?: P extends { group_id: string } ? boolean : never;
  /** Sends the request; nothing returned means that none is needed. Whoever waits for the flow gets this answer. */
  ask: (payload: P) => Promise<Answer<Data>> | undefined;
  done?: (data: Data, payload: P, screen: Screen) => void;
  /** The user has seen the server's reason; this is for what else a refusal needs. */
  refused?: (refusal: Refused, payload: P, screen: Screen) => void;
  /** Refused, or without an answer and perhaps done all the same: loads anew what the user would still see of it. */
  otherwise?: (payload: P) => void;
};

/** For services whose requests say nothing of a refusal by themselves. */
export const tell = ({ message }: Refused) => toast_fail(message);

/**
 * A flow written out, for steps that no `Request` describes: a generator, or a plain function where nothing is waited
 * for. It returns the answer for whoever waits. `screen` is the one that asked.
 */
type Steps<P, Data> = (payload: P, screen: Screen) => SagaIterator<Answer<Data>> | SagaIterator<void> | undefined;

/** Waits for a promise or for other steps inside a flow: `const answer = yield* call(HomeApi.queryGroup, { … })`. */
export function* call<Args extends unknown[], R>(
  work: (...args: Args) => R,
  ...args: Args
): Generator<effects.Effect, R extends Generator<unknown, infer T> ? T : Awaited<R>> {
  return (yield effects.call(work as (...args: unknown[]) => unknown, ...args)) as never;
}
export const pause = (time: number) => call(wait, time);

/**
 * Asks for a list, and again if it was changed meanwhile: an answer from before would undo that. `version` tells of
 * changes, such as the number of rows; 0 while there is nothing to undo.
 */
export async function askForList<Data>(
  version: () => number,
  request: () => Promise<Answer<Data>>,
): Promise<Answer<Data>> {
  const before = version();
  const answer = await request();
  return answer?.success && before && before !== version() ? askForList(version, request) : answer;
}

const openCourseId = () => select((state) => state.home.course.id);

const steps = <P, Data>({ ofCourse, ask, done, refused, otherwise }: Request<P, Data>): Steps<P, Data> =>
  function* (payload, screen) {
    const before = openCourseId();
    // A request may come just before its course opens, or after it was left.
    const isLeft = () => {
      const { group_id } = payload as { group_id: string };
      const course = openCourseId();
      return course ? course !== group_id : before !== undefined;
    };
    const asked = ask(payload);
    if (!asked) return;
    const answer = yield* call(() => asked);
    if (!answer?.success) otherwise?.(payload);
    if (!answer || (ofCourse && isLeft())) return;
    if (answer.success) done?.(answer.data, payload, screen);
    else refused?.(answer, payload, screen);
    return answer;
  };

/** An action as it reaches its flow; `settle` is there when somebody waits for the answer. */
type Asked = { type: string; payload: unknown; settle?: (answer: Answer) => void };
type Serve = (action: Asked) => SagaIterator<Answer>;
const settle = (asked: Asked[], answer: Answer) => {
  for (const { settle } of asked) settle?.(answer);
};

const flow =
  (take: (type: string, serve: Serve) => effects.ForkEffect) =>
  <P, Wanted, Data extends Wanted>(on: On<P, Wanted>, work: Request<P, Data> | Steps<P, Data>) => {
    const run = typeof work === 'function' ? work : steps(work);
    return take(on.type, function* ({ payload }) {
      const screen = currentScreen();
      try {
        // `call`, not `yield*`: it also catches what a fork inside the steps throws.
        return (yield effects.call(run, payload as P, screen)) as Answer;
      } catch (error) {
        // One flow that fails must not end the others.
        console.error(on.type, error);
      }
    });
  };

/** Serves every action of the type; several may be under way at once. */
export const every = flow((type, serve) =>
  effects.takeEvery(type, function* (action: Asked) {
    settle([action], yield* serve(action));
  }),
);

/** A new action drops what is still under way for the one before. Who waits for that gets the newer answer. */
export const latest = flow((type, serve) => {
  let asked: Asked[] = [];
  return effects.takeLatest(type, function* (action: Asked) {
    asked.push(action);
    const answer = yield* serve(action);
    const served = asked;
    asked = [];
    settle(served, answer);
  });
});

/**
 * Actions that come while one is served are lost, unless the user has left the course or sub-group since. Who asks for
 * the very same gets its answer too.
 */
export const leading = flow((type, serve) => {
  const { type: leaving } = HomeActions.clearClassroomData;
  let served = new Map<string, Asked[]>();
  return effects.takeEvery([type, leaving], function* (action: Asked) {
    if (action.type === leaving) {
      // The same course may be opened again, and then lacks what was loaded before.
      served = new Map();
      return;
    }
    const here = served;
    const place = select(({ home }) => `${home.course.id} ${home.currentSubGroup.id}`);
    const underWay = here.get(place);
    if (underWay) {
      if (isSame(underWay[0]?.payload, action.payload)) underWay.push(action);
      else settle([action], undefined);
      return;
    }
    const asked = [action];
    here.set(place, asked);
    const answer = yield* serve(action);
    here.delete(place);
    settle(asked, answer);
  });
});
