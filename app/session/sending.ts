import { currentScreen, type Screen } from './navigation';

/** How many things the user waits for. */
let waiting = 0;
/** Runs what the user waits for. Until it has ended, they are told if the server doesn't respond. */
export async function whileWaiting<T>(work: () => Promise<T>) {
  waiting++;
  try {
    return await work();
  } finally {
    waiting--;
  }
}
export const isUserWaiting = () => waiting > 0;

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
