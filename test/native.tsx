// Stand-ins for native modules that can't load outside a phone.
import { Image as NativeImage, View } from 'react-native';

const secrets = new Map<string, string>();
export const getItemAsync = async (key: string) => secrets.get(key) ?? null;
export const setItemAsync = async (key: string, value: string) => void secrets.set(key, value);
export const deleteItemAsync = async (key: string) => void secrets.delete(key);

export const Image = NativeImage;
export const WebView = View;
