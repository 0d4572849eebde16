import { AuthActions } from '#/actions';
import { hasDrafts } from '#/session/records';
import { readState, session } from '#/session/session';
import { takeEvery } from '../flow';

async function sendDraftsOfUser() {
  if (!session.isLogin || !readState(({ auth }) => auth.user.id) || !(await hasDrafts())) return;
  const { sendDrafts } = await import('./sendDrafts');
  sendDrafts();
}

/** Texts that an earlier run of the app could not save are sent once their user is signed in. */
export const draftFlows = () => [
  takeEvery(AuthActions.setUser, () => {
    void sendDraftsOfUser();
    return undefined;
  }),
];
