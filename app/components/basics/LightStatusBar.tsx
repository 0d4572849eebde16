import { useIsFocused } from '@react-navigation/native';
import { StatusBar } from 'react-native';

/** Light symbols in the phone's status bar, while a screen with a dark head is on top. */
export const LightStatusBar = () => useIsFocused() && <StatusBar barStyle="light-content" />;
