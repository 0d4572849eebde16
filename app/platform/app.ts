import { reloadAppAsync } from 'expo';
import * as SplashScreen from 'expo-splash-screen';
import { BackHandler } from 'react-native';
import { noteRestart } from './links';

/** `_said`: what the user reads for as long as a browser can't begin anew */
export const restartApp = (_said?: string) => void noteRestart().then(() => reloadAppAsync());
/** Whether a newer build has taken the place of the one that runs here; a phone keeps its own. */
export const isReplaced = async () => false;
export const exitApp = () => BackHandler.exitApp();
export const hideSplash = () => void SplashScreen.hideAsync();
