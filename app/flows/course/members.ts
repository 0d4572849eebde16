/*
 * Loads and changes the members of a course. After a successful request the answer, or else what
 * was sent, goes into the member list by way of `changeMemberList`, which ignores courses other
 * than the current one. Where the user's own role or the owner changes, `changeCourse` updates the
 * course as well. An answer without the needed data leads to a reload of the members.
 */
import { HomeActions } from '#/actions';
import type { ListChange } from '#/actions/action';
import type { Member } from '#/domain/records';
import { TEACHER } from '#/domain/roles';
import { toast_success } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { dispatch, readState } from '#/session/session';
import { loads, takeEvery } from '../flow';
import { changeCourse, currentCourse } from './currentCourse';

/** The store only has the members of the current course, who may belong to other courses, too. */
const changeMemberList = (group_id: string, change: ListChange<Member>) => {
  // The user may have opened another course while the request was under way. Without this check
  // its list would get members of the old one.
  if (currentCourse(group_id)) dispatch(HomeActions.setGroupMembers(change));
};
/** Merges fields into a member, if they are in the list. */
export function updateMember(group_id: string, id: string, change: Partial<Member>) {
  // The whole member is written back, so a change of `role` alone keeps the nickname. Somebody who
  // isn't in the list is not added.
  const member = readState(({ home }) => home.courseMembers).find(({ user_id }) => user_id === id);
  if (member) changeMemberList(group_id, { id, method: 'put', data: { ...member, ...change } });
}

export const memberFlows = () => [
  loads(HomeActions.getCourseConfig, {
    request: () => HomeApi.groupConfig(),
    onSuccess: (config) => dispatch(HomeActions.setCourseConfig(config)),
  }),
  loads(HomeActions.getGroupMembers, {
    courseScoped: true,
    // The list belongs to the current course only, hence the flow is bound to it by
    // `courseScoped`.
    refetchIfChanged: ({ home }) => home.courseMembers,
    // `random` bypasses HTTP caches.
    request: ({ group_id }) => HomeApi.queryMembers({ group_id, random: Date.now() }),
    onSuccess: (data) => dispatch(HomeActions.setGroupMembers({ method: 'get', data })),
  }),
  takeEvery(HomeActions.updateGroupMember, {
    request: (change) => HomeApi.updateMember(change),
    onSuccess: (_, { group_id, member_id, ...change }) => {
      toast_success('修改成功');
      // After the request, since the list may have been reloaded meanwhile.
      updateMember(group_id, member_id, change);
    },
  }),
  takeEvery(HomeActions.updateMemberRole, {
    request: ({ group_id, member_id, role, class_id }) => HomeApi.updateRole({ group_id, member_id, role, class_id }),
    onSuccess: (data, { group_id, member_id, role }) => {
      toast_success('设置成功');
      // The user's own role is also kept in the course itself. This runs for courses that aren't
      // open, too, as `changeCourse` finds them in the lists. The sent role is a string, so '2'
      // becomes 2 if the answer has none.
      if (member_id === readState(({ auth }) => auth.user.id))
        changeCourse(group_id, (course) => ({ ...course, role: data?.role ?? Number(role) }));
      // The answer is the changed member. Without it the list is loaded again.
      if (data) changeMemberList(group_id, { id: member_id, method: 'put', data });
      else dispatch(HomeActions.getGroupMembers({ group_id }));
    },
  }),
  takeEvery(HomeActions.deleteGroupMember, {
    request: ({ group_id, member_id }) => HomeApi.deleteMember({ group_id, member_id }),
    onSuccess: (_, { group_id, member_id }, screen) => {
      toast_success('移除成功');
      screen.close();
      // Only after the server has accepted it, so a refused or lost request leaves the member in
      // the list.
      changeMemberList(group_id, { id: member_id, method: 'delete' });
    },
  }),
  takeEvery(HomeActions.changeGroupCreator, {
    request: ({ group_id, target_user_id }) => HomeApi.groupChangeCreator({ group_id, target_user_id }),
    onSuccess: (roles, { group_id, target_user_id }, screen) => {
      toast_success('课程转让成功');
      screen.close();
      if (!roles) dispatch(HomeActions.getGroupMembers({ group_id }));
      // The answer names those whose role has changed, for example 1002 with 3 and 1001 with 4. An
      // empty answer skips the loop, and the reload above brings the roles.
      for (const { user_id, role } of roles ?? []) updateMember(group_id, user_id, { role });
      // The previous owner stays in the course as a teacher.
      changeCourse(group_id, (course) => ({ ...course, role: TEACHER, creator: target_user_id }));
      // The course now counts among those the user teaches, not those they own.
      dispatch(HomeActions.getTeamCountNum());
    },
  }),
];
