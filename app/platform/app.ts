import { reloadAppAsync } from 'expo';
import * as SplashScreen from 'expo-splash-screen';
import { BackHandler } from 'react-native';
import { markRestart } from './links';

/** Browsers show `_message` until the page has loaded again. */
export const restartApp = (_message?: string) => void markRestart().then(() => reloadAppAsync());
/** Whether the server has a newer build than the running one; phones have the app installed. */
export const hasNewerBuild = async () => false;
export const exitApp = () => BackHandler.exitApp();
export const hideSplash = () => void SplashScreen.hideAsync();
