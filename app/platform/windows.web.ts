/** Only secure pages have locks. On others each window has a sign-in of its own. */
export const inOneWindow = <T>(work: () => Promise<T>): Promise<T> =>
  navigator.locks ? navigator.locks.request('orvia', work) : work();

export function onKeptElsewhere(name: string, handler: () => void) {
  const listen = ({ key }: StorageEvent) => {
    if (key?.endsWith(`:${name}`)) handler();
  };
  window.addEventListener('storage', listen);
  return () => window.removeEventListener('storage', listen);
}
