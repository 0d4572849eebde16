/*
 * Asks before leaving a class; on yes it reports the leave, if a current course has an id, and
 * closes the screen.
 */
import { HomeActions } from '#/actions';
import { colors } from '#/assets/theme';
import { cancel, showAlertDialog } from '#/feedback/dialog';
import { currentScreen } from '#/session/navigation';
import { put, select } from '#/session/session';

/** "退出": the class goes on without the user. */
export function exitClass() {
  // Taken before the dialog opens, so the answer closes the screen the question was asked on.
  const screen = currentScreen();
  const exit = () => {
    const { id } = select(({ home }) => home.currentCourse);
    if (id) put(HomeActions.leaveCourse(id));
    screen.close();
  };
  showAlertDialog('提示', '是否退出课堂', [
    cancel(undefined, '否'),
    { text: '是', style: { color: colors.RED }, onPress: exit },
  ]);
}
