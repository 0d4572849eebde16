import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useMemo, useState } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { usePager, useReturn } from '#/components';
import { withClassNames } from '#/domain/members';
import { withPage } from '#/domain/pages';
import type { Member } from '#/domain/records';
import { sortMemberByRule } from '#/domain/roles';
import { HomeApi } from '#/net/api';
import type { Routes } from '#/session/routes';
import { ask } from '#/session/session';
import type { RootState } from '#/state';
import { MemberPage } from './MemberPage';

/** The members of a MOOC course, or of one class of it. There may be many: they come in pages, and the school searches. */
export default function CourseMoocMemberPage({ route }: NativeStackScreenProps<Routes, 'courseMoocMember'>) {
  const { class_id = '' } = route.params.item;
  const group_id = useSelector(({ home }: RootState) => home.currentTeam.id ?? '');
  const classes = useSelector(({ home }: RootState) => home.courseClassList);
  const [keyword, setKeyword] = useState('');
  const [found, setFound] = useState({ keyword, members: [] as Member[] });

  const loadPage = async (page: number) => {
    const [members, names] = await Promise.all([
      HomeApi.queryMoocMembers({ group_id, class_id, keyword, page, page_size: 20, name: '', student_number: '' }),
      page === 1 ? ask(HomeActions.getClassList({ group_id })) : undefined,
    ]);
    return page > 1 || names?.success ? members : names;
  };
  const pager = usePager(loadPage, keyword, ({ data }, page) =>
    setFound(({ members }) => ({
      keyword,
      members: page === 1 ? data : withPage(members, data, ({ user_id }) => user_id),
    })),
  );
  useReturn(pager.refresh);

  const members = useMemo(() => sortMemberByRule(withClassNames(found.members, classes)), [found, classes]);
  return (
    <MemberPage
      place={{ ...route.params, group_id }}
      members={members}
      listed={members}
      inPages={{ isSearched: found.keyword !== '' }}
      pager={pager}
      onSearch={setKeyword}
    />
  );
}
