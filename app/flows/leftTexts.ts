import { AuthActions } from '#/actions';
import { hasDrafts } from '#/session/records';
import { select, session } from '#/session/session';
import { every } from './flow';

/** What an earlier run of the app has left is sent as soon as its writer is back. Hardly any start needs that. */
async function sendLeft() {
  if (!session.isLogin || !select(({ auth }) => auth.user.id) || !(await hasDrafts())) return;
  const { theDesk } = await import('./saving');
  // Tells of what the school refuses.
  await import('./refusals');
  theDesk();
}

export const leftTextFlows = () => [
  every(AuthActions.setUser, () => {
    void sendLeft();
    return undefined;
  }),
];
