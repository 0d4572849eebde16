import { StyleSheet } from 'react-native';
import { browserOnly } from './browserOnly';

/**
 * For a button that lies behind the content of a row instead of around it, since buttons can't be nested. Some browsers
 * don't stretch a button by its edges.
 */
export const behindContent = { ...StyleSheet.absoluteFill, ...browserOnly({ width: '100%' }) };
