import { type Directory, File, Paths } from 'expo-file-system';
import { Asset, requestPermissionsAsync } from 'expo-media-library';

/** The library encodes a name only in part: Android throws at one with brackets. */
export const fileIn = ({ uri }: Directory, name: string) => new File(`${uri}/${encodeURIComponent(name)}`);

/** Downloads a file into the cache and returns its local address. Throws unless it is complete. */
export async function fetchFile(address: string, name: string) {
  const file = await File.downloadFileAsync(address, fileIn(Paths.cache, name), { idempotent: true });
  return file.uri;
}

export const removeFile = (uri: string) => new File(uri).delete();

/** Whether the app may use the album for pictures and videos; asks the user if they haven't decided yet. */
export const mayUseAlbum = async () => (await requestPermissionsAsync(false, ['photo', 'video'])).granted;

export const saveToAlbum = async (uri: string, _name: string) => void (await Asset.create(uri));
