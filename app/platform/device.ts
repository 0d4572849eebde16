import * as Application from 'expo-application';
import Constants from 'expo-constants';
import { Platform } from 'react-native';
import { brand, isPhone, isTablet, modelName } from './hardware';
import { randomUuid } from './ids';
import { storage } from './storage';

const config = Constants.expoConfig;

export const APP_VERSION = Application.nativeApplicationVersion ?? config?.version ?? '';
/** Empty in browsers, which run what their server has. */
export const APP_BUILD_NUMBER = Application.nativeBuildVersion ?? '';
/** In a browser, too: the kind of device that it runs on. */
export { isPhone, isTablet };

const uniqueId = async () =>
  Platform.OS === 'android' ? Application.getAndroidId() : storage.getOrCreate('DEVICE_ID', randomUuid);

/** The device as a sign-in names it. The fields are sent as request headers, so they are ASCII only. */
export async function getLoginDeviceInfo() {
  const ascii = (text: string | null) => (text ?? 'unknown').replace(/[^ -~]+/g, encodeURIComponent);
  return {
    'mobile-device-id': await uniqueId(),
    'mobile-brand': ascii(brand),
    'mobile-model': ascii(modelName),
  };
}
