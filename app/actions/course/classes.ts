/*
 * Defines the actions for the teaching classes of a course and their members. Requests name the
 * course by `group_id`; `setClassList` changes a list by its `method`, while `setClassMemberList`
 * carries members under one parent's id.
 */
import type { Member, TeachingClass } from '#/domain/records';
import { action, type Keyed, type ListChange } from '../action';

/** Teaching classes of a course. */
export const classActions = {
  getClassList: action<{ group_id: string }>('GROUP_CLASS_LIST'),
  setClassList: action<ListChange<TeachingClass>>('GROUP_SET_CLASS_LIST'),
  createClass: action<{ group_id: string; class_name: string }>('GROUP_CREATE_CLASS'),
  updateClass: action<{ group_id: string; class_id: string; class_name: string }>('GROUP_UPDATE_CLASS'),
  deleteClass: action<{ group_id: string; class_id: string }>('GROUP_DELETE_CLASS'),
  getClassMemberList: action<{ group_id: string; class_id: string }>('GROUP_CLASS_MEMBER_LIST'),
  setClassMemberList: action<Keyed<Member>>('GROUP_SET_CLASS_MEMBER_LIST'),
  moveMemberToClass: action<{
    group_id: string;
    /**
     * May be left out, unlike `to_class_id`: a move need not name a class that the members leave.
     */
    class_id?: string;
    to_class_id: string;
    user_ids: string[];
  }>('GROUP_MOVE_MEMBER_TO_CLASS'),
};
