import { HomeActions } from '#/actions';
import type { Change } from '#/actions/action';
import type { Member } from '#/domain/records';
import { CREATOR, TEACHER } from '#/domain/roles';
import { toast_success } from '#/feedback/toast';

import { type Answer, doneAnyway } from '#/net/answer';
import { HomeApi } from '#/net/api';
import { put, select } from '#/session/session';
import { membersNow } from '../courseCalls';

import { every, loads } from '../flow';
import { changeCourse, openedCourse } from './openedCourse';

/** People may be members of several courses: only the list of the one that they were changed in follows. */
const changeMember = (group_id: string, change: Change<Member>) => {
  if (openedCourse(group_id)) put(HomeActions.setGroupMembers(change));
};
/** The same for some fields of a member who is in the list. */
export function updateMember(group_id: string, id: string, change: Partial<Member>) {
  const member = select(({ home }) => home.courseMembers).find(({ user_id }) => user_id === id);
  if (member) changeMember(group_id, { id, method: 'put', data: { ...member, ...change } });
}

type Place = { group_id: string; member_id: string };
/** Asks for a change of a member, and looks whether it was made where the school has not accepted it. */
const changed = <Data>(
  asked: Promise<Answer<Data | undefined>>,
  { group_id, member_id }: Place,
  isMade: (member?: Member) => boolean,
) =>
  doneAnyway(
    asked,
    () => membersNow(group_id, [{ user_id: member_id }]),
    ([member]) => isMade(member),
  );

export const memberFlows = () => [
  loads(HomeActions.getCourseConfig, {
    ask: () => HomeApi.groupConfig(),
    done: (config) => put(HomeActions.setCourseConfig(config)),
  }),
  loads(HomeActions.getGroupMembers, {
    ofCourse: true,
    held: ({ home }) => home.courseMembers,
    // The time keeps caches on the way from answering.
    ask: ({ group_id }) => HomeApi.queryMembers({ group_id, random: Date.now() }),
    done: (data) => put(HomeActions.setGroupMembers({ method: 'get', data })),
  }),
  every(HomeActions.updateGroupMember, {
    ask: (change) =>
      changed(HomeApi.updateMember(change), change, (now) => {
        const { nickname = now?.nickname, ban = now?.ban } = change;
        return now !== undefined && now.nickname === nickname && now.ban === ban;
      }),
    done: (_, { group_id, member_id, ...change }) => {
      toast_success('修改成功');
      // The list may have been loaded just before.
      updateMember(group_id, member_id, change);
    },
  }),
  every(HomeActions.updateMemberRole, {
    ask: ({ group_id, member_id, role, class_id }) =>
      changed(
        HomeApi.updateRole({ group_id, member_id, role, class_id }),
        { group_id, member_id },
        (now) => now?.role === Number(role) && now.class_id === (class_id ?? now.class_id),
      ),
    done: (data, { group_id, member_id, role }) => {
      toast_success('设置成功');
      if (member_id === select(({ auth }) => auth.user.id))
        changeCourse(group_id, (course) => ({ ...course, role: data?.role ?? Number(role) }));
      if (data) changeMember(group_id, { id: member_id, method: 'put', data });
      else put(HomeActions.getGroupMembers({ group_id }));
    },
  }),
  every(HomeActions.deleteGroupMember, {
    ask: ({ group_id, member_id }) =>
      changed(HomeApi.deleteMember({ group_id, member_id }), { group_id, member_id }, (now) => !now),
    done: (_, { group_id, member_id }, screen) => {
      toast_success('移除成功');
      screen.close();
      changeMember(group_id, { id: member_id, method: 'delete' });
    },
  }),
  every(HomeActions.changeGroupCreator, {
    ask: ({ group_id, target_user_id }) =>
      changed(
        HomeApi.groupChangeCreator({ group_id, target_user_id }),
        { group_id, member_id: target_user_id },
        (now) => now?.role === CREATOR,
      ),
    done: (roles, { group_id, target_user_id }, screen) => {
      toast_success('课程转让成功');
      screen.close();
      if (!roles) put(HomeActions.getGroupMembers({ group_id }));
      for (const { user_id, role } of roles ?? []) updateMember(group_id, user_id, { role });
      // Whoever hands a course over stays as one of its teachers.
      changeCourse(group_id, (course) => ({ ...course, role: TEACHER, creator: target_user_id }));
      put(HomeActions.getTeamCountNum());
    },
  }),
];
