import { use } from 'react';
import { isReplaced, restartApp } from '#/platform/app';

const families: { load(): Promise<unknown>; forget(): void }[] = [];

/** The line failed before the screens' file came. */
export class PagesMissing extends Error {}

/** Pages in a file of their own. A screen that opens before the file has come waits for it. */
export function family<Pages>(fetchPages: () => Promise<Pages>) {
  let pages: Pages | undefined;
  const load = async () => {
    pages = await fetchPages();
    return pages;
  };
  const loadNow = () =>
    load().catch(async (cause) => {
      if (!(await isReplaced())) throw new PagesMissing('', { cause });
      restartApp();
      return new Promise<Pages>(() => undefined);
    });
  // A failed one stays until the user asks again: React reads it many times.
  let awaited: Promise<Pages> | undefined;
  const forget = () => {
    awaited = undefined;
  };
  families.push({ load, forget });
  return () => {
    if (pages) return pages;
    awaited ??= loadNow();
    return use(awaited);
  };
}

const load = (some: typeof families) =>
  Promise.all(some.map((one) => one.load().catch((error) => console.debug('not loaded yet', error))));
export const loadFamilies = () => load(families);
/** The family that `families.web.ts` names first. */
export const loadFirstFamily = () => load(families.slice(0, 1));

/** Once the first screen stands: then other screens open without a wait. */
export function loadFamiliesSoon() {
  const soon = setTimeout(() => void loadFamilies(), 1000);
  return () => clearTimeout(soon);
}

/** Screens whose file did not come ask for it again. */
export function retryFamilies() {
  for (const { forget } of families) forget();
}
