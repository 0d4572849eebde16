import { scanFromURLAsync } from 'expo-camera';
import { prepareDecoder } from './decoder';

/** The text of the code in a picture; `undefined` if there is none, or if the file is no picture. */
export async function scanPicture(uri: string) {
  const codes = await prepareDecoder()
    .then(() => scanFromURLAsync(uri, ['qr', 'ean13']))
    .catch(() => []);
  return codes[0]?.data;
}
