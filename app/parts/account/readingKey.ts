import { SystemActions } from '#/actions';
import { needAnswer, whileBusy } from '#/feedback/toast';
import { currentScreen } from '#/session/navigation';
import { ask, select } from '#/session/session';

/**
 * Goes on with the digest of the user's reading password, empty where there is none. Whether there is one, only the
 * account can tell, and it may have changed on another device: without its answer nothing goes on.
 */
export async function withReadingKey(go: (digest: string) => void) {
  const screen = currentScreen();
  const answer = await whileBusy(() => needAnswer(ask(SystemActions.getAuthStore())));
  const { user } = select(({ mine }) => mine.authStore);
  if (answer?.success && user && screen.isOnTop()) go(user.node_key ?? '');
}
