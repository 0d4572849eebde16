import { currentScreen, type Screen } from './navigation';

/** The screens from which something is on its way to the school. */
const sending = new Set<Screen>();
/** Those that only look yet what the school has, and what ends that. */
const looking = new Map<Screen, () => void>();

/** As long as this is under way, the user stays in the form that it came from. */
export async function whileSending(work: () => Promise<unknown>) {
  const screen = currentScreen();
  sending.add(screen);
  try {
    await work();
  } finally {
    sending.delete(screen);
  }
}

/** For what is asked before a form is sent. Who leaves the form meanwhile gets no answer, and so sends nothing. */
export async function unlessLeft<T>(look: () => Promise<T>) {
  const screen = currentScreen();
  const left = new Promise<undefined>((resolve) => looking.set(screen, () => resolve(undefined)));
  try {
    const answer = await Promise.race([look(), left]);
    return screen.isOnTop() ? answer : undefined;
  } finally {
    looking.delete(screen);
  }
}

/**
 * Whether the user may leave a form now. One that is still looking stops, as if nobody had sent it; what has been sent
 * can't be taken back, and its answer is waited for.
 */
export function mayLeave() {
  const looks = [...looking].filter(([screen]) => screen.isOnTop());
  for (const [, stop] of looks) stop();
  return looks.length > 0 || ![...sending].some((screen) => screen.isOnTop());
}
