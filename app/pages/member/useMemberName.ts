import { useRef, useState } from 'react';
import { HomeActions } from '#/actions';
import { useAnswer, useSavedText } from '#/components';
import { type Member, PEOPLE_EVENTS } from '#/domain/records';
import { ensure } from '#/feedback/checks';
import { toast_info } from '#/feedback/toast';
import { memberNow } from '#/flows/courseCalls';
import { withData } from '#/net/answer';
import { currentScreen } from '#/session/navigation';
import { ask } from '#/session/session';

export const tellLeft = () => toast_info('该成员已不在课程中');

/** What a member is called, for the field that changes it. The page of somebody who has left the course closes. */
export function useMemberName({ user_id: member_id, group_id = '', student_number, nickname = '' }: Member) {
  const [held, hold] = useState(nickname);
  /** counts what has been asked and saved: an answer from before that is older than what shows */
  const latest = useRef(0);
  const look = () => {
    const asked = ++latest.current;
    return withData(memberNow({ group_id, user_id: member_id, student_number }), (member) => {
      if (member?.nickname !== undefined && asked === latest.current) hold(member.nickname);
      return member && (member.nickname ?? '');
    });
  };
  const follow = async () => {
    const screen = currentScreen();
    const answer = await look();
    if (answer?.success && answer.data === undefined && screen.leave()) tellLeft();
    return answer;
  };
  useAnswer(follow, { group_id, member_id }, { fresh: true, hears: PEOPLE_EVENTS, group_id });
  return useSavedText({
    held,
    label: '姓名',
    fits: (name) => ensure(name.trim() !== '', '姓名不能为空'),
    look,
    gone: tellLeft,
    async save(name) {
      const answer = await ask(HomeActions.updateGroupMember({ group_id, member_id, nickname: name }));
      latest.current++;
      if (answer?.success) hold(name);
      return answer;
    },
  });
}
