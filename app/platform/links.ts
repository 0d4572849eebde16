import { Linking } from 'react-native';
import { storage } from './storage';

/** After a restart Android hands the app the link again with which it was opened long ago. */
const RESTARTED = 'RESTARTED';
/** Never fails: a restart must not hang on it. */
export const noteRestart = () => storage.set({ [RESTARTED]: '1' }).catch(() => undefined);

/**
 * The link that opened the app, if one did. In a browser that is the page's own address,
 * which the first screen replaces with its own: ask for it before.
 */
export async function launchLink() {
  const address = await Linking.getInitialURL();
  const restarted = await storage.get(RESTARTED);
  if (!restarted) return address;
  await storage.remove(RESTARTED);
}

/** Calls back with every link of the app's scheme that is opened while it runs. */
export function onLink(handler: (address: string) => void) {
  const subscription = Linking.addEventListener('url', ({ url }) => handler(url));
  return () => subscription.remove();
}
