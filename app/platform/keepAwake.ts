import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';

/** Keeps the screen from going dark, until the answer is called. Not every browser can. */
export function keepAwake(owner: string) {
  const started = activateKeepAwakeAsync(owner).catch(() => undefined);
  return () => void started.then(() => deactivateKeepAwake(owner)).catch(() => undefined);
}
