import type { SagaIterator } from 'redux-saga';
import * as effects from 'redux-saga/effects';
import { HomeActions } from '#/actions';
import type { Answer, On, Refused } from '#/actions/action';
import { isEqual } from '#/domain/json';
import { toast_fail } from '#/feedback/toast';
import { changeCount } from '#/net/endpoint';
import { currentScreen, type Screen } from '#/session/navigation';
import { readState } from '#/session/session';
import type { RootState } from '#/state';

type Ends<P, Data> = {
  /** For data of the course that the payload names: dropped when another one is open by then, or none any more. */
  ofCourse?: P extends { group_id: string } ? boolean : never;
  /** The same for what is no course: watches from the question on whether the user has left it. */
  leaving?: (payload: P) => () => boolean;
  done?: (data: Data, payload: P, screen: Screen) => void;
  /** The user has seen the server's reason; this is for what else a refusal needs. */
  refused?: (refusal: Refused, payload: P, screen: Screen) => void;
};
/** A request as most flows make it: what to ask, and what to do with the answer. */
type Request<P, Data> = Ends<P, Data> & {
  /** Sends the request; nothing returned means that none is needed. Whoever waits for the flow gets this answer. */
  ask: (payload: P) => Promise<Answer<Data>> | undefined;
};

/** For services whose requests say nothing of a refusal by themselves. */
export const toastRefusal = ({ message }: Refused) => toast_fail(message);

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

const openCourseId = () => readState((state) => state.home.course.id);

/** A request may come just before its course opens, or after it was left. */
export function leavingCourse(payload: unknown) {
  const { group_id } = payload as { group_id: string };
  const before = openCourseId();
  return () => {
    const course = openCourseId();
    return course ? course !== group_id : before !== undefined;
  };
}
const stay = () => () => false;
const watch = <P>({ ofCourse, leaving = ofCourse ? leavingCourse : stay }: Ends<P, never>, payload: P) =>
  leaving(payload);

const steps = <P, Data>(ends: Ends<P, Data>, ask: (payload: P) => Promise<Answer<Data>> | undefined): Steps<P, Data> =>
  function* (payload, screen) {
    const { done, refused } = ends;
    const isLeft = watch(ends, payload);
    const asked = ask(payload);
    if (!asked) return;
    const answer = yield* call(() => asked);
    if (!answer || isLeft()) return;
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

const guarded = <P, Data>({ type }: On<P>, run: Steps<P, Data>): Serve =>
  function* ({ payload }) {
    const screen = currentScreen();
    try {
      // `call`, not `yield*`: it also catches what a fork inside the steps throws.
      return (yield effects.call(run, payload as P, screen)) as Answer;
    } catch (error) {
      // One flow that fails must not end the others.
      console.error(type, error);
    }
  };

const flow =
  (take: (type: string, serve: Serve) => effects.ForkEffect) =>
  <P, Wanted, Data extends Wanted>(on: On<P, Wanted>, work: Request<P, Data> | Steps<P, Data>) =>
    take(on.type, guarded(on, typeof work === 'function' ? work : steps(work, work.ask)));

/** Serves every action of the type; several may be under way at once. */
export const takeEvery = flow((type, serve) =>
  effects.takeEvery(type, function* (action: Asked) {
    settle([action], yield* serve(action));
  }),
);

/** A new action drops what is still under way for the one before. Who waits for that gets the newer answer. */
export const takeLatest = flow((type, serve) => {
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
export const takeLeading = flow((type, serve) => {
  const { type: leaving } = HomeActions.clearCourseData;
  let served = new Map<string, Asked[]>();
  return effects.takeEvery([type, leaving], function* (action: Asked) {
    if (action.type === leaving) {
      // The same course may be opened again, and then lacks what was loaded before.
      served = new Map();
      return;
    }
    const here = served;
    const place = readState(({ home }) => `${home.course.id} ${home.currentSubGroup.id}`);
    const underWay = here.get(place);
    if (underWay) {
      if (isEqual(underWay[0]?.payload, action.payload)) underWay.push(action);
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

type Load<P, Data> = Ends<P, Data> & {
  ask: (payload: P) => Promise<Answer<Data>>;
  /** What the store holds of it, where others change that: an answer from before such a change is asked for anew. */
  held?: (state: RootState, payload: P) => unknown;
  /** The store has room for one answer: a new question drops the one before. */
  single?: boolean;
};
type InFlight = {
  question: string;
  /** the user's latest change when it was sent */
  since: number;
  /** who gets this answer, and who needs the next one */
  asked: Asked[];
  next: Asked[];
};

/** Where changes never end, an answer from before the last of them is better than none. */
const MOST_TIMES = 3;

/**
 * Loads what the store holds of the school, with one request at a time for each question. Whoever waits for the answer
 * (`dispatchAsync`) shares the one in flight, unless the user has changed something since that was sent. `dispatch` says that something has
 * changed: then it is sent once more after that one.
 */
export function loads<P, Wanted, Data extends Wanted>(
  on: On<P, Wanted>,
  { ask, held = () => undefined, single = false, ...ends }: Load<P, Data>,
) {
  const inFlight = new Map<string, InFlight>();
  const load = function* (action: Asked): SagaIterator<void> {
    const question = JSON.stringify(action.payload) ?? '';
    const place = single ? '' : question;
    const before = inFlight.get(place);
    if (before?.question === question) {
      (action.settle && before.since === changeCount() ? before.asked : before.next).push(action);
      return;
    }
    const mine: InFlight = {
      question,
      since: 0,
      asked: [],
      next: [...(before?.asked ?? []), ...(before?.next ?? []), action],
    };
    inFlight.set(place, mine);
    const hasLeft = watch(ends, action.payload as P);
    const isLeft = () => inFlight.get(place) !== mine || hasLeft();
    const askFresh = async (payload: P) => {
      const read = () => readState((state) => held(state, payload));
      for (let times = 1; ; times++) {
        const before = read();
        const answer = await ask(payload);
        if (!answer?.success || isEqual(before, read()) || times === MOST_TIMES || isLeft()) return answer;
      }
    };
    const request = guarded(on, steps<P, Data>({ ...ends, leaving: () => isLeft }, askFresh));
    while (mine.next.length) {
      Object.assign(mine, { since: changeCount(), asked: mine.next, next: [] });
      const answer = yield* request(action);
      if (inFlight.get(place) !== mine) return;
      settle(mine.asked, answer);
    }
    inFlight.delete(place);
  };
  return effects.fork(function* () {
    // Nothing is in flight when the flows start anew.
    inFlight.clear();
    yield effects.takeEvery(on.type, load);
  });
}
