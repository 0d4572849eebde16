import type { AddressOpener } from './opener';

/** Pop-up blockers allow a window only in the press handler itself: it opens empty and gets its address later. */
export function reserveWindow(): AddressOpener {
  const opened = window.open('', '_blank');
  return async (address) => {
    if (!opened) return false;
    if (!address) {
      opened.close();
      return false;
    }
    // The opened page must not control the app's window.
    opened.opener = null;
    opened.location.replace(address);
    return true;
  };
}

export const openAddress: AddressOpener = async (address) => {
  if (!/^tel:/i.test(address)) return Boolean(address) && reserveWindow()(address);
  // Only a browser on a phone can dial.
  if (!/Mobi/.test(navigator.userAgent)) return false;
  location.assign(address);
  return true;
};
