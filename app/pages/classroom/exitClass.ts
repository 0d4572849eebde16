/*
 * Asks whether to leave the class, lets confirmDiscard have its say, and then reports the
 * departure and closes the screen.
 */
import { HomeActions } from '#/actions';
import { confirmDiscard } from '#/components';
import { cancelButton, dangerButton, showAlertDialog } from '#/feedback/dialog';
import { currentScreen } from '#/session/navigation';
import { dispatch, readState } from '#/session/session';

/** "退出": leaves the class, which goes on without the user. */
export function exitClass() {
  // Taken before the dialogs open, so that exit closes this screen even if another is current by
  // then.
  const screen = currentScreen();
  const exit = () => {
    const { id } = readState(({ home }) => home.liveClass);
    // Without a current class there is nothing to leave, but the screen still closes.
    if (id) dispatch(HomeActions.leaveCourse(id));
    screen.close();
  };
  showAlertDialog('提示', '是否退出课堂', [
    cancelButton(undefined, '否'),
    dangerButton('是', () => confirmDiscard(exit)),
  ]);
}
