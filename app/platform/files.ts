import { File, Paths } from 'expo-file-system';
import { Asset, requestPermissionsAsync } from 'expo-media-library';

/** Downloads a file into the cache and returns its local address. Throws unless it is complete. */
export async function fetchFile(address: string, name: string) {
  const file = await File.downloadFileAsync(address, new File(Paths.cache, name), { idempotent: true });
  return file.uri;
}

export const removeFile = (uri: string) => new File(uri).delete();

/** Whether the app may use the album for pictures and videos; asks the user if they haven't decided yet. */
export const mayUseAlbum = async () => (await requestPermissionsAsync(false, ['photo', 'video'])).granted;

export const saveToAlbum = async (uri: string, _name: string) => void (await Asset.create(uri));
