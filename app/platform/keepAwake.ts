import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';

/** Keeps the screen on until the returned function is called. Some browsers can't. */
export function keepAwake(owner: string) {
  const started = activateKeepAwakeAsync(owner).catch(() => undefined);
  return () => void started.then(() => deactivateKeepAwake(owner)).catch(() => undefined);
}
