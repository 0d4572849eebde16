import { Linking } from 'react-native';

/**
 * The link that opened the app, if one did. In a browser that is the page's own address,
 * which the first screen replaces with its own: ask for it before.
 */
export const launchLink = () => Linking.getInitialURL();

/** Calls back with every link of the app's scheme that is opened while it runs. */
export function onLink(handler: (address: string) => void) {
  const subscription = Linking.addEventListener('url', ({ url }) => handler(url));
  return () => subscription.remove();
}
