import { HomeActions, MessageActions } from '#/actions';
import { AGREE, statusAfter } from '#/domain/applications';
import { toast_success } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { put } from '#/session/session';
import { every } from '../flow';
import { renewMessages } from '../message/messages';
import { todoAnswered } from '../todo';

/** The user's answer to an invitation to a course. */
export const invitationFlows = () => [
  every(HomeActions.verifyInvite, {
    ask: ({ group_id, verify, nickname, class_id, role }) =>
      HomeApi.verifyInvite({ group_id, verify, nickname, class_id, role }),
    done: (_, answer) => {
      const { message_id, verify, isMsgCenter } = answer;
      put(MessageActions.updateMsgStatus({ message_id, status: statusAfter(verify) }));
      toast_success(verify === AGREE ? '已同意该邀请' : '已拒绝该申请');
      if (isMsgCenter) todoAnswered(answer);
    },
    otherwise: () => renewMessages('todo'),
  }),
];
