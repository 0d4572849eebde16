import { useEffect, useRef, useState } from 'react';
import { useWindowDimensions } from 'react-native';
import { useSelector } from 'react-redux';
import { AuthActions, HomeActions, SystemActions } from '#/actions';
import {
  CheckVersionModal,
  CustomAlertDialog,
  ErrorBoundary,
  LearnRecordDialog,
  NetInfoRemindModal,
  PushyVersionModal,
  RemindToastModal,
  SystemNoticeModal,
  UploadIndicator,
} from '#/components';
import { isEmpty } from '#/domain/json';
import { confirmButton, showAlertDialog } from '#/feedback/dialog';
import { toast_cancel } from '#/feedback/toast';
import { t } from '#/i18n/t';
import { type NetStatus, watchNetStatus } from '#/net/connectivity';
import { restartApp } from '#/platform/app';
import { onForeground } from '#/platform/appState';
import { isPhone, isTablet } from '#/platform/device';
import { confirmUnload } from '#/platform/leaving';
import { getLaunchLink, onLink } from '#/platform/links';
import { onStoredElsewhere } from '#/platform/windows';
import { storedSchool, storedUser } from '#/session/records';
import { dispatch, readState, session } from '#/session/session';
import type { RootState } from '#/state';
import { receiveLink } from './links';

/** Shows nothing unless there is a newer version. */
const checkVersion = () => dispatch(SystemActions.checkVersionUpdate(false));

/** Checks for a newer version when the school changes, and when the app returns to the foreground. */
function useVersionChecks() {
  const schoolConfig = useSelector((state: RootState) => state.auth.schoolConfig);
  const checked = useRef('');
  useEffect(() => {
    const record = JSON.stringify(schoolConfig);
    if (isEmpty(schoolConfig) || record === checked.current) return;
    checked.current = record;
    checkVersion();
  }, [schoolConfig]);
  useEffect(() => onForeground(checkVersion), []);
}

/** The connection status to show, and a function that dismisses it. */
function useNetStatus() {
  const [status, setStatus] = useState<NetStatus>('connected');
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>;
    const unsubscribe = watchNetStatus((next) => {
      setStatus(next);
      if (next !== 'connected') return;
      toast_cancel();
      const { auth, mine } = readState((state) => state);
      if (isEmpty(auth.schoolConfig) || !isEmpty(mine.checkVersionInfo)) return;
      clearTimeout(timer);
      timer = setTimeout(checkVersion, 1000);
    });
    return () => {
      clearTimeout(timer);
      unsubscribe();
    };
  }, []);
  return [status, () => setStatus('connected')] as const;
}

function useLinks() {
  const [launched] = useState(getLaunchLink);
  useEffect(() => {
    void launched.then((address) => address && receiveLink(address));
    return onLink(receiveLink);
  }, [launched]);
}

function restart() {
  // Aborts uploads, and drops tokens that still arrive.
  session.isLogin = false;
  restartApp();
}

/** Restarts when another window has chosen another school: the device stores the tokens of only one. */
const watchStoredSchool = () =>
  onStoredElsewhere('SCHOOL_INFO', async () => {
    const stored = await storedSchool.read();
    const { school } = readState(({ auth }) => auth.schoolConfig);
    if (school && school.code !== stored?.school.code) restart();
  });

/**
 * Restarts when another window has signed the user out, or somebody else in. Changes of the profile made there are taken
 * over.
 */
const watchStoredUser = () =>
  onStoredElsewhere('LOGIN_AUTH', async () => {
    const stored = await storedUser.read();
    const { id } = readState(({ auth }) => auth.user);
    if (!session.isLogin || !id) return;
    // With nothing but an id, the other window is reloading the record.
    if (stored && id === stored.id) {
      return Object.keys(stored).length > 1 ? dispatch(AuthActions.setUser(stored)) : undefined;
    }
    restart();
  });

/** Has the browser ask before it closes the page during an upload, which would end it. */
function useUploads() {
  const uploads = useSelector(({ home }: RootState) => home.uploads);
  const isUploading = uploads.length > 0;
  useEffect(() => (isUploading ? confirmUnload() : undefined), [isUploading]);
  return uploads;
}

/** Asks the user to turn a phone or tablet that is in landscape when the app starts. */
function useLandscapeWarning() {
  const { width, height } = useWindowDimensions();
  const [isLandscape] = useState((isPhone || isTablet) && width > height);
  useEffect(() => {
    if (!isLandscape) return;
    const text = (name: 'title' | 'content' | 'btn') =>
      t(`app:containers.AppActionsModal.onOrientationCheck.alert.${name}`);
    showAlertDialog(text('title'), text('content'), [confirmButton(text('btn'))]);
  }, [isLandscape]);
}

/**
 * Dialogs, toasts and notices above all screens, and the listeners for events from outside the app. The listeners run
 * from the start; nothing renders before the first screen is ready.
 */
export function AppActionsModal({ isReady }: { isReady: boolean }) {
  const remindSetting = useSelector(({ home }: RootState) => home.remindSetting);
  const alertDialog = useSelector(({ home }: RootState) => home.alertDialog);
  const learnDialog = useSelector(({ home }: RootState) => home.learnDialog);
  const { checkVersionInfo, systemNotice } = useSelector((state: RootState) => state.mine);
  const uploads = useUploads();
  const [showPushy, setShowPushy] = useState(false);
  const [netStatus, hideNetStatus] = useNetStatus();
  useVersionChecks();
  useLinks();
  useEffect(watchStoredSchool, []);
  useEffect(watchStoredUser, []);
  useLandscapeWarning();
  // A new version from the store comes before a patch, and both before a notice.
  const isUpToDate = isEmpty(checkVersionInfo);
  if (!isReady) return null;
  return (
    <>
      <UploadIndicator uploads={uploads} />
      <ErrorBoundary>
        <RemindToastModal remindSetting={remindSetting} />
      </ErrorBoundary>
      <ErrorBoundary>
        <CustomAlertDialog alertDialog={alertDialog} clearAlertDialog={() => dispatch(HomeActions.hideAlertDialog())} />
      </ErrorBoundary>
      <ErrorBoundary>
        <LearnRecordDialog learnDialog={learnDialog} clearLearnDialog={() => dispatch(HomeActions.hideLearnDialog())} />
      </ErrorBoundary>
      <ErrorBoundary>
        <CheckVersionModal
          checkVersionInfo={checkVersionInfo}
          clearVersionInfo={() => dispatch(SystemActions.setCheckVersionInfo({}))}
        />
      </ErrorBoundary>
      {isUpToDate && (
        <ErrorBoundary>
          <PushyVersionModal onShowPushy={setShowPushy} />
        </ErrorBoundary>
      )}
      {isUpToDate && !showPushy && (
        <ErrorBoundary>
          <SystemNoticeModal
            systemNotice={systemNotice}
            clearSystemNotice={() => dispatch(SystemActions.setSystemNotice({}))}
          />
        </ErrorBoundary>
      )}
      <ErrorBoundary>
        <NetInfoRemindModal visible={netStatus !== 'connected'} status={netStatus} onClose={hideNetStatus} />
      </ErrorBoundary>
    </>
  );
}
