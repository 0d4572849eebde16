import { Directory, File } from 'expo-file-system';
import { PermissionsAndroid, Platform } from 'react-native';

/** Android's folder that the user and every app see; other systems have none. */
const folder = () => new Directory('file:///sdcard/Download');

export const isInDownloads = (name: string) => new File(folder(), name).exists;

/** Puts a file of the app's own space there, under the name that it has. */
export async function saveToDownloads(uri: string) {
  // Newer versions let every app add files there; older ones want to be asked.
  if (Number(Platform.Version) < 30) await PermissionsAndroid.request('android.permission.WRITE_EXTERNAL_STORAGE');
  await new File(uri).copy(folder());
}
