import { HomeActions } from '#/actions';
import type { Change } from '#/actions/action';
import type { Member } from '#/domain/records';
import { TEACHER } from '#/domain/roles';
import { toast_success } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { put, select } from '#/session/session';
import { every } from '../flow';
import { changeOpenedCourse, openedCourse } from './openedCourse';

/** People may be members of several courses: only the list of the one that they were changed in follows. */
const changeMember = (group_id: string, change: Change<Member>) => {
  if (openedCourse(group_id)) put(HomeActions.setGroupMembers(change));
};

export const memberFlows = () => [
  every(HomeActions.getCourseConfig, {
    ask: () => HomeApi.groupConfig(),
    done: (config) => put(HomeActions.setCourseConfig(config)),
  }),
  every(HomeActions.getGroupMembers, {
    ofCourse: true,
    // The time keeps caches on the way from answering.
    ask: ({ group_id }) => HomeApi.queryMembers({ group_id, random: Date.now() }),
    done: (data) => put(HomeActions.setGroupMembers({ method: 'get', data })),
  }),
  every(HomeActions.updateGroupMember, {
    ask: (change) => HomeApi.updateMember(change),
    done: () => toast_success('修改成功'),
  }),
  every(HomeActions.updateMemberRole, {
    ask: ({ group_id, member_id, role, class_id }) => HomeApi.updateRole({ group_id, member_id, role, class_id }),
    done: (data, { group_id, member_id, role }) => {
      toast_success('设置成功');
      if (member_id === select(({ auth }) => auth.user.id))
        changeOpenedCourse(group_id, { role: data?.role ?? Number(role) });
      if (data) changeMember(group_id, { id: member_id, method: 'put', data });
      else put(HomeActions.getGroupMembers({ group_id }));
    },
  }),
  every(HomeActions.deleteGroupMember, {
    ask: ({ group_id, member_id }) => HomeApi.deleteMember({ group_id, member_id }),
    done: (_, { group_id, member_id }, screen) => {
      toast_success('移除成功');
      screen.close();
      changeMember(group_id, { id: member_id, method: 'delete' });
    },
  }),
  every(HomeActions.changeGroupCreator, {
    ask: ({ group_id, target_user_id }) => HomeApi.groupChangeCreator({ group_id, target_user_id }),
    done: (roles, { group_id }, screen) => {
      toast_success('课程转让成功');
      screen.close();
      const members = select(({ home }) => home.courseMembers);
      if (!roles) put(HomeActions.getGroupMembers({ group_id }));
      for (const { user_id, role } of roles ?? []) {
        const member = members.find((known) => known.user_id === user_id);
        if (member) changeMember(group_id, { id: user_id, method: 'put', data: { ...member, role } });
      }
      // Whoever hands a course over stays as one of its teachers.
      changeOpenedCourse(group_id, { role: TEACHER });
      put(HomeActions.getTeamCountNum());
    },
  }),
];
