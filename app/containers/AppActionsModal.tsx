import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { CustomAlertDialog, LearnRecordDialog } from '#/components/CustomAlertDialog';
import { RemindToastModal } from '#/components/RemindToastModal';
import { put } from '#/session/session';
import type { RootState } from '#/state';

/** Everything that speaks to the user from outside a screen. */
export function AppActionsModal() {
  const { remindSetting, alertDialog, learnDialog } = useSelector((state: RootState) => state.home);
  return (
    <>
      <RemindToastModal remindSetting={remindSetting} />
      <CustomAlertDialog alertDialog={alertDialog} clearAlertDialog={() => put(HomeActions.hideAlertDialog())} />
      <LearnRecordDialog learnDialog={learnDialog} clearLearnDialog={() => put(HomeActions.hideLearnDialog())} />
    </>
  );
}
