import { type ComponentType, createElement } from 'react';
import type { TextProps } from 'react-native';

type Control = ComponentType<TextProps>;
const withFixedSize = (control: Control) =>
  Object.assign((props: TextProps) => createElement(control, { allowFontScaling: false, ...props }), control);

/**
 * Makes texts ignore the font size in the phone's settings. React Native has no such option for a whole app, so this
 * replaces its two components by ones with `allowFontScaling` off.
 */
export function disableFontScaling() {
  const native: { Text: Control; TextInput: Control } = require('react-native');
  for (const name of ['Text', 'TextInput'] as const) {
    Object.defineProperty(native, name, { value: withFixedSize(native[name]) });
  }
}

/** Texts always have their designed size. */
export const useTextScale = () => 1;
