import { useCallback, useEffect, useRef } from 'react';
import { useSelector } from 'react-redux';
import { AuthActions, HomeActions, ImActions, MessageActions, SystemActions } from '#/actions';
import { useAtRest } from '#/components';
import { refreshAuthToken } from '#/flows/mine/account';
import { onStale } from '#/net/connectivity';
import { onForeground } from '#/platform/appState';
import { onNetwork } from '#/platform/network';
import { dispatch, dispatchAsync, readState, session } from '#/session/session';
import type { RootState } from '#/state';
import { ReviewSpace } from './ReviewSpace';
import { SupervisionSpace } from './SupervisionSpace';
import { TeachingSpace } from './TeachingSpace';

/**
 * An urgent notice is looked for until the school has answered once, and not while a newer version of the app is offered.
 * Tells whether that is done.
 */
const askForNotice = async () =>
  Boolean(
    readState(({ mine }) => mine.checkVersionInfo.version_code) || (await dispatchAsync(SystemActions.systemNotice())),
  );

/** Messages that came while nothing could be heard were told to nobody. */
const countMessages = () => {
  if (session.isLogin) dispatch(MessageActions.getMsgUnReadCount());
};

/** The home tab shows the space in which the user chose to work. */
export default function HomeScreen() {
  const { type, schoolId } = useSelector((state: RootState) => state.home.selectSpace);
  const atRest = useAtRest();
  const isNoticeDue = useRef(true);
  /** Brings up to date what the whole app knows of the user. */
  const lookForNotice = useCallback(async () => {
    if (!isNoticeDue.current || !session.isLogin) return;
    isNoticeDue.current = false;
    isNoticeDue.current = !(await askForNotice());
  }, []);
  const refresh = useCallback(() => {
    atRest(async () => {
      const answer = await dispatchAsync(AuthActions.getUserInfo());
      if (!session.isLogin) return;
      // One answer that does not come may not cost the others; it is asked for until it does.
      if (!answer) dispatch(AuthActions.getUserInfo());
      dispatch(SystemActions.getAuthStore());
      dispatch(HomeActions.getCourseConfig());
      countMessages();
      if (answer) void lookForNotice();
    });
  }, [atRest, lookForNotice]);
  useEffect(refresh, [refresh]);
  // Whichever screen shows by then: this one lies below them all.
  useEffect(() => {
    const listen = () => dispatch(ImActions.startListener());
    const ends = [
      onForeground(() => {
        listen();
        void refreshAuthToken().then(countMessages);
      }),
      // Whatever was lost with the network before, what has no line by now gets one at once.
      onNetwork(listen),
      onStale(() => {
        listen();
        countMessages();
        void lookForNotice();
      }),
    ];
    return () => {
      for (const end of ends) end();
    };
  }, [lookForNotice]);

  // The space of another school has other courses.
  if (type === 'supervision') return <SupervisionSpace key={schoolId} onRefresh={refresh} />;
  if (type === 'review') return <ReviewSpace key={schoolId} onRefresh={refresh} />;
  return <TeachingSpace onRefresh={refresh} />;
}
