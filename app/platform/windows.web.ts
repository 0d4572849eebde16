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

export const inOneWindow = <T>(work: () => Promise<T>): Promise<T> =>
  navigator.locks ? navigator.locks.request('orvia', work) : withNote(work);

export function onKeptElsewhere(name: string, handler: () => void) {
  const listen = ({ key }: StorageEvent) => {
    if (key?.endsWith(`:${name}`)) handler();
  };
  window.addEventListener('storage', listen);
  return () => window.removeEventListener('storage', listen);
}
