import * as Updates from 'expo-updates';
import { Platform } from 'react-native';
import { noteRestart } from './links';
import { settings } from './settings';

/** A change of the app's own code that needs no store, as its publisher describes it. */
export type Patch = {
  name?: string;
  description?: string;
  /** JSON text with more about it */
  metaInfo?: string;
  /** The installed app is too old for patches; a newer one lies at `downloadUrl`. */
  expired?: boolean;
  downloadUrl?: string;
};

/** The patch that this app should have: null when it is up to date, nothing when nobody answers. */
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
 * Fetches the patch; the app runs it from its next start on. False when it did not come whole or its signature is wrong.
 * Should it not start, the phone goes back to the code before it by itself.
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

/** Starts the app again, with the patch. */
export const switchNow = () => void noteRestart().then(() => Updates.reloadAsync());
