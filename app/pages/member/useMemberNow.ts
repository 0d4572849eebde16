import { useRef, useState } from 'react';
import { HomeActions } from '#/actions';
import { useQuery } from '#/components';
import { withClassNames } from '#/domain/members';
import { EventCode, type Member, PEOPLE_EVENTS } from '#/domain/records';
import { toast_info } from '#/feedback/toast';
import { membersNow } from '#/flows/courseCalls';
import type { Answer } from '#/net/answer';
import { currentScreen } from '#/session/navigation';
import { dispatchAsync, readState } from '#/session/session';

export const tellLeft = () => toast_info('该成员已不在课程中');

const CONCERNS = [...PEOPLE_EVENTS, EventCode.memberMuted];
const withClassName = (member: Member) =>
  withClassNames(
    [member],
    readState(({ home }) => home.courseClassList),
  )[0];

/**
 * Somebody in the open course as the school has them, whoever has changed them. `look` asks anew, and `learn` takes what
 * the user has changed. The page of somebody who has left the course closes.
 */
export function useMemberNow(opened: Member) {
  const { user_id, group_id = '' } = opened;
  const [member, hold] = useState(opened);
  /** counts what has been asked and changed: an answer from before that is older than what shows */
  const latest = useRef(0);
  const learn = (news: Partial<Member>) => {
    latest.current++;
    hold((known) => ({ ...known, ...news }));
  };
  const look = async (): Promise<Answer<Member | undefined>> => {
    const asked = ++latest.current;
    const answer = await membersNow(group_id, [opened]);
    if (!answer?.success) return answer;
    const [found] = answer.data;
    // A colleague may have made the class just before.
    if (found?.class_id && !withClassName(found)?.class_name) {
      const classes = await dispatchAsync(HomeActions.getClassList({ group_id }));
      if (!classes?.success) return classes;
    }
    const now = found && withClassName(found);
    if (now && asked === latest.current) learn(now);
    return { success: true, data: now };
  };
  const follow = async () => {
    const screen = currentScreen();
    const answer = await look();
    if (answer?.success && !answer.data && screen.leave()) tellLeft();
    return answer;
  };
  useQuery(follow, { group_id, user_id }, { hears: CONCERNS, group_id });
  return { member, look, learn };
}
export type MemberNow = ReturnType<typeof useMemberNow>;
