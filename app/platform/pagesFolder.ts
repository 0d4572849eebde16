import { Paths } from 'expo-file-system';
import { Platform } from 'react-native';

/** The folder of the web pages that travel inside the app. */
export const pagesFolder = () =>
  Platform.OS === 'android' ? 'file:///android_asset' : `${Paths.bundle.uri.replace(/\/$/, '')}/local.bundle`;
