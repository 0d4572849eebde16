import { Linking } from 'react-native';

/** Opens an address; false when the device has nothing for it, or there is none. */
export type AddressOpener = (address: string) => Promise<boolean>;

/** Opens an address in the system's browser or dialler. */
export const openAddress: AddressOpener = async (address) =>
  Boolean(address) &&
  Linking.openURL(address).then(
    () => true,
    () => false,
  );

/**
 * For an address that has to be requested first: call this in the press handler, and the result once the address is
 * there.
 */
export const reserveWindow = (): AddressOpener => openAddress;
