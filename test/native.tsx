// Mocks of native modules that can't load outside a phone.
import { type Ref, useImperativeHandle } from 'react';
import { Image as NativeImage, View, type ViewProps } from 'react-native';

const secrets = new Map<string, string>();
export const getItemAsync = async (key: string) => secrets.get(key) ?? null;
export const setItemAsync = async (key: string, value: string) => void secrets.set(key, value);
export const deleteItemAsync = async (key: string) => void secrets.delete(key);

export const Image = NativeImage;

/** messages and scripts that the app has sent to web pages */
export const sentToPages: string[] = [];
const record = (text: string) => void sentToPages.push(text);
type WebViewProps = ViewProps & { ref?: Ref<object> };
export function WebView({ ref, ...props }: WebViewProps) {
  useImperativeHandle(ref, () => ({ postMessage: record, injectJavaScript: record }));
  return <View {...props} />;
}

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
/** Turns the phone's network on or off. */
export const setNetwork = (isConnected: boolean) => {
  for (const listener of networkListeners) listener({ isConnected });
};
