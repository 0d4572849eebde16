import type { TextStyle } from 'react-native';

/** A question, notice or small menu above every screen. */
export interface DialogRecord {
  visible: boolean;
  title: string;
  content: string;
  /** no cross beside the title */
  hideClose?: boolean;
  /** called when the dialog is closed without pressing a button */
  onDismiss?: () => void;
  actions: DialogButton[];
}
export interface DialogButton {
  text: string;
  onPress?: () => void;
  style?: TextStyle;
}

export interface ToastRecord {
  visible: boolean;
  content: string;
  icon: 'agree' | 'close' | 'loading' | '';
}

/** A file that is being uploaded. Leaving its `screen`, if it has one, would lose it. */
export type Upload = { name: string; screen?: string };

/** A menu entry; `does` is its action. */
export type MenuEntry<Action extends string> = {
  does: Action;
  text: string;
  /** whether the entry is shown */
  when?: boolean;
  /** deletes or leaves something, and is red */
  isDestructive?: boolean;
};
