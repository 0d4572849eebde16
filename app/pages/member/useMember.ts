import { useRef, useState } from 'react';
import { HomeActions } from '#/actions';
import { useQuery } from '#/components';
import { withClassNames } from '#/domain/members';
import { EventCode, type Member, PEOPLE_EVENTS } from '#/domain/records';
import { toast_info } from '#/feedback/toast';
import type { ApiResponse } from '#/net/response';
import { currentScreen } from '#/session/navigation';
import { dispatchAsync, readState } from '#/session/session';
import { queryCurrentMembers } from './queryCurrentMembers';

export const toastMemberLeft = () => toast_info('该成员已不在课程中');

const MEMBER_EVENTS = [...PEOPLE_EVENTS, EventCode.memberMuted];
const withClassName = (member: Member) =>
  withClassNames(
    [member],
    readState(({ home }) => home.courseClassList),
  )[0];

/**
 * A member of the current course, kept up to date with the server. `load` loads them again, and `merge` adds what the
 * user has changed. If the member has left the course, their page closes.
 */
export function useMember(opened: Member) {
  const { user_id, group_id = '' } = opened;
  const [member, setMember] = useState(opened);
  /** counts requests and changes: a response to an earlier request is stale */
  const latest = useRef(0);
  const merge = (changed: Partial<Member>) => {
    latest.current++;
    setMember((previous) => ({ ...previous, ...changed }));
  };
  const load = async (): Promise<ApiResponse<Member | undefined>> => {
    const request = ++latest.current;
    const answer = await queryCurrentMembers(group_id, [opened]);
    if (!answer?.success) return answer;
    const [found] = answer.data;
    // Another teacher may have created the class just before.
    if (found?.class_id && !withClassName(found)?.class_name) {
      const classes = await dispatchAsync(HomeActions.getClassList({ group_id }));
      if (!classes?.success) return classes;
    }
    const now = found && withClassName(found);
    if (now && request === latest.current) merge(now);
    return { success: true, data: now };
  };
  const loadOrClose = async () => {
    const screen = currentScreen();
    const answer = await load();
    if (answer?.success && !answer.data && screen.closeWithAbove()) toastMemberLeft();
    return answer;
  };
  useQuery(loadOrClose, { group_id, user_id }, { staleOn: MEMBER_EVENTS, group_id });
  return { member, load, merge };
}
export type MemberState = ReturnType<typeof useMember>;
