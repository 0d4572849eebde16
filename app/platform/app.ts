import { reloadAppAsync } from 'expo';
import * as SplashScreen from 'expo-splash-screen';
import { BackHandler } from 'react-native';
import { noteRestart } from './links';

export const restartApp = () => void noteRestart().then(() => reloadAppAsync());
export const exitApp = () => BackHandler.exitApp();
export const hideSplash = () => void SplashScreen.hideAsync();
