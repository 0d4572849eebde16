import type { View } from 'react-native';

type CompositionHandlers = {
  onStart: () => void;
  /** The composition has ended, or the field has lost the focus; `text` is its value. */
  onEnd: (text: string) => void;
};

/** Calls back when an input method composes in the field inside the view. React Native has no such events. */
export const onComposition = (_view: View | null, _handlers: CompositionHandlers) => () => undefined;

/** Calls the `onEnd` of the field that is being composed in, if there is one. Returns whether there was. */
export const flushComposition = () => false;

/** The state of composition anywhere on the page; "pressed" lasts from a press that ends it until its click. */
export type CompositionStage = 'none' | 'composing' | 'pressed';
export const compositionStage = (): CompositionStage => 'none';
/** Calls back once that is "none" again. */
export const onCompositionEnd = (_onEnd: () => void) => (): void => undefined;
