import { restartApp } from './app';
import { settings } from './settings';
import { storage } from './storage';
import type { Patch } from './updates';

/**
 * Browsers always load the newest code, so here the local school simulates the service that offers patches. Nothing
 * that it sends is run: the device only stores the id of the patch.
 */
const query = async <T>(path: string): Promise<T | undefined> => {
  const address = `${settings.school()}/patches/${path}?key=${settings.patchKey.android}`;
  const answer = await fetch(address)
    .then((response) => response.json())
    .catch(() => undefined);
  return answer?.success ? answer.data : undefined;
};

type Offer = Patch & { id: string; size: number };
const latest = () => query<Offer | null>('latest');

export async function checkPatch(): Promise<Patch | null | undefined> {
  const offer = await latest();
  return offer?.id === (await storage.get('PATCH')) ? null : offer;
}

export async function downloadPatch(onProgress: (received: number, total: number) => void) {
  const offer = await latest();
  const code = offer && (await query<string>(`code/${offer.id}`));
  if (!code) return false;
  onProgress(code.length, offer.size);
  await storage.set({ PATCH: offer.id });
  return true;
}

export const restartWithPatch = () => restartApp();
