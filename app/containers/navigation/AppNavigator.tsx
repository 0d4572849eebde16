/*
 * Builds the app's stack of screens from the `screens` table and ties it to the rest of the app.
 * Once the container is ready, its ref goes to the session's navigation module. From then on each
 * change of the state gives waiting links another try and saves the open screens. Around each
 * screen go the return of the focus and a boundary for errors and loading.
 */
import { NavigationContainer, useNavigationContainerRef } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { useEffect, useLayoutEffect } from 'react';
import { closeTopLayer } from '#/components';
import { saveFocus } from '#/platform/focus';
import { type RouteName, setTopLevelNavigator } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { followLinks } from '../links';
import { linking } from './addresses';
import { preloadFamilies } from './family';
import { saveScreens } from './reopen';
import { ScreenBoundary } from './ScreenBoundary';
import { screens } from './screens';

const Stack = createNativeStackNavigator<Routes>();

const onNavigate = () => {
  followLinks();
  saveScreens();
};

type RemoveEvent = { data: { action: { type: string } }; preventDefault: () => void };
/**
 * A browser's back button first closes the dialog above the screen. When the app closes a screen, it uses other
 * actions.
 */
const closeLayerFirst = (event: RemoveEvent) => {
  // The type is tested first, so other actions, such as a replace, leave the layers alone. If a
  // layer was closed, the screen stays, and the next step back removes it.
  if (event.data.action.type === 'GO_BACK' && closeTopLayer()) event.preventDefault();
};

/** Going back returns the focus to the control that opened the screen. */
function ReturnFocus() {
  // A layout effect runs before the browser paints and before ordinary effects, so the focus is
  // noted before those can move it. The component stands outside `ScreenBoundary`, so a retry
  // doesn't mount it again.
  useLayoutEffect(saveFocus, []);
  return null;
}

export function AppNavigator() {
  const navigator = useNavigationContainerRef<Routes>();
  useEffect(preloadFamilies, []);
  return (
    <NavigationContainer
      ref={navigator}
      onReady={() => setTopLevelNavigator(navigator)}
      onStateChange={onNavigate}
      linking={linking}
      documentTitle={{ formatter: (options) => options?.title || 'Orvia' }}
    >
      <Stack.Navigator
        initialRouteName="init"
        screenOptions={{ headerShown: false }}
        screenListeners={{ beforeRemove: closeLayerFirst }}
        screenLayout={({ children }) => (
          <>
            <ReturnFocus />
            <ScreenBoundary>{children}</ScreenBoundary>
          </>
        )}
      >
        {Object.entries(screens).map(([name, getComponent]) => (
          <Stack.Screen key={name} name={name as RouteName} getComponent={getComponent} />
        ))}
      </Stack.Navigator>
    </NavigationContainer>
  );
}
