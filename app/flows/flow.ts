import type { SagaIterator } from 'redux-saga';
import * as effects from 'redux-saga/effects';
import { HomeActions } from '#/actions';
import type { ActionCreator, ApiResponse, RefusedResponse } from '#/actions/action';
import { isEqual } from '#/domain/json';
import { changeCount } from '#/net/endpoint';
import { currentScreen, type Screen } from '#/session/navigation';
import { readState } from '#/session/session';
import type { RootState } from '#/state';
import { courseIdSelector } from '#/state/selectors';

type ResponseHandlers<P, Data> = {
  /** For data of the course that the payload names: the answer is dropped if that course has been closed meanwhile. */
  courseScoped?: P extends { group_id: string } ? boolean : never;
  /**
   * The same for other data: called before the request is sent, it returns a function that tells whether the answer is
   * stale.
   */
  createStaleCheck?: (payload: P) => () => boolean;
  onSuccess?: (data: Data, payload: P, screen: Screen) => void;
  /** The user has already seen the server's reason in a toast; this is for whatever else a refusal needs. */
  onRefused?: (refusal: RefusedResponse, payload: P, screen: Screen) => void;
};
/** A flow that sends one request and handles its answer. */
type RequestFlow<P, Data> = ResponseHandlers<P, Data> & {
  /** Sends the request, or returns nothing if none is needed. `dispatchAsync` resolves with its answer. */
  request: (payload: P) => Promise<ApiResponse<Data>> | undefined;
};

/**
 * A flow that doesn't fit `RequestFlow`: a generator, or a plain function if it has nothing to wait for. It returns the
 * answer for `dispatchAsync`. `screen` is the one that was open when the action was dispatched.
 */
type CustomFlow<P, Data> = (
  payload: P,
  screen: Screen,
) => SagaIterator<ApiResponse<Data>> | SagaIterator<void> | undefined;

/** A typed `call` effect, for promises and generators: `const answer = yield* call(HomeApi.queryGroup, { … })`. */
export function* call<Args extends unknown[], R>(
  work: (...args: Args) => R,
  ...args: Args
): Generator<effects.Effect, R extends Generator<unknown, infer T> ? T : Awaited<R>> {
  return (yield effects.call(work as (...args: unknown[]) => unknown, ...args)) as never;
}

/**
 * While no course is open, an answer is stale only if one was open before: requests may be sent just before their
 * course opens.
 */
export function createCourseStaleCheck(payload: unknown) {
  const { group_id } = payload as { group_id: string };
  const before = readState(courseIdSelector);
  return () => {
    const course = readState(courseIdSelector);
    return course ? course !== group_id : before !== undefined;
  };
}
const neverStale = () => () => false;
const staleCheckOf = <P>(
  { courseScoped, createStaleCheck = courseScoped ? createCourseStaleCheck : neverStale }: ResponseHandlers<P, never>,
  payload: P,
) => createStaleCheck(payload);

const requestFlow = <P, Data>(
  handlers: ResponseHandlers<P, Data>,
  request: (payload: P) => Promise<ApiResponse<Data>> | undefined,
): CustomFlow<P, Data> =>
  function* (payload, screen) {
    const { onSuccess, onRefused } = handlers;
    const isStale = staleCheckOf(handlers, payload);
    const response = request(payload);
    if (!response) return;
    const answer = yield* call(() => response);
    if (!answer || isStale()) return;
    if (answer.success) onSuccess?.(answer.data, payload, screen);
    else onRefused?.(answer, payload, screen);
    return answer;
  };

/** An action as it reaches its flow. `dispatchAsync` adds `settle`, which resolves its promise. */
type FlowAction = { type: string; payload: unknown; settle?: (answer: ApiResponse) => void };
type Handler = (action: FlowAction) => SagaIterator<ApiResponse>;
const settleAll = (actions: FlowAction[], answer: ApiResponse) => {
  for (const { settle } of actions) settle?.(answer);
};

const catchErrors = <P, Data>({ type }: ActionCreator<P>, run: CustomFlow<P, Data>): Handler =>
  function* ({ payload }) {
    const screen = currentScreen();
    try {
      // `call`, not `yield*`: it also catches what a fork inside the flow throws.
      return (yield effects.call(run, payload as P, screen)) as ApiResponse;
    } catch (error) {
      // An uncaught error would end all other flows, too.
      console.error(type, error);
    }
  };

const createTake =
  (take: (type: string, handle: Handler) => effects.ForkEffect) =>
  <P, Wanted, Data extends Wanted>(
    actionCreator: ActionCreator<P, Wanted>,
    work: RequestFlow<P, Data> | CustomFlow<P, Data>,
  ) =>
    take(
      actionCreator.type,
      catchErrors(actionCreator, typeof work === 'function' ? work : requestFlow(work, work.request)),
    );

