/*
 * Lists the members of a MOOC or one of its classes, a page at a time, and lets the server do the
 * search. The search text goes into each request and is also the filter of the paged query. Loaded
 * rows get their class names from the store, then an order that keeps shown members in place, and
 * end up in MemberPage. Selecting everybody takes another path: loadAll fetches all matches
 * without touching the paged rows.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useEffect, useMemo, useRef, useState } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { usePagedQuery } from '#/components';
import { withClassNames } from '#/domain/members';
import { appendPage } from '#/domain/paging';
import type { Member } from '#/domain/records';
import { sortMemberByRule } from '#/domain/roles';
import { HomeApi } from '#/net/api';
import { mapData } from '#/net/response';
import { useCourseId } from '#/parts/course/useCourseId';
import type { Routes } from '#/session/routes';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { MemberPage } from './MemberPage';

const PAGE_SIZE = 20;
const idOf = ({ user_id }: Member) => user_id;

/** Members stay where they were shown first, since the list would scroll after one that moves. New ones come last. */
function useInOrder(members: Member[], startsOver: boolean) {
  // Only ids are kept, so a member who stays in place still shows the newest data. It is a ref
  // because writing it must not cause another render.
  const shown = useRef<string[]>([]);
  const ordered = useMemo(() => {
    // With b, a shown and a, b, c loaded, known is b, a and the result is b, a, c. An id that is
    // no longer loaded yields an empty array, which flatMap drops.
    const byId = new Map(members.map((member) => [idOf(member), member]));
    const known = shown.current.flatMap((id) => byId.get(id) ?? []);
    return appendPage(known, sortMemberByRule(members), idOf);
  }, [members]);
  // Runs after the render, so the memo above still reads the previous order. Clearing it while the
  // list starts over lets the next members be sorted from scratch.
  useEffect(() => {
    shown.current = startsOver ? [] : ordered.map(idOf);
  }, [ordered, startsOver]);
  return ordered;
}

/** The members of a MOOC, or of one of its classes. There may be many, so the server pages and searches them. */
export default function CourseMoocMemberPage({ route }: NativeStackScreenProps<Routes, 'courseMoocMember'>) {
  const { class_id = '' } = route.params.item;
  const group_id = useCourseId();
  const classes = useSelector(({ home }: RootState) => home.courseClassList);
  const [keyword, setKeyword] = useState('');

  // Both loaders use this, so loading everybody applies the same class and keyword as the visible
  // list.
  const queryPage = (page: number, page_size: number) =>
    HomeApi.queryMoocMembers({ group_id, class_id, keyword, page, page_size, name: '', student_number: '' });
  // The first page also reloads the classes, at the same time, since the rows take their class
  // names from the store.
  const loadPage = async (page: number, page_size: number) => {
    const [members, names] = await Promise.all([
      mapData(queryPage(page, page_size), ({ data, count }) => ({ records: data, total: count })),
      page === 1 ? dispatchAsync(HomeActions.getClassList({ group_id })) : undefined,
    ]);
    // If the classes fail on page 1, their failed answer stands for the whole page, so the query
    // doesn't take the page as loaded. Later pages depend on the members alone.
    return page > 1 || names?.success ? members : names;
  };
  /** Loads pages until one has no new members, since the server may limit the size of a page. */
  const loadAll = async (known: Member[] = [], page = 1): Promise<Member[] | undefined> => {
    const answer = await queryPage(page, 200);
    // One failed page gives up the whole result, so a caller gets undefined and not a partial
    // list.
    if (!answer?.success) return;
    const all = appendPage(known, answer.data.data, idOf);
    // If the server gave 100 at a time for 250 members, the total would grow to 100, 200 and 250,
    // and page 4 would add nobody and end it.
    return all.length === known.length ? all : loadAll(all, page + 1);
  };
  const { rows, filter, pager } = usePagedQuery(loadPage, { size: PAGE_SIZE, idOf, filter: keyword });
  const named = useMemo(() => withClassNames(rows, classes), [rows, classes]);
  // While the two differ, the rows still belong to the earlier search, and their order must not
  // carry over to the new one.
  const isOtherSearch = filter !== keyword;
  const members = useInOrder(named, pager.refreshing || isOtherSearch);
  return (
    <MemberPage
      place={{ ...route.params, group_id }}
      members={members}
      search={filter}
      listed={members}
      loadAll={() => loadAll()}
      pager={pager}
      onSearch={setKeyword}
    />
  );
}
