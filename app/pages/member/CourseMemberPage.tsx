import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useMemo, useState } from 'react';
import { useSelector } from 'react-redux';
import { useAnswer } from '#/components';
import { findMembers } from '#/domain/members';
import { sortMemberByRule } from '#/domain/roles';
import { loadMembers } from '#/parts/member/loadMembers';
import type { Routes } from '#/session/routes';
import type { RootState } from '#/state';
import { classMembersSelector } from '#/state/selectors';
import { MemberPage } from './MemberPage';

/** The members of the open course, or the students of one class. They are in the store as a whole. */
export default function CourseMemberPage({ route }: NativeStackScreenProps<Routes, 'courseMember'>) {
  const group_id = useSelector(({ home }: RootState) => home.course.id ?? '');
  const found = useSelector((state: RootState) => classMembersSelector(state, { route }));
  const members = useMemo(() => sortMemberByRule(found), [found]);
  const pager = useAnswer(loadMembers, { group_id }, { fresh: true });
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
