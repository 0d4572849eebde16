import { currentScreen, type Screen } from './navigation';

/** The screens from which something is on its way to the school. */
const sending = new Set<Screen>();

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

/** Whether the user may leave a form now: what has been sent can't be taken back, and its answer is waited for. */
export const mayLeave = () => ![...sending].some((screen) => screen.isOnTop());
