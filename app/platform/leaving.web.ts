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

let held: { address: string; onBack: () => void; isAway?: boolean } | undefined;

/**
 * A browser tells only afterwards that it has gone back, perhaps by several steps. So it is sent forward until it is where
 * it was, and the navigator hears nothing of it: it would lose count.
 */
function stay(event: PopStateEvent) {
  if (!held) return;
  const isHere = location.pathname === held.address;
  // The navigator has closed what was above the screen.
  if (isHere && !held.isAway) return;
  event.stopImmediatePropagation();
  held.isAway = !isHere;
  if (isHere) return;
  history.forward();
  held.onBack();
}
export const listenForBack = () => window.addEventListener('popstate', stay);

export function holdScreen(address: string, onBack: () => void) {
  const mine = { address, onBack };
  held = mine;
  return () => {
    if (held === mine) held = undefined;
  };
}
