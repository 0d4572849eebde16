import * as Application from 'expo-application';
import Constants from 'expo-constants';
import { Platform } from 'react-native';
import { brand, isPhone, isTablet, modelName } from './hardware';
import { randomUuid } from './ids';
import { storage } from './storage';

const config = Constants.expoConfig;

export const APP_VERSION = Application.nativeApplicationVersion ?? config?.version ?? '';
export const APP_BUILD_NUMBER = Application.nativeBuildVersion ?? String(config?.android?.versionCode ?? 1);
/** Also in a browser: then the page has the whole width of the phone or tablet. */
export { isPhone, isTablet };

const uniqueId = async () =>
  Platform.OS === 'android' ? Application.getAndroidId() : storage.getOrMake('DEVICE_ID', randomUuid);

/** How a sign-in names the device; the fields travel as request headers, so they hold ASCII only. */
export async function getLoginDeviceInfo() {
  const ascii = (text: string | null) => (text ?? 'unknown').replace(/[^ -~]+/g, encodeURIComponent);
  return {
    'mobile-device-id': await uniqueId(),
    'mobile-brand': ascii(brand),
    'mobile-model': ascii(modelName),
  };
}
