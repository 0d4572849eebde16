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

const PAGE_SIZE = 20;

/** The members of a MOOC course, or of one class of it. There may be many: they come in pages, and the school searches. */
export default function CourseMoocMemberPage({ route }: NativeStackScreenProps<Routes, 'courseMoocMember'>) {
  const { class_id = '' } = route.params.item;
  const group_id = useSelector(({ home }: RootState) => home.currentTeam.id ?? '');
  const classes = useSelector(({ home }: RootState) => home.courseClassList);
  const [keyword, setKeyword] = useState('');
  const [found, setFound] = useState({ keyword, members: [] as Member[] });

  const loadPage = async (page: number, page_size = PAGE_SIZE) => {
    const [members, names] = await Promise.all([
      HomeApi.queryMoocMembers({ group_id, class_id, keyword, page, page_size, name: '', student_number: '' }),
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
  useReturn(async () => {
    if (pager.busy || pager.failed) return;
    // As much as is shown, in one piece: nobody loses the place.
    const answer = await loadPage(1, PAGE_SIZE * Math.max(1, Math.ceil(found.members.length / PAGE_SIZE)));
    // Another page may have come meanwhile, or another search.
    if (answer?.success) setFound((now) => (now === found ? { keyword, members: answer.data.data } : now));
  });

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
