import { Linking } from 'react-native';
import { storage } from './storage';

/** After a restart Android returns the launch link again. */
const RESTARTED = 'RESTARTED';
/** Never rejects, so that a restart always goes on. */
export const markRestart = () => storage.set({ [RESTARTED]: '1' }).catch(() => undefined);

/**
 * The link that opened the app, if one did. In a browser that is the address of the page: call this before the first
 * screen replaces it.
 */
export async function getLaunchLink() {
  const address = await Linking.getInitialURL();
  const isRestart = await storage.get(RESTARTED);
  if (!isRestart) return address;
  await storage.remove(RESTARTED);
}

/** Calls back with every link of the app's scheme that is opened while it runs. */
export function onLink(handler: (address: string) => void) {
  const subscription = Linking.addEventListener('url', ({ url }) => handler(url));
  return () => subscription.remove();
}
