import { Linking } from 'react-native';

/** Opens an address; false when the device has nothing for it, or there is none. */
export type Open = (address: string) => Promise<boolean>;

/** Hands an address to the system's browser or dialler. */
export const openAddress: Open = async (address) =>
  Boolean(address) &&
  Linking.openURL(address).then(
    () => true,
    () => false,
  );

/** For an address that is asked for first: call this at the user's touch, and what it gives once the answer is there. */
export const openLater = (): Open => openAddress;
