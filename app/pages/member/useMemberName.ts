/*
 * Connects the field for a member's name to the server: `save` sends the text, and only a success
 * merges it into the member, from where it returns as the new `savedText`.
 */
import { HomeActions } from '#/actions';
import { useSaveOnBlur } from '#/components';
import { ensure } from '#/feedback/checks';
import { dispatchAsync } from '#/session/session';
import type { MemberState } from './useMember';

/** The state of the field for a member's name. */
export function useMemberName({ member, merge }: MemberState) {
  const { user_id: member_id, group_id = '', nickname = '' } = member;
  return useSaveOnBlur({
    savedText: nickname,
    validate: (name) => ensure(name.trim() !== '', '姓名不能为空'),
    async save(name) {
      const answer = await dispatchAsync(HomeActions.updateGroupMember({ group_id, member_id, nickname: name }));
      if (answer?.success) merge({ nickname: name });
      return answer;
    },
  });
}
