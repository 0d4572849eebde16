import { use } from 'react';
import { isReplaced, restartApp } from '#/platform/app';

const families: { load(): Promise<unknown>; forget(): boolean }[] = [];

/** Pages in a file of their own. A screen that opens before the file has come waits for it. */
export function family<Pages>(fetchPages: () => Promise<Pages>) {
  let pages: Pages | undefined;
  let isMissing = false;
  const load = async () => {
    pages = await fetchPages();
    return pages;
  };
  const loadNow = () =>
    load().catch(async (error) => {
      if (!(await isReplaced())) {
        isMissing = true;
        throw error;
      }
      restartApp();
      return new Promise<Pages>(() => undefined);
    });
  // A failed one stays until the user asks again: React reads it many times.
  let awaited: Promise<Pages> | undefined;
  const forget = () => {
    const wasMissing = isMissing;
    isMissing = false;
    awaited = undefined;
    return wasMissing;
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

/** The user asks again for a screen whose file did not come. Tells whether there was one. */
export const retryFamilies = () => families.map(({ forget }) => forget()).includes(true);
