import { hasNewerBuild, restartApp } from './app';

/**
 * For code that browsers load on demand: `loadCode(() => import('#/platform/cipher'))`. Resolves with `undefined` if that
 * fails. If a newer build has removed the file, the app restarts.
 */
export const loadCode = <Code>(load: () => Promise<Code>) =>
  load().catch(async () => {
    if (await hasNewerBuild()) restartApp();
  });
