import { HomeActions } from '#/actions';
import { useSavedText } from '#/components';
import { ensure } from '#/feedback/checks';
import { withData } from '#/net/answer';
import { ask } from '#/session/session';
import { type MemberNow, tellLeft } from './useMemberNow';

/** What a member is called, for the field that changes it. */
export function useMemberName({ member, look, learn }: MemberNow) {
  const { user_id: member_id, group_id = '', nickname = '' } = member;
  return useSavedText({
    held: nickname,
    label: '姓名',
    fits: (name) => ensure(name.trim() !== '', '姓名不能为空'),
    look: () => withData(look(), (now) => now && (now.nickname ?? '')),
    gone: tellLeft,
    async save(name) {
      const answer = await ask(HomeActions.updateGroupMember({ group_id, member_id, nickname: name }));
      if (answer?.success) learn({ nickname: name });
      return answer;
    },
  });
}
