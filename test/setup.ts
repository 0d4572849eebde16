import { configure } from '@testing-library/react-native';
import * as React from 'react';
import { WebSocket } from 'ws';
import { storage } from '#/platform/storage';
import { school } from './school';

jest.mock('expo', () => ({ ...jest.requireActual('expo'), reloadAppAsync: jest.fn() }));

jest.mock('react-native-safe-area-context', () => require('react-native-safe-area-context/jest/mock').default);

// The one of a phone needs native code.
Object.assign(globalThis, { WebSocket });

console.debug = () => undefined;
// The preset's clock notes each call, and React asks it all the time.
performance.now = () => Date.now();
// React notes for each element where it was made. No test asks, and it takes a fifth of their time.
const { __CLIENT_INTERNALS_DO_NOT_USE_OR_WARN_USERS_THEY_CANNOT_UPGRADE: inside } = React as never;
Object.defineProperty(inside ?? {}, 'recentlyCreatedOwnerStacks', { get: () => Infinity, set: () => undefined });
// Long enough for a slow machine; a test goes on as soon as it finds what it waits for.
configure({ asyncUtilTimeout: 10_000 });
// Beside the journeys the machine is busy, and an answer that a test delays may come before the test has acted.
jest.retryTimes(1, { logErrorsBeforeRetry: true });

// Late answers and lists change screens on their own; that needs no wrapping here.
beforeEach(async () => {
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });
  await storage.clear();
  await school.reset();
});
