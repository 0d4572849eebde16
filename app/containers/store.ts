import { applyMiddleware, createStore } from 'redux';
import createSagaMiddleware, { type Task } from 'redux-saga';
import { all } from 'redux-saga/effects';
import { flows } from '#/flows';
import { rootReducer } from '#/state';

let running: Task | undefined;
export const stopFlows = () => running?.cancel();

/** The one store of the app, with every flow waiting for its action. A new one takes the place of the last. */
export function getStore() {
  stopFlows();
  const saga = createSagaMiddleware();
  const store = createStore(rootReducer, applyMiddleware(saga));
  running = saga.run(function* () {
    yield all(flows());
  });
  return store;
}
