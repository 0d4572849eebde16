import { APP_VERSION } from '#/platform/device';
import { storage } from '#/platform/storage';

/** Whether the guide was shown by this version of the app; what can't be read counts as no. */
export async function hasGuide() {
  try {
    const shown = JSON.parse((await storage.get('GUIDE_SHOW')) ?? '{}');
    return shown.version === APP_VERSION;
  } catch {
    return false;
  }
}

export const setGuideShown = () => storage.set({ GUIDE_SHOW: JSON.stringify({ version: APP_VERSION }) });
