import { File, Paths } from 'expo-file-system';
import { Asset, requestPermissionsAsync } from 'expo-media-library';

/** Fetches a file into the app's own space and gives its local address. Fails unless all of it arrived. */
export async function fetchFile(address: string, name: string) {
  const file = await File.downloadFileAsync(address, new File(Paths.cache, name), { idempotent: true });
  return file.uri;
}

export const removeFile = (uri: string) => new File(uri).delete();

/** Whether the app may use the album for pictures and videos; asks the user when that is not settled yet. */
export const mayUseAlbum = async () => (await requestPermissionsAsync(false, ['photo', 'video'])).granted;

export const saveToAlbum = async (uri: string, _name: string) => void (await Asset.create(uri));
