import type { Member, TeachingClass } from '#/domain/records';
import { service } from '../../endpoint';

const inner = service('baseApi_inner');

/** Teaching classes. */
export const classApi = {
  groupClass: inner.post<{ group_id: string; class_name: string }, TeachingClass>('group/class'),
  updateClass: inner.put<{ group_id: string; class_id: string; class_name: string }, TeachingClass>(
    'group/class/:class_id',
  ),
  deleteClass: inner.del<{ group_id: string; class_id: string }>('group/class/:class_id'),
  groupClassList: inner.get<{ group_id: string }, TeachingClass[]>('group/class/list/:group_id'),
  groupClassMember: inner.get<{ group_id: string; class_id: string }, Member[]>('group/class/member/:class_id'),
  memberMoveToClass: inner.post<{ group_id: string; to_class_id: string; user_ids: string[] }>('group/member/to_class'),
};
