import { Linking, Platform } from 'react-native';

/** Hands an address to the system's browser or dialler; false when the device has none for it. */
export async function openAddress(address: string) {
  // A browser doesn't say whether anything opened; only one on a phone can dial.
  if (Platform.OS === 'web' && address.startsWith('tel:') && !/Mobi/.test(navigator.userAgent)) return false;
  return Linking.openURL(address).then(
    () => true,
    () => false,
  );
}
