import type { SagaIterator } from 'redux-saga';
import * as effects from 'redux-saga/effects';
import { HomeActions } from '#/actions';
import type { Answer, On, Refused } from '#/actions/action';
import { isSame } from '#/domain/json';
import { toast_fail } from '#/feedback/toast';
import { latestReturn, soonerIfBack } from '#/net/line';
import { latestNews } from '#/net/news';
import { isQuietly, quietly } from '#/net/request';
import { aWhile } from '#/platform/wait';
import { currentScreen, type Screen } from '#/session/navigation';
import { select, session } from '#/session/session';
import type { RootState } from '#/state';

type Ends<P, Data> = {
  /** For data of the course that the payload names: dropped when another one is open by then, or none any more. */
  ofCourse?: P extends { group_id: string } ? boolean : never;
  /** The same for what is no course: watches from the question on whether the user has left it. */
  leaving?: (payload: P) => () => boolean;
  done?: (data: Data, payload: P, screen: Screen) => void;
  /** The user has seen the server's reason; this is for what else a refusal needs. */
  refused?: (refusal: Refused, payload: P, screen: Screen) => void;
  /** Refused, or without an answer and perhaps done all the same: loads anew what the user would still see of it. */
  otherwise?: (payload: P) => void;
};
/** A request as most flows make it: what to ask, and what to do with the answer. */
type Request<P, Data> = Ends<P, Data> & {
  /** Sends the request; nothing returned means that none is needed. Whoever waits for the flow gets this answer. */
  ask: (payload: P) => Promise<Answer<Data>> | undefined;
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

const openCourseId = () => select((state) => state.home.course.id);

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
    const { done, refused, otherwise } = ends;
    const isLeft = watch(ends, payload);
    const asked = ask(payload);
    if (!asked) return;
    const answer = yield* call(() => asked);
    if (!answer?.success) otherwise?.(payload);
    if (!answer || isLeft()) return;
    if (answer.success) done?.(answer.data, payload, screen);
    else refused?.(answer, payload, screen);
    return answer;
  };

/**
 * An action as it reaches its flow; `settle` is there when somebody waits for the answer, `shares` where one that is on
 * its way will do, `isQuiet` where the user has read already why none comes.
 */
type Asked = {
  type: string;
  payload: unknown;
  settle?: (answer: Answer) => void;
  shares?: boolean;
  isQuiet?: boolean;
};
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
  const { type: leaving } = HomeActions.clearCourseData;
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

type Load<P, Data> = Ends<P, Data> & {
  ask: (payload: P) => Promise<Answer<Data>>;
  /**
   * What the store holds of it: an answer from before it was changed would undo the change, and is asked for anew. Left
   * out where nothing else changes it.
   */
  held?: (state: RootState, payload: P) => unknown;
  /** The store has room for one answer: a new question drops the one before. */
  single?: boolean;
};
/** A question that is on its way, or waits to be asked again. */
type Line = {
  question: string;
  /** who gets the next answer */
  asked: Asked[];
  /** who needs one that is asked for later */
  next: Asked[];
  /** what was known to have happened when it was sent; nothing while it waits */
  news?: number;
  /** how often in a row no answer has come since the line was back last, and when that was */
  failures: number;
  back: number;
};

/** Where changes never end, an answer from before the last of them is better than none. */
const MOST_TIMES = 3;
async function askAnew<Data>(
  version: () => unknown,
  ask: () => Promise<Answer<Data>>,
  isLeft: () => boolean,
): Promise<Answer<Data>> {
  for (let times = 1; ; times++) {
    const before = version();
    const answer = await ask();
    if (!answer?.success || before === version() || times === MOST_TIMES || isLeft()) return answer;
  }
}

/** Waits so long, but not longer than until the line or the user is back. */
function* pauseUntilBack(time: number) {
  let stop = () => {};
  const end = new Promise<void>((resolve) => {
    stop = soonerIfBack(time, resolve);
  });
  try {
    yield* call(() => end);
  } finally {
    stop();
  }
}

/**
 * Loads what the store holds of the school, so that it ends as the school has it, whatever comes first and whatever is
 * lost. Each question has one request at a time. Whoever waits (`ask`) shares the answer that is on its way, unless
 * something has happened since that was asked for. Whoever only says that something has changed (`put`) has it asked once
 * more after that, and again until an answer comes, whoever else asks in vain meanwhile. Who misses something (`want`)
 * shares the answer, and has it asked until one comes.
 */
export function loads<P, Wanted, Data extends Wanted>(
  on: On<P, Wanted>,
  { ask, held = () => undefined, single = false, ...ends }: Load<P, Data>,
) {
  const lines = new Map<string, Line>();
  const load = function* (action: Asked): SagaIterator<void> {
    const question = JSON.stringify(action.payload) ?? '';
    const place = single ? '' : question;
    const open = lines.get(place);
    const isSameQuestion = open?.question === question;
    const isUnderWay = open?.news !== undefined;
    // Who says anew what the user knows to fail, says nothing new.
    const asking = { ...action, isQuiet: isQuietly() || (!action.settle && isSameQuestion && !isUnderWay) };
    if (isSameQuestion && isUnderWay) {
      const isShared = (action.settle || action.shares) && open.news === latestNews();
      (isShared ? open.asked : open.next).push(asking);
      return;
    }
    const { failures, back } = isSameQuestion ? open : { failures: 0, back: latestReturn() };
    const asked = open ? [...open.asked, ...open.next, asking] : [asking];
    const line: Line = { question, asked, next: [], failures, back };
    lines.set(place, line);
    const hasLeft = watch(ends, action.payload as P);
    // Another question may have taken over whoever waits.
    const isOvertaken = () => lines.get(place) !== line;
    const isLeft = () => isOvertaken() || hasLeft();
    const send = (payload: P) => {
      if (line.back !== latestReturn()) line.failures = 0;
      line.back = latestReturn();
      line.news = latestNews();
      line.asked.push(...line.next.splice(0));
      return line.asked.every(({ isQuiet }) => isQuiet) ? quietly(() => ask(payload)) : ask(payload);
    };
    const request = steps<P, Data>({ ...ends, leaving: () => isLeft }, (payload) => {
      const version = () => select((state) => held(state, payload));
      return askAnew(version, () => send(payload), isLeft);
    });
    for (;;) {
      const answer = yield* guarded(on, request)(action);
      if (isOvertaken()) return;
      settle(line.asked, answer);
      line.failures = answer ? 0 : line.failures + 1;
      const missing = answer ? [] : [...line.asked, ...line.next].filter(({ settle }) => !settle);
      line.asked = missing.map((one) => ({ ...one, isQuiet: true }));
      line.next = line.next.filter((one) => !missing.includes(one));
      if (line.next.length) continue;
      if (!missing.length) break;

      line.news = undefined;
      if (line.back === latestReturn()) yield* pauseUntilBack(aWhile(line.failures));
      if (isOvertaken()) return;
      if (hasLeft() || !session.isLogin) break;
    }
    lines.delete(place);
  };
  return effects.fork(function* () {
    // Nothing is under way when the flows start anew.
    lines.clear();
    yield effects.takeEvery(on.type, load);
  });
}
