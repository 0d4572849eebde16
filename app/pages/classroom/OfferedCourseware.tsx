import { useSelector } from 'react-redux';
import { ImActions } from '#/actions';
import { CustomAlertDialog } from '#/components';
import { isEmpty } from '#/domain/json';
import { cancelButton, confirmButton } from '#/feedback/dialog';
import { dispatch } from '#/session/session';
import type { RootState } from '#/state';

/**
 * Asks students who work on something else whether to open the courseware that the teacher plays. It waits until a rush
 * is over.
 */
export function OfferedCourseware() {
  const { offeredCourseware: offered, rushContent, rushTaskContent } = useSelector(({ im }: RootState) => im);
  const isOpen = useSelector(({ home }: RootState) => Boolean(home.liveClass.id));
  return (
    <CustomAlertDialog
      alertDialog={{
        visible: isOpen && !isEmpty(offered) && isEmpty(rushContent) && isEmpty(rushTaskContent),
        title: '提示',
        content: '教师已打开其他课件，是否进入查看',
        actions: [cancelButton(), confirmButton('确定', () => dispatch(ImActions.setIMPlayCourseware(offered)))],
      }}
      clearAlertDialog={() => dispatch(ImActions.setIMOfferedCourseware({}))}
    />
  );
}
