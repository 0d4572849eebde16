import { flushComposition } from './composing';

let isRestarting = false;
/** The browser must not ask when the app itself restarts. */
export const allowUnload = () => {
  isRestarting = true;
};

export function confirmUnload() {
  const onBeforeUnload = (event: BeforeUnloadEvent) => {
    if (isRestarting) return;
    event.preventDefault();
    // Older browsers need this.
    event.returnValue = true;
  };
  window.addEventListener('beforeunload', onBeforeUnload);
  return () => window.removeEventListener('beforeunload', onBeforeUnload);
}

/** A screen may be blocked for several reasons. */
const blocks = new Set<{ address: string }>();
/** the address that the browser is being sent forward to; the block may have gone when it arrives */
let returning: string | undefined;

/** The screen in which an input method composes: going back ends that too late for the field to report its text. */
let composedAt: string | undefined;
addEventListener('compositionstart', () => {
  composedAt = location.pathname;
});

/**
 * `popstate` comes after the browser has gone back, perhaps by several steps. So the browser is sent forward to where
 * it was, and the navigator gets none of these events, which would confuse its history. Then the navigator is asked to
 * go back.
 */
const handlePop = (goBack: () => void) => (event: PopStateEvent) => {
  const address = returning ?? (flushComposition() ? composedAt : [...blocks].at(-1)?.address);
  if (!address) return;
  const isHere = location.pathname === address;
  // Only a screen above the blocked one has closed.
  if (isHere && !returning) return;
  event.stopImmediatePropagation();
  returning = isHere ? undefined : address;
  if (isHere) goBack();
  else history.forward();
};
export const interceptBack = (goBack: () => void) => window.addEventListener('popstate', handlePop(goBack));

export function blockBack(address: string) {
  const block = { address };
  blocks.add(block);
  return () => void blocks.delete(block);
}
