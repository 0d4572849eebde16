import { HomeActions } from '#/actions';
import { closeClass } from '#/session/navigation';
import { dispatch, readState } from '#/session/session';
import { proceed, showAlertDialog } from './dialog';
import { toast_fail } from './toast';

function leaveEnded() {
  closeClass();
  // The next one may have begun meanwhile: it waits until they have read that this one is over.
  const { id: group_id, course_status } = readState(({ home }) => home.course);
  if (group_id && course_status) dispatch(HomeActions.getOpenCourse({ group_id, is_in_course: 2 }));
}
/** The live class is over: whoever is in it leaves, however they close the message. */
export const tellClassEnded = () =>
  showAlertDialog('提示', '课堂已关闭', [proceed('确定', leaveEnded)], false, leaveEnded);

/** The store knows of no class where one should be. */
export const tellNoClass = () => toast_fail('检测到当前课堂异常，请刷新后再尝试');
