import { tellComposed } from './composing';

let isRestarting = false;
/** When the app itself starts again, nobody is asked. */
export const letGo = () => {
  isRestarting = true;
};

export function holdWindow() {
  const ask = (event: BeforeUnloadEvent) => {
    if (isRestarting) return;
    event.preventDefault();
    // Older browsers look at this alone.
    event.returnValue = true;
  };
  window.addEventListener('beforeunload', ask);
  return () => window.removeEventListener('beforeunload', ask);
}

/** A screen may be held for several reasons. */
const holds = new Set<{ address: string }>();
/** where the browser is on its way back to; nothing may hold it there any more when it arrives */
let returning: string | undefined;

/** The address at which an input method composes words. A step back ends that too late for its field to tell of them. */
let composedAt: string | undefined;
addEventListener('compositionstart', () => {
  composedAt = location.pathname;
});

/**
 * A browser tells only afterwards that it has gone back, perhaps by several steps. So it is sent forward until it is where
 * it was, and the navigator hears nothing of it: it would lose count. Then it is asked to go back.
 */
const stay = (goBack: () => void) => (event: PopStateEvent) => {
  const address = returning ?? (tellComposed() ? composedAt : [...holds].at(-1)?.address);
  if (!address) return;
  const isHere = location.pathname === address;
  // The navigator has closed what was above the screen.
  if (isHere && !returning) return;
  event.stopImmediatePropagation();
  returning = isHere ? undefined : address;
  if (isHere) goBack();
  else history.forward();
};
export const listenForBack = (goBack: () => void) => window.addEventListener('popstate', stay(goBack));

export function holdScreen(address: string) {
  const mine = { address };
  holds.add(mine);
  return () => void holds.delete(mine);
}
