import { useNavigation, usePreventRemove } from '@react-navigation/native';
import { cancel, destroy, showAlertDialog } from '#/feedback/dialog';
import { isCovered } from '../dialogs/Layer';

/**
 * Asks before the user leaves a screen whose text would be lost, by its header, the phone's back key or the browser's.
 * What the app closes by itself closes unasked: a form that was sent, or a course that is gone.
 */
export function useUnsaved(isUnsaved: boolean, question = '填写的内容还没有提交，离开后会丢失。是否离开？') {
  const navigation = useNavigation();
  usePreventRemove(isUnsaved, ({ data: { action } }) => {
    // Going back closes a dialog or sheet first.
    if (action.type === 'GO_BACK' && isCovered()) return;
    const leave = () => navigation.dispatch(action);
    // Phones report a swipe as an action of the screen; the app's own have no source.
    const isByUser = action.type === 'GO_BACK' || action.source !== undefined;
    if (!isByUser) return leave();
    showAlertDialog('提示', question, [cancel(undefined, '继续填写'), destroy('离开', leave)]);
  });
}
