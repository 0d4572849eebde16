import { HomeActions } from '#/actions';
import { OUTSIDE } from '#/domain/classroom';
import { closeClass } from '#/session/navigation';
import { dispatch, readState } from '#/session/session';
import { confirmButton, showAlertDialog } from './dialog';
import { toast_fail } from './toast';

function leaveEndedClass() {
  closeClass();
  // The next class may have begun while the dialog was open.
  const { id: group_id, course_status } = readState(({ home }) => home.course);
  if (group_id && course_status) dispatch(HomeActions.getOpenCourse({ group_id, is_in_course: OUTSIDE }));
}
/** Says that the live class has ended. The user leaves it, however they close the dialog. */
export const showClassEnded = () =>
  showAlertDialog('提示', '课堂已关闭', [confirmButton('确定', leaveEndedClass)], false, leaveEndedClass);

/** For actions that need a live class when the store has none. */
export const toastNoClass = () => toast_fail('检测到当前课堂异常，请刷新后再尝试');
