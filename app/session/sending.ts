import { currentScreen, type Screen } from './navigation';

/** The screens with a form that is being submitted. */
const sending = new Set<Screen>();

/** Keeps the user in the current form until the work has ended. */
export async function whileSending(work: () => Promise<unknown>) {
  const screen = currentScreen();
  sending.add(screen);
  try {
    await work();
  } finally {
    sending.delete(screen);
  }
}

/** False while the form on top is being submitted. */
export const mayLeave = () => ![...sending].some((screen) => screen.isOnTop());

/** The functions that ask about unsaved text on the visible screen. */
export const unsavedPrompts = new Set<(leave: () => void) => unknown>();
