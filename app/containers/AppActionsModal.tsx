import { useEffect, useRef, useState } from 'react';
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
  UploadSign,
  useAppSize,
} from '#/components';
import { isEmpty } from '#/domain/json';
import { proceed, showAlertDialog } from '#/feedback/dialog';
import { toast_cancel } from '#/feedback/toast';
import { t } from '#/i18n/t';
import { type NetStatus, watchNetStatus } from '#/net/connectivity';
import { restartApp } from '#/platform/app';
import { onForeground } from '#/platform/appState';
import { isPhone } from '#/platform/device';
import { holdWindow } from '#/platform/leaving';
import { launchLink, onLink } from '#/platform/links';
import { onStoredElsewhere } from '#/platform/windows';
import { keptSchool, keptUser } from '#/session/records';
import { dispatch, readState, session } from '#/session/session';
import type { RootState } from '#/state';
import { receiveLink } from './links';

/** In silence, unless there is a newer version. */
const checkVersion = () => dispatch(SystemActions.checkVersionUpdate(false));

/** A newer version may be out whenever the app learns of a school, or the user returns to the app. */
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

/** Gives the status that the user has to know of, and a way to put it aside. */
function useNetStatus() {
  const [status, setStatus] = useState<NetStatus>('connected');
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>;
    const forget = watchNetStatus((next) => {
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
      forget();
    };
  }, []);
  return [status, () => setStatus('connected')] as const;
}

function useLinks() {
  const [launched] = useState(launchLink);
  useEffect(() => {
    void launched.then((address) => address && receiveLink(address));
    return onLink(receiveLink);
  }, [launched]);
}

function startAnew() {
  // Or the browser would ask whether to leave uploads behind.
  session.isLogin = false;
  restartApp();
}

/** All windows show the school that was chosen last: tokens are kept for one alone. */
const followSchool = () =>
  onStoredElsewhere('SCHOOL_INFO', async () => {
    const kept = await keptSchool.read();
    const { school } = readState(({ auth }) => auth.schoolConfig);
    if (school && school.code !== kept?.school.code) startAnew();
  });

/**
 * Another window may have signed the user out, or somebody else in: what shows here is no longer theirs. Or they have changed
 * their name there.
 */
const followSignIn = () =>
  onStoredElsewhere('LOGIN_AUTH', async () => {
    const kept = await keptUser.read();
    const { id } = readState(({ auth }) => auth.user);
    if (!session.isLogin || !id) return;
    // A record with nothing else is asked for anew there.
    if (kept && id === kept.id) return Object.keys(kept).length > 1 ? dispatch(AuthActions.setUser(kept)) : undefined;
    startAnew();
  });

/** A file whose page is gone would never arrive. Who is signed out sends nothing more. */
function useUploads() {
  const uploads = useSelector(({ home }: RootState) => home.uploads);
  const isUploading = uploads.length > 0;
  useEffect(() => (isUploading ? holdWindow() : undefined), [isUploading]);
  return uploads;
}

/** Asks somebody who starts the app on a phone that lies on its side to turn it. */
function useTurnWarning() {
  const { width, height } = useAppSize();
  const [sideways] = useState(isPhone && width > height);
  useEffect(() => {
    if (!sideways) return;
    const text = (name: 'title' | 'content' | 'btn') =>
      t(`app:containers.AppActionsModal.onOrientationCheck.alert.${name}`);
    showAlertDialog(text('title'), text('content'), [proceed(text('btn'))]);
  }, [sideways]);
}

/**
 * Everything that speaks to the user from outside a screen, and the events from outside the app. Those are heard from the
 * start, but nothing is drawn before the first screen stands.
 */
export function AppActionsModal({ draws }: { draws: boolean }) {
  const remindSetting = useSelector(({ home }: RootState) => home.remindSetting);
  const alertDialog = useSelector(({ home }: RootState) => home.alertDialog);
  const learnDialog = useSelector(({ home }: RootState) => home.learnDialog);
  const { checkVersionInfo, systemNotice } = useSelector((state: RootState) => state.mine);
  const uploads = useUploads();
  const [showPushy, setShowPushy] = useState(false);
  const [netStatus, hideNetStatus] = useNetStatus();
  useVersionChecks();
  useLinks();
  useEffect(followSchool, []);
  useEffect(followSignIn, []);
  useTurnWarning();
  // A new version from the store comes before a patch, and both before a notice.
  const newest = isEmpty(checkVersionInfo);
  if (!draws) return null;
  return (
    <>
      <UploadSign uploads={uploads} />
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
      {newest && (
        <ErrorBoundary>
          <PushyVersionModal onShowPushy={setShowPushy} />
        </ErrorBoundary>
      )}
      {newest && !showPushy && (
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
