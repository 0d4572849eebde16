import { readRecord } from '#/domain/json';
import { APP_VERSION } from '#/platform/device';
import { storage } from '#/platform/storage';

/** Whether the guide was shown by this version of the app. */
export const hasGuide = async () => readRecord(await storage.get('GUIDE_SHOW'))?.version === APP_VERSION;

export const setGuideShown = () => storage.set({ GUIDE_SHOW: JSON.stringify({ version: APP_VERSION }) });
