import { randomHex } from './ids';
import { wait } from './wait';

const NOTE = 'orvia-at-work';
/** Longer than a request may take. */
const GIVEN_UP = 12_000;

/** Only secure pages have locks. Elsewhere a note must do: windows hardly ever begin within the same moment. */
async function withNote<T>(work: () => Promise<T>) {
  while (Date.now() < Number(localStorage.getItem(NOTE))) await wait(100);
  localStorage.setItem(NOTE, String(Date.now() + GIVEN_UP));
  return work().finally(() => localStorage.removeItem(NOTE));
}

/** Other windows see a moment later what one has stored. */
const SYNC_MS = 200;

export const withWindowLock = <T>(work: () => Promise<T>): Promise<T> =>
  navigator.locks ? navigator.locks.request('orvia', () => work().finally(() => wait(SYNC_MS))) : withNote(work);

export const windowId = randomHex(16);
const lifeOf = (id: string) => `orvia-window:${id}`;
// The browser lets go of it when the window closes, however that happens.
void navigator.locks?.request(lifeOf(windowId), () => new Promise(() => undefined));

/** A window that has closed, or begun anew, lets go within this time. */
const STILL_OPEN = 300;

/** Without locks nobody knows which windows are open: they count as closed. */
export function whenWindowCloses(id: string, work: () => Promise<void>) {
  if (!navigator.locks || id === windowId) return work();
  return new Promise<void>((resolve) => {
    const timer = setTimeout(resolve, STILL_OPEN);
    void navigator.locks.request(lifeOf(id), () => {
      clearTimeout(timer);
      return work().finally(resolve);
    });
  });
}

export function onStoredElsewhere(name: string, handler: () => void) {
  const listen = ({ key }: StorageEvent) => {
    if (key?.endsWith(`:${name}`)) handler();
  };
  window.addEventListener('storage', listen);
  return () => window.removeEventListener('storage', listen);
}
