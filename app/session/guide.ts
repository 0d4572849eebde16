import { APP_VERSION } from '#/platform/device';
import { storage } from '#/platform/storage';

/** Keeps that the guide was shown by this version of the app. */
export const setGuideShown = () => storage.set({ GUIDE_SHOW: JSON.stringify({ version: APP_VERSION }) });
