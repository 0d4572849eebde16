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

let held: { address: string; onBack: () => void } | undefined;
/** where the browser is on its way back to; nothing may hold it there any more when it arrives */
let returning: string | undefined;

/**
 * A browser tells only afterwards that it has gone back, perhaps by several steps. So it is sent forward until it is where
 * it was, and the navigator hears nothing of it: it would lose count.
 */
function stay(event: PopStateEvent) {
  const address = returning ?? held?.address;
  if (!address) return;
  const isHere = location.pathname === address;
  // The navigator has closed what was above the screen.
  if (isHere && !returning) return;
  event.stopImmediatePropagation();
  const isFirst = !returning;
  returning = isHere ? undefined : address;
  if (isHere) return;
  history.forward();
  if (isFirst) held?.onBack();
}
export const listenForBack = () => window.addEventListener('popstate', stay);

export function holdScreen(address: string, onBack: () => void) {
  const mine = { address, onBack };
  held = mine;
  return () => {
    if (held === mine) held = undefined;
  };
}
