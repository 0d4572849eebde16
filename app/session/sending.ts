import { currentScreen, type Screen } from './navigation';

/** Returns a function that runs work, and one that tells whether any is running. */
export function countRunning() {
  let running = 0;
  async function run<T>(work: () => Promise<T>) {
    running++;
    try {
      return await work();
    } finally {
      running--;
    }
  }
  return [run, () => running > 0] as const;
}
/** Runs what the user waits for. Until it has ended, they are told if the server doesn't respond. */
export const [whileWaiting, isUserWaiting] = countRunning();

/** The screens with a form that is being submitted. */
const sending = new Set<Screen>();

/** Keeps the user in the current form until the work has ended. */
export async function whileSending(work: () => Promise<unknown>) {
  const screen = currentScreen();
  sending.add(screen);
  try {
    await whileWaiting(work);
  } finally {
    sending.delete(screen);
  }
}

/** False while the form on top is being submitted. */
export const mayLeave = () => ![...sending].some((screen) => screen.isOnTop());

/** The functions that ask about unsaved text on the visible screen. */
export const unsavedPrompts = new Set<(leave: () => void) => unknown>();
