import { configure } from '@testing-library/react-native';
import { WebSocket } from 'ws';
import { storage } from '#/platform/storage';
import { school } from './school';

jest.mock('expo', () => ({ ...jest.requireActual('expo'), reloadAppAsync: jest.fn() }));

jest.mock('react-native-safe-area-context', () => require('react-native-safe-area-context/jest/mock').default);

// React Native's own needs native code.
Object.assign(globalThis, { WebSocket });

console.debug = () => undefined;
// The preset's mock records each call, and React calls it all the time.
performance.now = () => Date.now();
// React captures a stack trace for each element, and Jest makes them ten times as long as Node does.
Error.stackTraceLimit = 10;
// Long enough for a slow machine; tests continue as soon as the expected element appears.
configure({ asyncUtilTimeout: 10_000 });
// While the journeys run the machine is busy, and a delayed response may come before the test has acted.
jest.retryTimes(1, { logErrorsBeforeRetry: true });

// Responses and lists update screens outside `act`, which is fine here.
beforeEach(async () => {
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });
  await storage.clear();
  await school.reset();
});
