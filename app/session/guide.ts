import { APP_VERSION } from '#/platform/device';
import { storage } from '#/platform/storage';

/** Remembers that this version of the app has shown the guide. */
export const setGuideShown = () => storage.set({ GUIDE_SHOW: JSON.stringify({ version: APP_VERSION }) });
