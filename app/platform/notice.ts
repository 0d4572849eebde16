import { storage } from './storage';

/** Leaves a text for after the restart of the app. */
export const leaveNotice = (text: string) => storage.set({ NOTICE: text });

/** Gives it once. */
export async function takeNotice() {
  const text = await storage.get('NOTICE');
  if (text === null) return undefined;
  await storage.remove('NOTICE');
  return text;
}
