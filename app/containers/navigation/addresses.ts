import type { LinkingOptions, NavigationState } from '@react-navigation/native';
import { Platform } from 'react-native';
import type { Routes } from '#/session/routes';

/**
 * In a browser each screen has an address, so that the window's back button works. It holds the screen's name only:
 * parameters may be personal, and a reload goes through the start-up page again.
 */
export const addresses: LinkingOptions<Routes> | undefined =
  Platform.OS === 'web'
    ? {
        prefixes: [],
        getPathFromState: (state) => {
          const { routes, index } = state as NavigationState;
          const name = routes[index ?? routes.length - 1]?.name;
          return !name || name === 'init' || name === 'root' ? '/' : `/${name}`;
        },
        getStateFromPath: (path) => ({ routes: [{ name: 'init', params: { opened: path } }] }),
      }
    : undefined;
