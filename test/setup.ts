import { configure } from '@testing-library/react-native';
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
// React makes a stack for each element, and Jest wants stacks ten times as long as Node.
Error.stackTraceLimit = 10;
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
