/*
 * Describes the requests that create, rename, delete and list the classes of a course and move
 * members between them. Renaming and deleting share one path and differ only in the verb. A name
 * after a colon in a path is also a field of that request's type, so the two must be renamed
 * together.
 */
import { list, record, text } from '#/domain/read';
import { Member, TeachingClass } from '#/domain/records';
import { service } from '../../endpoint';

const inner = service('baseApi_inner');

/** Teaching classes. */
export const classApi = {
  groupClass: inner.post<{ group_id: string; class_name: string }>('group/class').mayGive(TeachingClass),
  updateClass: inner
    .put<{ group_id: string; class_id: string; class_name: string }>('group/class/:class_id')
    .mayGive(record({}, { class_name: text })),
  deleteClass: inner.del<{ group_id: string; class_id: string }>('group/class/:class_id'),
  groupClassList: inner.get<{ group_id: string }>('group/class/list/:group_id').gives(list(TeachingClass)),
  groupClassMember: inner
    .get<{ group_id: string; class_id: string }>('group/class/member/:class_id')
    .gives(list(Member)),
  memberMoveToClass: inner.post<{ group_id: string; to_class_id: string; user_ids: string[] }>('group/member/to_class'),
};
