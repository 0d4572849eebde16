import { AuthActions } from '#/actions';
import { hasDrafts } from '#/session/records';
import { select, session } from '#/session/session';
import { every } from './flow';

async function sendLeft() {
  if (!session.isLogin || !select(({ auth }) => auth.user.id) || !(await hasDrafts())) return;
  const { sendLeftTexts } = await import('./leftTexts');
  sendLeftTexts();
}

/** What an earlier run of the app has left is sent as soon as its writer is back. */
export const leftTextFlows = () => [
  every(AuthActions.setUser, () => {
    void sendLeft();
    return undefined;
  }),
];
