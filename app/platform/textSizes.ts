import { type ComponentType, createElement } from 'react';
import type { TextProps } from 'react-native';

type Control = ComponentType<TextProps>;
const withFixedSize = (control: Control) =>
  Object.assign((props: TextProps) => createElement(control, { allowFontScaling: false, ...props }), control);

/**
 * Texts keep the sizes that the app gives them, whatever size the phone's settings ask for. React Native has no switch
 * for a whole app, so its two controls give way to ones that have it set.
 */
export function keepTextSizes() {
  const native: { Text: Control; TextInput: Control } = require('react-native');
  for (const name of ['Text', 'TextInput'] as const) {
    Object.defineProperty(native, name, { value: withFixedSize(native[name]) });
  }
}
