import { type Action, applyMiddleware, createStore } from 'redux';
import createSagaMiddleware, { type SagaMiddleware, stdChannel, type Task } from 'redux-saga';
import { all, type Effect } from 'redux-saga/effects';
import { firstFlows, laterFlows } from '#/flows';
import { bindBackground } from '#/net/request';
import { rootReducer } from '#/state';

/** Buffers actions until `flush`, so that flows which start later miss none. */
function bufferedChannel() {
  const channel = stdChannel<Action>();
  const { put } = channel;
  let buffer: (() => void)[] | undefined = [];
  channel.put = (action) => void (buffer ? buffer.push(bindBackground(() => put(action))) : put(action));
  const flush = () => {
    const buffered = buffer ?? [];
    buffer = undefined;
    for (const deliver of buffered) deliver();
  };
  return { channel, flush };
}

let first: SagaMiddleware | undefined;
let later: SagaMiddleware | undefined;
let flush = () => {};
let running: Task[] = [];

export function stopFlows() {
  for (const task of running) task.cancel();
  running = [];
}

/** Creates the app's store, which replaces the previous one. */
export function getStore() {
  stopFlows();
  const buffered = bufferedChannel();
  flush = buffered.flush;
  first = createSagaMiddleware();
  later = createSagaMiddleware({ channel: buffered.channel });
  return createStore(rootReducer, applyMiddleware(first, later));
}

function run(saga: SagaMiddleware | undefined, flows: () => Effect[]) {
  const task = saga?.run(function* () {
    yield all(flows());
  });
  if (task) running.push(task);
}

/** Starts the flows that the first screen needs. */
export const runFirstFlows = () => run(first, firstFlows);

/** Starts all other flows, which then get the buffered actions. */
export function runLaterFlows() {
  run(later, laterFlows);
  flush();
}
