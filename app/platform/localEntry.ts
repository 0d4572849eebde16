import { Paths } from 'expo-file-system';
import { Platform } from 'react-native';

/** Where the web pages begin that travel inside the app. */
export const localEntry = () =>
  Platform.OS === 'android'
    ? 'file:///android_asset/portrait/index.html'
    : `${Paths.bundle.uri.replace(/\/$/, '')}/local.bundle/portrait/index.html`;
