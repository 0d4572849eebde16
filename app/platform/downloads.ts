import { Directory, File } from 'expo-file-system';
import { PermissionsAndroid, Platform } from 'react-native';

/** Android's shared download folder; other systems have none. */
const folder = () => new Directory('file:///sdcard/Download');

export const isInDownloads = (name: string) => new File(folder(), name).exists;

/** Copies a file of the app there, under the same name. */
export async function saveToDownloads(uri: string) {
  // Only older versions need a permission.
  if (Number(Platform.Version) < 30) await PermissionsAndroid.request('android.permission.WRITE_EXTERNAL_STORAGE');
  await new File(uri).copy(folder());
}
