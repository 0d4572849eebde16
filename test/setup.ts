import { storage } from '#/platform/storage';
import { school } from './school';

jest.mock('expo', () => ({ ...jest.requireActual('expo'), reloadAppAsync: jest.fn() }));

jest.mock('react-native-safe-area-context', () => require('react-native-safe-area-context/jest/mock').default);

console.debug = () => undefined;

// Late answers and lists change screens on their own; that needs no wrapping here.
beforeEach(async () => {
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });
  await storage.clear();
  await school.reset();
});
