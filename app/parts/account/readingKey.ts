import { SystemActions } from '#/actions';
import { toastIfNoResponse, withSpinner } from '#/feedback/toast';
import { currentScreen } from '#/session/navigation';
import { dispatchAsync, readState } from '#/session/session';

/**
 * Goes on with the digest of the user's reading password, empty where there is none. Whether there is one, only the
 * account can tell, and it may have changed on another device: without its answer nothing goes on.
 */
export async function withReadingKey(go: (digest: string) => void) {
  const screen = currentScreen();
  const answer = await withSpinner(() => toastIfNoResponse(dispatchAsync(SystemActions.getAuthStore())));
  const { user } = readState(({ mine }) => mine.authStore);
  if (answer?.success && user && screen.isOnTop()) go(user.node_key ?? '');
}
