import { type Action, applyMiddleware, createStore } from 'redux';
import createSagaMiddleware, { type SagaMiddleware, stdChannel, type Task } from 'redux-saga';
import { all, type Effect } from 'redux-saga/effects';
import { firstFlows, laterFlows } from '#/flows';
import { rootReducer } from '#/state';

/** Keeps what is said before anybody listens, who then hears all of it. */
function patientChannel() {
  const channel = stdChannel<Action>();
  const { put } = channel;
  let missed: Action[] | undefined = [];
  channel.put = (action) => void (missed ? missed.push(action) : put(action));
  const listen = () => {
    const said = missed ?? [];
    missed = undefined;
    said.forEach(put);
  };
  return { channel, listen };
}

let first: SagaMiddleware | undefined;
let later: SagaMiddleware | undefined;
let listen = () => {};
let running: Task[] = [];

export function stopFlows() {
  for (const task of running) task.cancel();
  running = [];
}

/** The one store of the app. A new one takes the place of the last. */
export function getStore() {
  stopFlows();
  const patient = patientChannel();
  listen = patient.listen;
  first = createSagaMiddleware();
  later = createSagaMiddleware({ channel: patient.channel });
  return createStore(rootReducer, applyMiddleware(first, later));
}

function run(saga: SagaMiddleware | undefined, flows: () => Effect[]) {
  const task = saga?.run(function* () {
    yield all(flows());
  });
  if (task) running.push(task);
}

/** Those that the first screen waits for. */
export const runFirstFlows = () => run(first, firstFlows);

/** From now on all others, too, wait for their actions. */
export function runLaterFlows() {
  run(later, laterFlows);
  listen();
}
