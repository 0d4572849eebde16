import * as Updates from 'expo-updates';
import { Platform } from 'react-native';
import { markRestart } from './links';
import { settings } from './settings';

/** An over-the-air update of the app's code, as its publisher describes it. */
export type Patch = {
  name?: string;
  description?: string;
  /** JSON text with more about it */
  metaInfo?: string;
  /** The installed app is too old for patches; a newer one is at `downloadUrl`. */
  expired?: boolean;
  downloadUrl?: string;
};

/** The latest patch: `null` when the app is up to date, `undefined` when there was no response. */
export async function checkPatch(): Promise<Patch | null | undefined> {
  try {
    await Updates.setExtraParamAsync('key', settings.patchKey[Platform.OS === 'ios' ? 'ios' : 'android']);
    const found = await Updates.checkForUpdateAsync();
    return found.isAvailable && 'metadata' in found.manifest ? (found.manifest.metadata as Patch) : null;
  } catch (error) {
    console.debug('no patches', error);
  }
}

/**
 * Downloads the patch, which runs from the next start on. False when the download is incomplete or its signature is
 * wrong. If the patched app fails to start, the library rolls back.
 */
export async function downloadPatch(onProgress: (received: number, total: number) => void) {
  const progress = Updates.addUpdatesStateChangeListener(({ context }) => onProgress(context.downloadProgress, 1));
  try {
    return (await Updates.fetchUpdateAsync()).isNew;
  } catch (error) {
    console.warn('patch refused', error);
    return false;
  } finally {
    progress.remove();
  }
}

/** Restarts the app with the patch. */
export const restartWithPatch = () => void markRestart().then(() => Updates.reloadAsync());
