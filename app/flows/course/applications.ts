import { HomeActions, MessageActions } from '#/actions';
import { action, type On } from '#/actions/action';
import { toast_fail, toast_info, toast_success } from '#/feedback/toast';
import type { Answer } from '#/net/answer';
import { HomeApi } from '#/net/api';
import { put } from '#/session/session';
import { call, every, latest, pause } from '../flow';
import { AGREE, statusOf } from '../todo';

// Refusals that say nothing of their own, or mean that the application is settled.
const ALREADY_MEMBER = 50006;
const NO_SUCH_CLASS = 3003198;
const NOT_INVITED = 50057;

type OfCourse = { group_id: string };
const reload = ({ group_id }: OfCourse) => put(HomeActions.getGroupApply({ group_id, page_index: 1, page_size: 20 }));
/** After several verdicts in a row the list loads once. */
const reloadSoon = action<OfCourse>('GROUP_RELOAD_APPLY');

/** One verdict on many applications. */
const verdictOnMany = <P extends OfCourse & { verify: number }>(
  on: On<P>,
  which: string,
  ask: (payload: P) => Promise<Answer<unknown>>,
) =>
  every(on, function* (payload) {
    const answer = yield* call(ask, payload);
    if (!answer?.success) return;
    const verdict = payload.verify === AGREE ? '同意' : '拒绝';
    toast_success(`${verdict}${which}申请成功，如果数据未及时同步，请稍后手动刷新`);
    yield* pause(200);
    reload(payload);
  });

/** People who want to join a course, and people who are asked to. */
export const applicationFlows = () => [
  every(HomeActions.getGroupApply, {
    ofCourse: true,
    ask: ({ group_id, page_index, page_size }) =>
      HomeApi.getGroupApply({ group_id, msg_codes: 10005, page_index, page_size }),
    done: ({ list }, { page_index }) => put(HomeActions.setGroupApply({ page: page_index, data: list })),
  }),
  every(HomeActions.verify, {
    ask: ({ group_id, verify, member_id, class_id }) => HomeApi.groupVerify({ group_id, verify, member_id, class_id }),
    done: (_, { group_id, verify, message_id }) => {
      put(MessageActions.updateMsgStatus({ message_id, status: statusOf(verify) }));
      toast_success(verify === AGREE ? '已同意该申请' : '已拒绝该申请');
      put(reloadSoon({ group_id }));
    },
    refused: ({ code }, { group_id, verify, message_id }) => {
      if (code !== ALREADY_MEMBER && code !== NO_SUCH_CLASS) return;
      if (code === NO_SUCH_CLASS) {
        toast_info(verify === AGREE ? '课程班级不存在，请等待学生重新申请' : '已拒绝该申请');
      }
      const status = statusOf(code === ALREADY_MEMBER ? AGREE : verify);
      put(MessageActions.updateMsgStatus({ message_id, status }));
      put(reloadSoon({ group_id }));
    },
  }),
  latest(reloadSoon, function* (course) {
    yield* pause(500);
    reload(course);
  }),
  verdictOnMany(HomeActions.verifyAll, '全部', ({ group_id, verify }) => HomeApi.groupVerifyAll({ group_id, verify })),
  verdictOnMany(HomeActions.verifyBatch, '当前列表', ({ group_id, apply_msg_ids, verify }) =>
    HomeApi.groupMemberVerifyInviteBatch({ group_id, apply_msg_ids, verify }),
  ),
  every(HomeActions.inviteMember, {
    ask: ({ group_id, member_id, role }) => HomeApi.inviteMember({ group_id, member_id, role }),
    done: () => toast_success('邀请已发送'),
    refused: ({ code, message }) => {
      if (code === NOT_INVITED) toast_fail(message);
    },
  }),
];
