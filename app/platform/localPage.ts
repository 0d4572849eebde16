import { Paths } from 'expo-file-system';
import { Platform } from 'react-native';

/** Where the web pages begin that travel inside the app. */
function entry() {
  if (Platform.OS === 'web') return `${location.origin}/portrait/index.html`;
  if (Platform.OS === 'android') return 'file:///android_asset/portrait/index.html';
  return `${Paths.bundle.uri.replace(/\/$/, '')}/local.bundle/portrait/index.html`;
}

/** The address of one of these pages; `path` is its route, such as "#/note?node_id=1". */
export const localPage = (path = '') => (path ? `${entry()}#${path.replace(/^#/, '')}` : entry());

/** Only this very file counts: others may have come from anywhere. */
export const isLocalPage = (address: string) => address.split('#')[0] === entry();
