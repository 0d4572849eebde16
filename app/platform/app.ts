import { reloadAppAsync } from 'expo';
import * as SplashScreen from 'expo-splash-screen';
import { BackHandler } from 'react-native';

export const restartApp = () => void reloadAppAsync();
export const exitApp = () => BackHandler.exitApp();
export const hideSplash = () => void SplashScreen.hideAsync();
