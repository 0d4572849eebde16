import { use } from 'react';
import { hasNewerBuild, restartApp } from '#/platform/app';

const families: { load(): Promise<unknown>; reset(): void }[] = [];

/** The bundle of a family's pages could not be loaded. */
export class PagesLoadError extends Error {}

/** Pages in a bundle of their own. A screen that opens before it has loaded suspends. */
export function lazyFamily<Pages>(fetchPages: () => Promise<Pages>) {
  let pages: Pages | undefined;
  const load = async () => {
    pages = await fetchPages();
    return pages;
  };
  const loadNow = () =>
    load().catch(async (cause) => {
      if (!(await hasNewerBuild())) throw new PagesLoadError('', { cause });
      restartApp();
      return new Promise<Pages>(() => undefined);
    });
  // Also caches a failure until the user retries: React reads the promise at every render.
  let loading: Promise<Pages> | undefined;
  const reset = () => {
    loading = undefined;
  };
  families.push({ load, reset });
  return () => {
    if (pages) return pages;
    loading ??= loadNow();
    return use(loading);
  };
}

const load = (some: typeof families) =>
  Promise.all(some.map((one) => one.load().catch((error) => console.debug('not loaded yet', error))));
export const loadFamilies = () => load(families);
/** The family that `families.web.ts` names first. */
export const loadFirstFamily = () => load(families.slice(0, 1));

/** Preloads all pages after the first screen, so that others open at once. */
export function preloadFamilies() {
  const timer = setTimeout(() => void loadFamilies(), 1000);
  return () => clearTimeout(timer);
}

/** Screens whose bundle failed to load fetch it again. */
export function retryFamilies() {
  for (const { reset } of families) reset();
}
