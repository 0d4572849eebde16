import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { startFlows } from '../../../test/app';
import { ScreenBoundary } from './ScreenBoundary';

const record: { name?: string } = {};
const Fragile = () => <Text>{record.name?.trim() ?? fail()}</Text>;
const Stack = createNativeStackNavigator();
const fail = () => {
  throw new Error('The record has no name');
};

test('a screen that fails to draw gives way to a page from which the user can try again', async () => {
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  await startFlows();
  await render(
    <NavigationContainer>
      <Stack.Navigator screenLayout={({ children }) => <ScreenBoundary>{children}</ScreenBoundary>}>
        <Stack.Screen name="fragile" component={Fragile} />
      </Stack.Navigator>
    </NavigationContainer>,
  );
  record.name = '高等数学';
  await fireEvent.press(await screen.findByText('刷新'));
  expect(await screen.findByText('高等数学')).toBeTruthy();
});
