import { HomeActions } from '#/actions';
import { useSaveOnBlur } from '#/components';
import { ensure } from '#/feedback/checks';
import { dispatchAsync } from '#/session/session';
import type { MemberNow } from './useMemberNow';

/** What a member is called, for the field that changes it. */
export function useMemberName({ member, learn }: MemberNow) {
  const { user_id: member_id, group_id = '', nickname = '' } = member;
  return useSaveOnBlur({
    held: nickname,
    fits: (name) => ensure(name.trim() !== '', '姓名不能为空'),
    async save(name) {
      const answer = await dispatchAsync(HomeActions.updateGroupMember({ group_id, member_id, nickname: name }));
      if (answer?.success) learn({ nickname: name });
      return answer;
    },
  });
}
