import { HomeActions } from '#/actions';
import { colors } from '#/assets/theme';
import type { DialogButton, MenuEntry } from '#/domain/dialog';
import { dispatch, readState } from '#/session/session';

/**
 * Shows a dialog above every screen. It opens on the next tick, so that a button of another dialog can open it: that one
 * closes first. Returns a function that closes it again.
 */
export function showAlertDialog(
  title: string,
  content: string,
  actions: DialogButton[],
  hideClose = false,
  onDismiss?: () => void,
) {
  const current = () => readState(({ home }) => home.alertDialog);
  const timer = setTimeout(() => {
    const before = current();
    dispatch(HomeActions.showAlertDialog({ title, content, actions, hideClose, onDismiss }));
    if (before.visible) before.onDismiss?.();
  });
  return () => {
    clearTimeout(timer);
    if (current().actions === actions) dispatch(HomeActions.hideAlertDialog());
  };
}

/** The same for the learning-time recorder, whose dialog may open above another one. */
export function showLearnDialog(title: string, content: string, actions: DialogButton[], hideClose = false) {
  setTimeout(() => dispatch(HomeActions.showLearnDialog({ title, content, actions, hideClose })));
}

/** The button that confirms. */
export const confirmButton = (text: string, onPress?: () => void): DialogButton => ({
  text,
  style: { color: colors.YELLOW },
  onPress,
});
/** The red button that deletes or removes something. */
export const dangerButton = (text: string, onPress: () => void): DialogButton => ({
  text,
  style: { color: colors.RED },
  onPress,
});
/** The button that cancels. */
export const cancelButton = (onPress?: () => void, text = '取消'): DialogButton => ({
  text,
  style: { color: colors.PLACEHOLDER },
  onPress,
});

/** Calls `run` once the user has confirmed. */
export const confirm = (title: string, content: string, run: () => void, word = '确定') =>
  showAlertDialog(title, content, [cancelButton(), confirmButton(word, run)]);

/** The same for what can't be undone, with a red button. */
export const confirmRemoval = (title: string, content: string, run: () => void, word = '确定', no?: string) =>
  showAlertDialog(title, content, [cancelButton(undefined, no), dangerButton(word, run)]);

/** Asks before unsaved text is discarded. */
export const confirmLeave = (
  leave: () => void,
  question = '填写的内容还没有提交，离开后会丢失。是否离开？',
  stay?: () => void,
) => showAlertDialog('提示', question, [cancelButton(stay, '继续填写'), dangerButton('离开', leave)], false, stay);

/** Resolves with the chosen option, or `undefined` if the dialog was dismissed. */
export const askChoice = <Choice>(title: string, content: string, choices: [button: DialogButton, choice: Choice][]) =>
  new Promise<Choice | undefined>((resolve) => {
    const actions = choices.map(([button, choice]) => ({ ...button, onPress: () => resolve(choice) }));
    showAlertDialog(title, content, actions, false, () => resolve(undefined));
  });

export type MenuItem = Omit<MenuEntry<string>, 'does'> & { run: () => void };

/** Shows a menu of actions. */
export function showMenu(items: MenuItem[], title = '') {
  const buttons = items
    .filter(({ when = true }) => when)
    .map(({ text, isDestructive: isRed, run }) => ({
      text,
      onPress: run,
      ...(isRed && { style: { color: colors.RED } }),
    }));
  showAlertDialog(title, '', [...buttons, cancelButton()]);
}
