import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useEffect, useMemo, useRef, useState } from 'react';
import { useSelector } from 'react-redux';
import { useQuery } from '#/components';
import { findMembers } from '#/domain/members';
import type { Member } from '#/domain/records';
import { sortMemberByRule } from '#/domain/roles';
import { useCourseId } from '#/parts/course/useCourseId';
import { loadMembers } from '#/parts/member/loadMembers';
import type { Routes } from '#/session/routes';
import type { RootState } from '#/state';
import { classMembersSelector } from '#/state/selectors';
import { MemberPage } from './MemberPage';

/** Members who come online while the list is shown keep their place: if rows moved, a tap could hit the wrong one. */
function useSorted(found: Member[], isLoading: boolean) {
  const firstSeen = useRef(new Map<string, Member>());
  const members = useMemo(() => sortMemberByRule(found, firstSeen.current), [found]);
  useEffect(() => {
    if (isLoading) firstSeen.current.clear();
    else
      for (const member of members)
        if (!firstSeen.current.has(member.user_id)) firstSeen.current.set(member.user_id, member);
  }, [members, isLoading]);
  return members;
}

/** The members of the current course, or the students of one class. The store has all of them. */
export default function CourseMemberPage({ route }: NativeStackScreenProps<Routes, 'courseMember'>) {
  const group_id = useCourseId();
  const found = useSelector((state: RootState) => classMembersSelector(state, { route }));
  const pager = useQuery(loadMembers, { group_id });
  const members = useSorted(found, pager.busy);
  const [text, setText] = useState('');
  return (
    <MemberPage
      place={{ ...route.params, group_id }}
      members={members}
      search={text}
      listed={findMembers(members, text, ['nickname', 'student_number'])}
      pager={pager}
      onSearch={setText}
    />
  );
}
