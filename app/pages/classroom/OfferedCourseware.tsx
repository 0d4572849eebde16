import { useSelector } from 'react-redux';
import { ImActions } from '#/actions';
import { CustomAlertDialog } from '#/components';
import { isEmpty } from '#/domain/json';
import { cancelButton, confirmButton } from '#/feedback/dialog';
import { dispatch } from '#/session/session';
import type { RootState } from '#/state';
import { hasRunningActivity } from './activities';

/**
 * Asks students who work on something else whether to open the courseware that the teacher plays. It waits until no
 * activity covers the class.
 */
export function OfferedCourseware() {
  const im = useSelector((state: RootState) => state.im);
  const { offeredCourseware: offered } = im;
  const isOpen = useSelector(({ home }: RootState) => Boolean(home.liveClass.id));
  return (
    <CustomAlertDialog
      alertDialog={{
        visible: isOpen && !isEmpty(offered) && !hasRunningActivity(im),
        title: '提示',
        content: '教师已打开其他课件，是否进入查看',
        actions: [cancelButton(), confirmButton('确定', () => dispatch(ImActions.setIMPlayCourseware(offered)))],
      }}
      clearAlertDialog={() => dispatch(ImActions.setIMOfferedCourseware({}))}
    />
  );
}
