import { applyMiddleware, createStore } from 'redux';
import createSagaMiddleware from 'redux-saga';
import { all } from 'redux-saga/effects';
import { flows } from '#/flows';
import { rootReducer } from '#/state';

/** The one store of the app, with every flow waiting for its action. */
export function getStore() {
  const saga = createSagaMiddleware();
  const store = createStore(rootReducer, applyMiddleware(saga));
  const root = saga.run(function* () {
    yield all(flows());
  });
  return Object.assign(store, { stop: () => root.cancel() });
}
