import { Directory, File } from 'expo-file-system';
import { PermissionsAndroid, Platform } from 'react-native';
import { fileIn } from './files';

/** Android's shared download folder; other systems have none. */
const folder = () => new Directory('file:///sdcard/Download');

/** Asks for the size, since `exists` is false for the files of other apps. */
export const isInDownloads = (name: string) => fileIn(folder(), name).size > 0;

/** Copies a file of the app there, under the same name. */
export async function saveToDownloads(uri: string) {
  // Only older versions need a permission.
  if (Number(Platform.Version) < 30) await PermissionsAndroid.request('android.permission.WRITE_EXTERNAL_STORAGE');
  await new File(uri).copy(folder());
}
