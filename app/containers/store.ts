import { applyMiddleware, createStore } from 'redux';
import createSagaMiddleware, { type SagaMiddleware, type Task } from 'redux-saga';
import { all } from 'redux-saga/effects';
import { flows } from '#/flows';
import { rootReducer } from '#/state';

let saga: SagaMiddleware | undefined;
let running: Task | undefined;
export const stopFlows = () => running?.cancel();

/** The one store of the app. A new one takes the place of the last. */
export function getStore() {
  stopFlows();
  saga = createSagaMiddleware();
  return createStore(rootReducer, applyMiddleware(saga));
}

/** From now on every flow waits for its action. */
export function runFlows() {
  running = saga?.run(function* () {
    yield all(flows());
  });
}
