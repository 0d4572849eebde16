import { HomeActions, MessageActions } from '#/actions';
import type { ActionCreator } from '#/actions/action';
import { AGREE, statusAfter } from '#/domain/applications';
import { toast_fail, toast_info, toast_success } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import type { ApiResponse } from '#/net/response';
import { dispatch } from '#/session/session';
import { call, takeEvery } from '../flow';
import { reloadMessages } from '../message/messages';
import { answerOnce } from '../message/todo';

// Refusals without a toast of their own, or after which the application no longer needs an answer.
const ALREADY_MEMBER = 50006;
const NO_SUCH_CLASS = 3003198;
const IS_INVITED = 50057;

/** Shows a toast, and returns the new status of the application, or undefined if it is still open. */
function statusAfterAnswer(answer: ApiResponse<unknown>, verify: number) {
  if (!answer) return;
  if (answer.success) {
    toast_success(verify === AGREE ? '已同意该申请' : '已拒绝该申请');
    return statusAfter(verify);
  }
  // The user is in the course whatever the verdict was, so even a rejection (2) ends with the
  // status for accepted, 2 instead of 3.
  if (answer.code === ALREADY_MEMBER) return statusAfter(AGREE);
  // Other refusals give undefined, which keeps the application open for another attempt.
  if (answer.code !== NO_SUCH_CLASS) return;
  toast_info(verify === AGREE ? '课程班级不存在，请等待学生重新申请' : '已拒绝该申请');
  return statusAfter(verify);
}

/** Accepts or rejects many applications at once. */
const bulkVerdict = <P extends { verify: number }>(
  actionCreator: ActionCreator<P>,
  scope: string,
  request: (payload: P) => Promise<ApiResponse<unknown>>,
) =>
  takeEvery(actionCreator, {
    request,
    onSuccess: (_, { verify }) => {
      const verdict = verify === AGREE ? '同意' : '拒绝';
      toast_success(`${verdict}${scope}申请成功，如果数据未及时同步，请稍后手动刷新`);
      reloadMessages('todo');
    },
  });

/** Applications and invitations to join a course. */
export const applicationFlows = () => [
  takeEvery(HomeActions.verify, function* ({ message_id, ...verdict }) {
    const { verify } = verdict;
    // message_id is split off above: it goes to answerOnce and is left out of the verdict for the
    // server.
    const status = statusAfterAnswer(yield* call(answerOnce, HomeApi.groupVerify(verdict), { message_id }), verify);
    if (status === undefined) return;
    dispatch(MessageActions.updateMsgStatus({ message_id, status }));
    return { success: true as const, data: status };
  }),
  bulkVerdict(HomeActions.verifyAll, '全部', ({ group_id, verify }) => HomeApi.groupVerifyAll({ group_id, verify })),
  bulkVerdict(HomeActions.verifyBatch, '当前列表', ({ group_id, apply_msg_ids, verify }) =>
    HomeApi.groupMemberVerifyInviteBatch({ group_id, apply_msg_ids, verify }),
  ),
  takeEvery(HomeActions.inviteMember, {
    request: ({ group_id, member_id, role }) => HomeApi.inviteMember({ group_id, member_id, role }),
    onSuccess: () => toast_success('邀请已发送'),
    onRefused: ({ code, message }) => {
      // An invitation that is refused for another reason gets no toast here.
      if (code === IS_INVITED) toast_fail(message);
    },
  }),
];
