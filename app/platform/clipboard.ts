import { setStringAsync } from 'expo-clipboard';

/** False when the device refuses. */
export const copyText = (text: string) => setStringAsync(text).catch(() => false);
