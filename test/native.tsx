// Stand-ins for native modules that can't load outside a phone.
import { Image as NativeImage, View } from 'react-native';

const secrets = new Map<string, string>();
export const getItemAsync = async (key: string) => secrets.get(key) ?? null;
export const setItemAsync = async (key: string, value: string) => void secrets.set(key, value);
export const deleteItemAsync = async (key: string) => void secrets.delete(key);

export const Image = NativeImage;
export const WebView = View;

export const requestPermissionsAsync = async () => ({ granted: true });
/** an entry of the album */
export const Asset = { create: async (uri: string) => ({ uri }) };

type NetworkListener = (state: { isConnected: boolean }) => void;
const networkListeners = new Set<NetworkListener>();
export const getNetworkStateAsync = async () => ({ isConnected: true });
export function addNetworkStateListener(listener: NetworkListener) {
  networkListeners.add(listener);
  return { remove: () => networkListeners.delete(listener) };
}
/** Takes the phone's network away, or gives it back. */
export const setNetwork = (isConnected: boolean) => {
  for (const listener of networkListeners) listener({ isConnected });
};
