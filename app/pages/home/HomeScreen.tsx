import { useCallback, useEffect } from 'react';
import { useSelector } from 'react-redux';
import { AuthActions, HomeActions, ImActions, MessageActions, SystemActions } from '#/actions';
import { useAtRest } from '#/components';
import { refreshAuthToken } from '#/flows/mine/account';
import { onForeground } from '#/platform/appState';
import { ask, put, select } from '#/session/session';
import type { RootState } from '#/state';
import { SpaceToCome } from './SpaceToCome';
import { TeachingSpace } from './TeachingSpace';

/** An urgent notice is looked for once, and not while a newer version of the app is offered. */
function askForNotice() {
  if (!select(({ mine }) => mine.checkVersionInfo.version_code)) put(SystemActions.systemNotice());
}

/** Brings up to date what the whole app knows of the user. */
async function refreshUser(first: boolean) {
  const answer = await ask(AuthActions.getUserInfo());
  if (!answer?.success) return;
  put(SystemActions.getAuthStore());
  put(HomeActions.getCourseConfig());
  if (first) askForNotice();
  put(MessageActions.getMsgUnReadCount());
}

/** The home tab shows the space in which the user chose to work. */
export default function HomeScreen() {
  const { type, title } = useSelector((state: RootState) => state.home.selectSpace);
  const atRest = useAtRest();
  const refresh = useCallback(() => atRest(() => void refreshUser(false)), [atRest]);
  useEffect(() => {
    atRest(() => void refreshUser(true));
    put(ImActions.startListener());
    return onForeground(() => void refreshAuthToken());
  }, [atRest]);

  if (type === 'supervision' || type === 'review') return <SpaceToCome title={title} />;
  return <TeachingSpace onRefresh={refresh} />;
}
