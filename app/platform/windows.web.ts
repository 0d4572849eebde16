import { randomHex } from './ids';
import { wait } from './wait';

const LOCK_NAME = 'orvia-at-work';
/** Longer than the timeout of a request. */
const LOCK_EXPIRY_MS = 12_000;

/**
 * Only secure pages have Web Locks. Elsewhere a timestamp has to do: two windows hardly ever start at the same moment.
 */
async function withStoredLock<T>(work: () => Promise<T>) {
  while (Date.now() < Number(localStorage.getItem(LOCK_NAME))) await wait(100);
  localStorage.setItem(LOCK_NAME, String(Date.now() + LOCK_EXPIRY_MS));
  return work().finally(() => localStorage.removeItem(LOCK_NAME));
}

/** Other windows see a change of `localStorage` only after this delay. */
const SYNC_MS = 200;

export const withWindowLock = <T>(work: () => Promise<T>): Promise<T> =>
  navigator.locks ? navigator.locks.request('orvia', () => work().finally(() => wait(SYNC_MS))) : withStoredLock(work);

export const windowId = randomHex(16);
const windowLock = (id: string) => `orvia-window:${id}`;
// Held as long as the window exists: the browser releases it however the window closes.
void navigator.locks?.request(windowLock(windowId), () => new Promise(() => undefined));

/** The lock of a window that has just closed or reloaded is released within this time. */
const RELEASE_MS = 300;

/** Without Web Locks the other window counts as closed. */
export function whenWindowCloses(id: string, work: () => Promise<void>) {
  if (!navigator.locks || id === windowId) return work();
  return new Promise<void>((resolve) => {
    const timer = setTimeout(resolve, RELEASE_MS);
    void navigator.locks.request(windowLock(id), () => {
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
