import { HomeActions } from '#/actions';
import { colors } from '#/assets/theme';
import type { DialogButton } from '#/domain/dialog';
import { dispatch, readState } from '#/session/session';

/**
 * Asks or tells the user something, above every screen. It opens one turn later,
 * so that a dialog asked for by a button comes after that button's own dialog has closed. What it gives back takes the
 * dialog away again, for a question that nobody needs to answer any more.
 */
export function showAlertDialog(
  title: string,
  content: string,
  actions: DialogButton[],
  hideClose = false,
  onDismiss?: () => void,
) {
  const shown = () => readState(({ home }) => home.alertDialog);
  const opening = setTimeout(() => {
    const before = shown();
    dispatch(HomeActions.showAlertDialog({ title, content, actions, hideClose, onDismiss }));
    if (before.visible) before.onDismiss?.();
  });
  return () => {
    clearTimeout(opening);
    if (shown().actions === actions) dispatch(HomeActions.hideAlertDialog());
  };
}

/** The same for the learning-time recorder, which may speak while another dialog is open. */
export function showLearnDialog(title: string, content: string, actions: DialogButton[], hideClose = false) {
  setTimeout(() => dispatch(HomeActions.showLearnDialog({ title, content, actions, hideClose })));
}

/** The answer that goes on with what was asked. */
export const proceed = (text: string, onPress?: () => void): DialogButton => ({
  text,
  style: { color: colors.YELLOW },
  onPress,
});
/** The answer that deletes something, or takes somebody out. */
export const destroy = (text: string, onPress: () => void): DialogButton => ({
  text,
  style: { color: colors.RED },
  onPress,
});
/** The answer that leaves things as they are. */
export const cancel = (onPress?: () => void, text = '取消'): DialogButton => ({
  text,
  style: { color: colors.PLACEHOLDER },
  onPress,
});

/** Does something once the user has confirmed it. */
export const confirm = (title: string, content: string, run: () => void, word = '确定') =>
  showAlertDialog(title, content, [cancel(), proceed(word, run)]);

/** The same for what can't be had back. */
export const confirmRemoval = (title: string, content: string, run: () => void, word = '确定', no?: string) =>
  showAlertDialog(title, content, [cancel(undefined, no), destroy(word, run)]);

/** Asks before a text is dropped. */
export const askToLeave = (
  leave: () => void,
  question = '填写的内容还没有提交，离开后会丢失。是否离开？',
  stay?: () => void,
) => showAlertDialog('提示', question, [cancel(stay, '继续填写'), destroy('离开', leave)], false, stay);

/** Waits for one of several answers. Nothing comes where the dialog has gone without one. */
export const choose = <Choice>(title: string, content: string, choices: [button: DialogButton, choice: Choice][]) =>
  new Promise<Choice | undefined>((resolve) => {
    const actions = choices.map(([button, choice]) => ({ ...button, onPress: () => resolve(choice) }));
    showAlertDialog(title, content, actions, false, () => resolve(undefined));
  });

export type MenuItem = {
  text: string;
  /** whether the choice is there at all */
  when?: boolean;
  /** it deletes or leaves something, and is red */
  destroys?: boolean;
  run: () => void;
};

/** Lets the user choose what to do. */
export function showMenu(items: MenuItem[], title = '') {
  const there = items
    .filter(({ when = true }) => when)
    .map(({ text, destroys, run }) => ({ text, onPress: run, ...(destroys && { style: { color: colors.RED } }) }));
  showAlertDialog(title, '', [...there, cancel()]);
}
