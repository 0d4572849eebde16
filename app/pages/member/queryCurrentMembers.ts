import { MOOC } from '#/domain/courses';
import type { Member } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { findInPages } from '#/net/findInPages';
import { mapData } from '#/net/response';
import { readState } from '#/session/session';

/**
 * Loads the current records of some members of the current course, without those who have left. MOOC courses list members
 * in pages.
 */
export function queryCurrentMembers(group_id: string, people: Pick<Member, 'user_id' | 'student_number'>[]) {
  const ids = new Set(people.map(({ user_id }) => user_id));
  const isWanted = ({ user_id }: Member) => ids.has(user_id);
  if (readState(({ home }) => home.course.course_property) !== MOOC)
    return mapData(HomeApi.queryMembers({ group_id, random: Date.now() }), (members) => members.filter(isWanted));
  const student_number = (people.length === 1 && people[0]?.student_number) || '';
  const among = { group_id, student_number, class_id: '', name: '', keyword: '', page_size: 200 };
  return findInPages((page) => HomeApi.queryMoocMembers({ ...among, page }), isWanted, ids.size);
}
