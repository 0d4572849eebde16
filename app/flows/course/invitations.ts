/*
 * Sends the user's answer to a course invitation, then marks the message with the resulting status
 * and shows a toast.
 */
import { HomeActions, MessageActions } from '#/actions';
import { AGREE, statusAfter } from '#/domain/applications';
import { toast_success } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { dispatch } from '#/session/session';
import { takeEvery } from '../flow';
import { answerOnce, todoAnswered } from '../message/todo';

/** The user's answer to an invitation to a course. */
export const invitationFlows = () => [
  takeEvery(HomeActions.verifyInvite, {
    // `verdict` keeps the message's fields, which `answerOnce` gets beside the request; only
    // `verify` of them goes to the server.
    request: ({ group_id, nickname, class_id, role, ...verdict }) =>
      answerOnce(HomeApi.verifyInvite({ group_id, verify: verdict.verify, nickname, class_id, role }), verdict),
    onSuccess: (_, answer) => {
      const { message_id, verify, isMsgCenter } = answer;
      dispatch(MessageActions.updateMsgStatus({ message_id, status: statusAfter(verify) }));
      toast_success(verify === AGREE ? '已同意该邀请' : '已拒绝该申请');
      // The message must have its new status before this, which is only for answers given in the
      // message center.
      if (isMsgCenter) todoAnswered(answer);
    },
  }),
];
