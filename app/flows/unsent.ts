import { AuthActions } from '#/actions';
import { whenIdle } from '#/platform/idle';
import { select, session } from '#/session/session';
import { every } from './flow';

async function sendUnsent() {
  // Browsers load it with the pages, which come after the start.
  const { sendKept } = await import('./saving');
  if (session.isLogin && select(({ auth }) => auth.user.id)) sendKept();
}

/** Whoever is back has perhaps left texts on the device that the school doesn't have yet. */
export const unsentFlows = () => [
  every(AuthActions.setUser, () => {
    whenIdle(() => void sendUnsent().catch((error) => console.debug('texts wait', error)));
    return undefined;
  }),
];
