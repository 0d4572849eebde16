import { SystemActions } from '#/actions';
import { withSpinner } from '#/feedback/toast';
import { currentScreen } from '#/session/navigation';
import { dispatchAsync, readState } from '#/session/session';

/**
 * Calls back with the MD5 of the user's reading password, or with an empty string if there is none. The password may
 * have been changed on another device, so without a response from the server there is no callback.
 */
export async function withReadingKey(callback: (digest: string) => void) {
  const screen = currentScreen();
  const answer = await withSpinner(() => dispatchAsync(SystemActions.getAuthStore()));
  const { user } = readState(({ mine }) => mine.authStore);
  if (answer?.success && user && screen.isOnTop()) callback(user.node_key ?? '');
}