/** Handles every action of the type; several may run at the same time. */
export const takeEvery = createTake((type, handle) =>
  effects.takeEvery(type, function* (action: FlowAction) {
    settleAll([action], yield* handle(action));
  }),
);

/** A new action cancels the one that is still running. Callers that await the cancelled one get the newer answer. */
export const takeLatest = createTake((type, handle) => {
  let pending: FlowAction[] = [];
  return effects.takeLatest(type, function* (action: FlowAction) {
    pending.push(action);
    const answer = yield* handle(action);
    const settled = pending;
    pending = [];
    settleAll(settled, answer);
  });
});

/**
 * Ignores actions while one is running in the same course and sub-group. Callers that await an action with an equal
 * payload get the answer of the running one.
 */
export const takeLeading = createTake((type, handle) => {
  const { type: courseLeft } = HomeActions.clearCourseData;
  let running = new Map<string, FlowAction[]>();
  return effects.takeEvery([type, courseLeft], function* (action: FlowAction) {
    if (action.type === courseLeft) {
      // If the same course is opened again, its data has to be loaded again, too.
      running = new Map();
      return;
    }
    const runningHere = running;
    const place = readState(({ home }) => `${home.course.id} ${home.currentSubGroup.id}`);
    const runningActions = runningHere.get(place);
    if (runningActions) {
      if (isEqual(runningActions[0]?.payload, action.payload)) runningActions.push(action);
      else settleAll([action], undefined);
      return;
    }
    const actions = [action];
    runningHere.set(place, actions);
    const answer = yield* handle(action);
    runningHere.delete(place);
    settleAll(actions, answer);
  });
});

type Load<P, Data> = ResponseHandlers<P, Data> & {
  request: (payload: P) => Promise<ApiResponse<Data>>;
  /**
   * Selects the stored data if other flows change it, too: if it changes while the request is in flight, the request is
   * repeated.
   */
  refetchIfChanged?: (state: RootState, payload: P) => unknown;
  /** The store has room for one answer only: a request with another payload replaces the one in flight. */
  latestOnly?: boolean;
};
type InFlight = {
  /** the payload as JSON */
  query: string;
  /** the value of `changeCount` when the request was sent */
  sentAtChange: number;
  /** actions that get this answer, and those that need the next one */
  actions: FlowAction[];
  next: FlowAction[];
};

/** With changes that never stop, a slightly stale answer is better than none. */
const MAX_LOAD_TRIES = 3;

/**
 * Loads server data into the store, with one request at a time for each payload. `dispatchAsync` shares the request in
 * flight, unless something has changed since it was sent. `dispatch` means that the data has changed: the
 * request is sent once more after the one in flight.
 */
export function loads<P, Wanted, Data extends Wanted>(
  actionCreator: ActionCreator<P, Wanted>,
  { request, refetchIfChanged = () => undefined, latestOnly = false, ...handlers }: Load<P, Data>,
) {
  const inFlight = new Map<string, InFlight>();
  const load = function* (action: FlowAction): SagaIterator<void> {
    const query = JSON.stringify(action.payload) ?? '';
    const key = latestOnly ? '' : query;
    const previous = inFlight.get(key);
    if (previous?.query === query) {
      (action.settle && previous.sentAtChange === changeCount() ? previous.actions : previous.next).push(action);
      return;
    }
    const current: InFlight = {
      query,
      sentAtChange: 0,
      actions: [],
      next: [...(previous?.actions ?? []), ...(previous?.next ?? []), action],
    };
    inFlight.set(key, current);
    const hasLeft = staleCheckOf(handlers, action.payload as P);
    const isStale = () => inFlight.get(key) !== current || hasLeft();
    const requestFresh = async (payload: P) => {
      const readStored = () => readState((state) => refetchIfChanged(state, payload));
      for (let times = 1; ; times++) {
        const before = readStored();
        const answer = await request(payload);
        if (!answer?.success || isEqual(before, readStored()) || times === MAX_LOAD_TRIES || isStale()) return answer;
      }
    };
    const handle = catchErrors(
      actionCreator,
      requestFlow<P, Data>({ ...handlers, createStaleCheck: () => isStale }, requestFresh),
    );
    while (current.next.length) {
      Object.assign(current, { sentAtChange: changeCount(), actions: current.next, next: [] });
      const answer = yield* handle(action);
      if (inFlight.get(key) !== current) return;
      settleAll(current.actions, answer);
    }
    inFlight.delete(key);
  };
  return effects.fork(function* () {
    // Forget requests of an earlier run: nothing is in flight when the flows start.
    inFlight.clear();
    yield effects.takeEvery(actionCreator.type, load);
  });
}
