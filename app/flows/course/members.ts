import { HomeActions } from '#/actions';
import type { Change } from '#/actions/action';
import type { Member } from '#/domain/records';
import { TEACHER } from '#/domain/roles';
import { toast_success } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { dispatch, readState } from '#/session/session';
import { loads, takeEvery } from '../flow';
import { changeCourse, openedCourse } from './openedCourse';

/** People may be members of several courses: only the list of the one that they were changed in follows. */
const changeMember = (group_id: string, change: Change<Member>) => {
  if (openedCourse(group_id)) dispatch(HomeActions.setGroupMembers(change));
};
/** The same for some fields of a member who is in the list. */
export function updateMember(group_id: string, id: string, change: Partial<Member>) {
  const member = readState(({ home }) => home.courseMembers).find(({ user_id }) => user_id === id);
  if (member) changeMember(group_id, { id, method: 'put', data: { ...member, ...change } });
}

export const memberFlows = () => [
  loads(HomeActions.getCourseConfig, {
    ask: () => HomeApi.groupConfig(),
    done: (config) => dispatch(HomeActions.setCourseConfig(config)),
  }),
  loads(HomeActions.getGroupMembers, {
    ofCourse: true,
    held: ({ home }) => home.courseMembers,
    // The time keeps caches on the way from answering.
    ask: ({ group_id }) => HomeApi.queryMembers({ group_id, random: Date.now() }),
    done: (data) => dispatch(HomeActions.setGroupMembers({ method: 'get', data })),
  }),
  takeEvery(HomeActions.updateGroupMember, {
    ask: (change) => HomeApi.updateMember(change),
    done: (_, { group_id, member_id, ...change }) => {
      toast_success('修改成功');
      // The list may have been loaded just before.
      updateMember(group_id, member_id, change);
    },
  }),
  takeEvery(HomeActions.updateMemberRole, {
    ask: ({ group_id, member_id, role, class_id }) => HomeApi.updateRole({ group_id, member_id, role, class_id }),
    done: (data, { group_id, member_id, role }) => {
      toast_success('设置成功');
      if (member_id === readState(({ auth }) => auth.user.id))
        changeCourse(group_id, (course) => ({ ...course, role: data?.role ?? Number(role) }));
      if (data) changeMember(group_id, { id: member_id, method: 'put', data });
      else dispatch(HomeActions.getGroupMembers({ group_id }));
    },
  }),
  takeEvery(HomeActions.deleteGroupMember, {
    ask: ({ group_id, member_id }) => HomeApi.deleteMember({ group_id, member_id }),
    done: (_, { group_id, member_id }, screen) => {
      toast_success('移除成功');
      screen.close();
      changeMember(group_id, { id: member_id, method: 'delete' });
    },
  }),
  takeEvery(HomeActions.changeGroupCreator, {
    ask: ({ group_id, target_user_id }) => HomeApi.groupChangeCreator({ group_id, target_user_id }),
    done: (roles, { group_id, target_user_id }, screen) => {
      toast_success('课程转让成功');
      screen.close();
      if (!roles) dispatch(HomeActions.getGroupMembers({ group_id }));
      for (const { user_id, role } of roles ?? []) updateMember(group_id, user_id, { role });
      // Whoever hands a course over stays as one of its teachers.
      changeCourse(group_id, (course) => ({ ...course, role: TEACHER, creator: target_user_id }));
      dispatch(HomeActions.getTeamCountNum());
    },
  }),
];
