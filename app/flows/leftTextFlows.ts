import { AuthActions } from '#/actions';
import { hasDrafts } from '#/session/records';
import { readState, session } from '#/session/session';
import { takeEvery } from './flow';

async function sendLeft() {
  if (!session.isLogin || !readState(({ auth }) => auth.user.id) || !(await hasDrafts())) return;
  const { sendLeftTexts } = await import('./leftTexts');
  sendLeftTexts();
}

/** What an earlier run of the app has left is sent as soon as its writer is back. */
export const leftTextFlows = () => [
  takeEvery(AuthActions.setUser, () => {
    void sendLeft();
    return undefined;
  }),
];
