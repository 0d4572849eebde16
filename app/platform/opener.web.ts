import type { Open } from './opener';

/** Browsers open windows only at the user's touch, some of them at that very moment: the window then waits empty. */
export function openLater(): Open {
  const opened = window.open('', '_blank');
  return async (address) => {
    if (!opened) return false;
    if (!address) {
      opened.close();
      return false;
    }
    // What opens there has no say in the app.
    opened.opener = null;
    opened.location.replace(address);
    return true;
  };
}

export const openAddress: Open = async (address) => {
  if (!/^tel:/i.test(address)) return Boolean(address) && openLater()(address);
  // Only a browser on a phone can dial.
  if (!/Mobi/.test(navigator.userAgent)) return false;
  location.assign(address);
  return true;
};
