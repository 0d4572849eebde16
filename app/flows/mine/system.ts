import { Platform } from 'react-native';
import { SystemActions } from '#/actions';
import { readDate } from '#/domain/dates';
import { showAlertDialog } from '#/feedback/dialog';
import { toastIfNoResponse } from '#/feedback/toast';
import { SystemApi } from '#/net/api';
import { APP_BUILD_NUMBER } from '#/platform/device';
import { dispatch } from '#/session/session';
import { takeEvery } from '../flow';

const device = Platform.OS === 'ios' ? 'ios' : 'android';

/** Looks for a newer version of the app. That there is none is only news for a user who asked. */
const checkVersionUpdate = takeEvery(SystemActions.checkVersionUpdate, {
  ask: (asked) => {
    const version = SystemApi.checkUpdate({ device });
    return asked ? toastIfNoResponse(version) : version;
  },
  done: (version, asked) => {
    if (version && version.version_code > Number.parseInt(APP_BUILD_NUMBER, 10))
      dispatch(SystemActions.setCheckVersionInfo(version));
    else if (asked) showAlertDialog('提示', '已经是最新版本了', [{ text: '关闭' }]);
  },
});

const systemNotice = takeEvery(SystemActions.systemNotice, {
  ask: () => SystemApi.systemNotice(),
  done: (notice) => {
    if (notice && readDate(notice.endTime).isAfter(Date.now())) dispatch(SystemActions.setSystemNotice(notice));
  },
});

export const systemFlows = () => [checkVersionUpdate, systemNotice];
