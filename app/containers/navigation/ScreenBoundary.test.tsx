/*
 * Puts one screen inside `ScreenBoundary` and lets it fail in two ways: by throwing while it
 * renders, and by code that can't be loaded. Each has its own button, and only the first also
 * reloads the user record. The shared `record` decides whether `Fragile` throws, so a test can
 * mend the cause before it presses retry.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { fireEvent, render, screen } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { Text } from 'react-native';
import { AuthActions } from '#/actions';
import { storedUser } from '#/session/records';
import { dispatch, readState } from '#/session/session';
import { startAs, startFlows, waitUntil } from '../../../test/app';
import { lazyFamily } from './family';
import { ScreenBoundary } from './ScreenBoundary';

const record: { name?: string } = {};
const Steady = () => <Text>高等数学</Text>;
/**
 * Without a name the optional call yields undefined and `fail` throws. With one, the next render
 * succeeds.
 */
const Fragile = () => <Text>{record.name?.trim() ?? fail()}</Text>;
const fail = () => {
  throw new Error('The record has no name');
};

const Stack = createNativeStackNavigator();
const open = (getComponent: () => () => ReactNode) =>
  render(
    <NavigationContainer>
      <Stack.Navigator screenLayout={({ children }) => <ScreenBoundary>{children}</ScreenBoundary>}>
        <Stack.Screen name="fragile" getComponent={getComponent} />
      </Stack.Navigator>
    </NavigationContainer>,
  );

beforeEach(() => {
  record.name = undefined;
  // React reports errors caught by a boundary on the console, which would clutter the output of
  // the tests.
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
});

test('a screen that throws while rendering shows an error with a retry button', async () => {
  await startFlows();
  await open(() => Fragile);
  record.name = '高等数学';
  await fireEvent.press(await screen.findByText('刷新'));
  expect(await screen.findByText('高等数学')).toBeTruthy();
});

test('retry fetches code that failed to load, and leaves the user record alone', async () => {
  await startAs('13800000001');
  dispatch(AuthActions.setUser({ id: '1001', nickname: '王建国' }));
  const fetchPages = jest.fn(async () => ({ Steady }));
  // Only the first fetch fails, so the page can appear only if the retry fetches again.
  fetchPages.mockRejectedValueOnce(new Error('no network'));
  const pages = lazyFamily(fetchPages);
  await open(() => pages().Steady);
  await fireEvent.press(await screen.findByText('重新加载'));
  expect(readState(({ auth }) => auth.user.nickname)).toBe('王建国');
  expect(await screen.findByText('高等数学')).toBeTruthy();
});

test('retry after a render error also reloads the user record', async () => {
  await startAs('13800000001');
  const user = { id: '1001', realname: '旧名' };
  await storedUser.write(user);
  dispatch(AuthActions.setUser(user));
  await open(() => Fragile);
  await fireEvent.press(await screen.findByText('刷新'));
  // `record.name` stays unset, so the screen goes on failing. What counts is that the old name
  // gives way both in the state and, below, in the storage.
  await waitUntil(({ auth }) => auth.user.realname === '王建国');
  await waitUntil(async () => (await storedUser.read())?.realname === '王建国');
});
