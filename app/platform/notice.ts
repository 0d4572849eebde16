import { storage } from './storage';

/** Stores a text to show after the app has restarted. */
export const saveNotice = (text: string) => storage.set({ NOTICE: text });

/** Reads and removes it. */
export async function takeNotice() {
  const text = await storage.get('NOTICE');
  if (text === null) return undefined;
  await storage.remove('NOTICE');
  return text;
}
