import { Paths } from 'expo-file-system';
import { Platform } from 'react-native';

/** The address of the web pages that are bundled with the app. */
export const localEntry = () =>
  Platform.OS === 'android'
    ? 'file:///android_asset/portrait/index.html'
    : `${Paths.bundle.uri.replace(/\/$/, '')}/local.bundle/portrait/index.html`;
