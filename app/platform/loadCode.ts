import { isReplaced, restartApp } from './app';

/**
 * For code that browsers load when it is needed first: `loadCode(() => import('#/platform/cipher'))`. Nothing comes where
 * the line fails. A newer build may have taken the file away: then the app starts anew.
 */
export const loadCode = <Code>(load: () => Promise<Code>) =>
  load().catch(async () => {
    if (await isReplaced()) restartApp();
  });
