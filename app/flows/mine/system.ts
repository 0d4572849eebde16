/*
 * Asks the school for a newer version of the app and for an urgent notice, and puts into the state
 * only what concerns the user now. Anything else leaves the state as it is.
 */
import { Platform } from 'react-native';
import { SystemActions } from '#/actions';
import { readDate } from '#/domain/dates';
import { showAlertDialog } from '#/feedback/dialog';
import { SystemApi } from '#/net/api';
import { inBackground } from '#/net/request';
import { schoolNow } from '#/platform/clock';
import { APP_BUILD_NUMBER } from '#/platform/device';
import { dispatch } from '#/session/session';
import { takeEvery } from '../flow';

const device = Platform.OS === 'ios' ? 'ios' : 'android';

/** Checks for a newer version of the app. If there is none, only a user who has asked for it is told. */
const checkVersionUpdate = takeEvery(SystemActions.checkVersionUpdate, {
  // The flag is negated: a check that the user has asked for does not run in the background.
  request: (isUserRequest) => inBackground(() => SystemApi.checkUpdate({ device }), !isUserRequest),
  onSuccess: (version, isUserRequest) => {
    // Equal numbers don't count as newer: with build 7, version 7 is ignored and version 8 is
    // stored.
    if (version && version.version_code > Number.parseInt(APP_BUILD_NUMBER, 10))
      dispatch(SystemActions.setCheckVersionInfo(version));
    else if (isUserRequest) showAlertDialog('提示', '已经是最新版本了', [{ text: '关闭' }]);
  },
});

const systemNotice = takeEvery(SystemActions.systemNotice, {
  request: () => inBackground(() => SystemApi.systemNotice()),
  onSuccess: (notice) => {
    // A notice that ends at this very moment is already over.
    if (notice && readDate(notice.endTime).isAfter(schoolNow())) dispatch(SystemActions.setSystemNotice(notice));
  },
});

export const systemFlows = () => [checkVersionUpdate, systemNotice];
