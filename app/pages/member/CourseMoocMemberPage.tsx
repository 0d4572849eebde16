import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useMemo, useState } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { usePages } from '#/components';
import { withClassNames } from '#/domain/members';
import { sortMemberByRule } from '#/domain/roles';
import { withData } from '#/net/answer';
import { HomeApi } from '#/net/api';
import type { Routes } from '#/session/routes';
import { ask } from '#/session/session';
import type { RootState } from '#/state';
import { MemberPage } from './MemberPage';

/** The members of a MOOC course, or of one class of it. There may be many: they come in pages, and the school searches. */
export default function CourseMoocMemberPage({ route }: NativeStackScreenProps<Routes, 'courseMoocMember'>) {
  const { class_id = '' } = route.params.item;
  const group_id = useSelector(({ home }: RootState) => home.course.id ?? '');
  const classes = useSelector(({ home }: RootState) => home.courseClassList);
  const [keyword, setKeyword] = useState('');

  const loadPage = async (page: number, page_size: number) => {
    const asked = { group_id, class_id, keyword, page, page_size, name: '', student_number: '' };
    const [members, names] = await Promise.all([
      withData(HomeApi.queryMoocMembers(asked), ({ data }) => ({ records: data })),
      page === 1 ? ask(HomeActions.getClassList({ group_id })) : undefined,
    ]);
    return page > 1 || names?.success ? members : names;
  };
  const { rows, filter, pager } = usePages(loadPage, { size: 20, idOf: ({ user_id }) => user_id, filter: keyword });
  const members = useMemo(() => sortMemberByRule(withClassNames(rows, classes)), [rows, classes]);
  return (
    <MemberPage
      place={{ ...route.params, group_id }}
      members={members}
      search={filter}
      listed={members}
      inPages
      pager={pager}
      onSearch={setKeyword}
    />
  );
}
