import { Platform } from 'react-native';

/** Styles that only browsers know. */
export const browserOnly = (style: Record<string, string>): object | undefined =>
  Platform.OS === 'web' ? style : undefined;
