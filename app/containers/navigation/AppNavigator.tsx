import { NavigationContainer, useNavigationContainerRef } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { type RouteName, setTopLevelNavigator } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { addresses } from './addresses';
import { screens } from './screens';

const Stack = createNativeStackNavigator<Routes>();

export function AppNavigator() {
  const navigator = useNavigationContainerRef<Routes>();
  return (
    <NavigationContainer
      ref={navigator}
      onReady={() => setTopLevelNavigator(navigator)}
      linking={addresses}
      documentTitle={{ formatter: () => 'Orvia' }}
    >
      <Stack.Navigator initialRouteName="init" screenOptions={{ headerShown: false }}>
        {(Object.keys(screens) as RouteName[]).map((name) => (
          <Stack.Screen key={name} name={name} getComponent={screens[name]} />
        ))}
      </Stack.Navigator>
    </NavigationContainer>
  );
}
