import { NavigationContainer, useNavigationContainerRef } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { useEffect } from 'react';
import { closeTopLayer } from '#/components';
import { type RouteName, setTopLevelNavigator } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { followLinks } from '../links';
import { addresses } from './addresses';
import { loadFamiliesSoon } from './family';
import { keepScreens } from './reopen';
import { ScreenBoundary } from './ScreenBoundary';
import { screens } from './screens';

const Stack = createNativeStackNavigator<Routes>();

const onScreens = () => {
  followLinks();
  keepScreens();
};

type Leaving = { data: { action: { type: string } }; preventDefault: () => void };
/** The back button of a browser closes what lies above the screen first. The app itself leaves screens by other actions. */
const closeLayerFirst = (event: Leaving) => {
  if (event.data.action.type === 'GO_BACK' && closeTopLayer()) event.preventDefault();
};

export function AppNavigator() {
  const navigator = useNavigationContainerRef<Routes>();
  useEffect(loadFamiliesSoon, []);
  return (
    <NavigationContainer
      ref={navigator}
      onReady={() => setTopLevelNavigator(navigator)}
      onStateChange={onScreens}
      linking={addresses}
      documentTitle={{ formatter: () => 'Orvia' }}
    >
      <Stack.Navigator
        initialRouteName="init"
        screenOptions={{ headerShown: false }}
        screenListeners={{ beforeRemove: closeLayerFirst }}
        screenLayout={({ children }) => <ScreenBoundary>{children}</ScreenBoundary>}
      >
        {Object.entries(screens).map(([name, getComponent]) => (
          <Stack.Screen key={name} name={name as RouteName} getComponent={getComponent} />
        ))}
      </Stack.Navigator>
    </NavigationContainer>
  );
}
