import { setStringAsync } from 'expo-clipboard';

/** False when the device refuses, as browsers do on addresses without https. */
export const copyText = (text: string) => setStringAsync(text).catch(() => false);
