import type { View } from 'react-native';

type Composing = {
  onStart: () => void;
  /** The words are chosen, or the field was left: this is its text now. */
  onEnd: (text: string) => void;
};

/** Calls back when an input method composes words in the field inside the view. React Native tells nothing of it. */
export const onComposing = (_around: View | null, _handlers: Composing) => () => undefined;

/** Has the field in which words are composed tell its text as it stands; false where there is none. */
export const tellComposed = () => false;

/** How composing stands, wherever on the page; "pressed" is a press that ends it, until its click. */
export type Stage = 'none' | 'composing' | 'pressed';
export const composingStage = (): Stage => 'none';
/** Calls back once it is "none" again. */
export const onComposed = (_onEnd: () => void) => (): void => undefined;
