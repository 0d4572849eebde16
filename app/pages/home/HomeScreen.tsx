import { useCallback, useEffect, useRef } from 'react';
import { useSelector } from 'react-redux';
import { AuthActions, HomeActions, ImActions, MessageActions, SystemActions } from '#/actions';
import { useOnStale, useWhenIdle } from '#/components';
import { refreshAuthToken } from '#/flows/mine/account';
import { onStale } from '#/net/connectivity';
import { inBackground } from '#/net/request';
import { onForeground } from '#/platform/appState';
import { onNetwork } from '#/platform/network';
import { dispatch, dispatchAsync, readState, session } from '#/session/session';
import type { RootState } from '#/state';
import { ReviewSpace } from './ReviewSpace';
import { SupervisionSpace } from './SupervisionSpace';
import { TeachingSpace } from './TeachingSpace';

/**
 * Shows an urgent notice, unless a newer version of the app is offered. Returns false if the server has not answered, so
 * that it has to be asked again.
 */
const showUrgentNotice = async () =>
  Boolean(
    readState(({ mine }) => mine.checkVersionInfo.version_code) || (await dispatchAsync(SystemActions.systemNotice())),
  );

/** No event was received for messages that arrived while the app was offline or in the background. */
const countMessages = () => {
  if (session.isLogin) dispatch(MessageActions.getMsgUnReadCount());
};

/** The home tab shows the space in which the user chose to work. */
export default function HomeScreen() {
  const { type, schoolId } = useSelector((state: RootState) => state.home.selectSpace);
  const atRest = useWhenIdle();
  const isNoticeDue = useRef(true);
  const checkNotice = useCallback(async () => {
    if (!isNoticeDue.current || !session.isLogin) return;
    isNoticeDue.current = false;
    isNoticeDue.current = !(await showUrgentNotice());
  }, []);
  /** Reloads the user's data that the whole app needs. */
  const refresh = useCallback(() => {
    atRest(async () => {
      const answer = await inBackground(() => dispatchAsync(AuthActions.getUserInfo()));
      if (!session.isLogin) return;
      // A missing response must not prevent the other requests; this one is retried until it succeeds.
      if (!answer) dispatch(AuthActions.getUserInfo());
      inBackground(() => {
        dispatch(SystemActions.getAuthStore());
        dispatch(HomeActions.getCourseConfig());
      });
      countMessages();
      if (answer) void checkNotice();
    });
  }, [atRest, checkNotice]);
  useEffect(refresh, [refresh]);
  // The user's name, picture or schools may have changed on another device.
  useOnStale(() => void dispatchAsync(AuthActions.getUserInfo()));
  // Also while other screens are on top, since this one stays mounted below them.
  useEffect(() => {
    const listen = () => dispatch(ImActions.startListener());
    const unsubscribes = [
      onForeground(() => {
        listen();
        void refreshAuthToken().then(countMessages);
      }),
      // Reconnects at once when the network is back.
      onNetwork(listen),
      onStale(() => {
        listen();
        countMessages();
        void checkNotice();
      }),
    ];
    return () => {
      for (const unsubscribe of unsubscribes) unsubscribe();
    };
  }, [checkNotice]);

  // Each school has a space with its own courses.
  if (type === 'supervision') return <SupervisionSpace key={schoolId} onRefresh={refresh} />;
  if (type === 'review') return <ReviewSpace key={schoolId} onRefresh={refresh} />;
  return <TeachingSpace onRefresh={refresh} />;
}
