/*
 * Lists the members of one sub-group, with removal by long press and a button for adding more. One
 * query fills two parts of the store: the members of the course and the members of the sub-group.
 * The rows are joined from both, so a later change to a name or role in the course list shows here
 * without loading the sub-group again.
 */
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { baseStyles, colors } from '#/assets/theme';
import { IconButton, useQuery } from '#/components';
import { numberLine } from '#/domain/members';
import { type SubgroupMember as Membership, PEOPLE_EVENTS, type Subgroup } from '#/domain/records';
import { judgeRoleHasCourseOperationWeight, judgeRoleIsSpecial, sortMemberByRule } from '#/domain/roles';
import { FREE } from '#/domain/subgroups';
import { confirmRemoval } from '#/feedback/dialog';
import { dispatchWithSpinner } from '#/feedback/toast';
import { getOrLoadMembers } from '#/flows/course/people';
import { MemberList } from '#/parts/member/MemberList';
import { push } from '#/session/navigation';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { userRoleSelector } from '#/state/selectors';

/**
 * One shared array, so the selector returns the same reference while nothing is loaded. A new []
 * each time would cause needless renders and make the memo below recompute.
 */
const NO_MEMBERS: Membership[] = [];
/** Also loads the members of the course, since those of a sub-group may lack names and roles. */
async function loadMembers(subgroup: { group_id: string; subgroup_id: string }) {
  // Both requests start at once, since neither needs the other's result.
  const [people, answer] = await Promise.all([
    getOrLoadMembers(subgroup.group_id),
    dispatchAsync(HomeActions.getMembersInSubgroup(subgroup)),
  ]);
  // Truthy just when both loads gave a result. An empty member array still counts as loaded,
  // because arrays are truthy.
  return people && answer;
}

/** The members of a sub-group. */
export function SubgroupMember({ subgroup }: { subgroup: Subgroup }) {
  const { id: subgroup_id, group_id, subgroup_schemas_id: schema_id, creator_id, type } = subgroup;
  const courseMembers = useSelector(({ home }: RootState) => home.courseMembers);
  const inGroup = useSelector(
    ({ home }: RootState) => home.subgroupMembers.find(({ id }) => id === subgroup_id)?.data ?? NO_MEMBERS,
  );
  const userId = useSelector(({ auth }: RootState) => auth.user.id);
  const role = useSelector(userRoleSelector);
  const isOperator = judgeRoleHasCourseOperationWeight(role);
  // In a free grouping everyone may add members except the special roles; otherwise it takes an
  // operator or the creator of the group. An ordinary student who created a group in another type
  // of schema thus sees the button, and their classmates do not.
  const mayAdd = type === FREE ? !judgeRoleIsSpecial(role) : isOperator || creator_id === userId;
  const pager = useQuery(loadMembers, { group_id, subgroup_id }, { staleOn: PEOPLE_EVENTS, group_id });

  const members = useMemo(() => {
    // The map avoids a search through the whole course for each row. The course's values are
    // spread last and win: a row with role 1 and a course record with role 2 gives 2. Someone who
    // is missing from the course list keeps the sub-group's own values, as spreading undefined
    // adds nothing.
    const courseMembersById = new Map(courseMembers.map((member) => [member.user_id, member]));
    // Events only update the names and roles of the course's members.
    return sortMemberByRule(inGroup.map((member) => ({ ...member, ...courseMembersById.get(member.user_id) })));
  }, [courseMembers, inGroup]);

  // Asks first, because leaving the group affects the member's results in it. The request is
  // dispatched from the confirm callback, so cancelling sends nothing.
  const remove = (user_id: string) =>
    confirmRemoval('提示', '将该成员移出小组，会对其在小组中的成绩造成影响，请确认是否继续？', () =>
      dispatchWithSpinner(HomeActions.deleteMemberFromSubgroup({ group_id, schema_id, subgroup_id, user_id })),
    );

  return (
    <>
      <MemberList
        showPresence
        rows={members}
        pager={pager}
        text={numberLine}
        onLongPress={isOperator ? ({ user_id }) => remove(user_id) : undefined}
      />
      {mayAdd && (
        <View style={styles.corner}>
          <IconButton
            icon="add"
            label="添加小组成员"
            size={28}
            color={colors.WHITE}
            hitSlop={0}
            style={styles.add}
            onPress={() => push('courseSubMemberAdd', { item: subgroup, title: '添加小组成员' })}
          />
        </View>
      )}
    </>
  );
}

/**
 * The corner is positioned absolutely, so the button floats over the list and takes no room from
 * it. The radius of 26 is half of 52, which makes it a circle.
 */
const styles = StyleSheet.create({
  corner: { position: 'absolute', right: 16, bottom: 24 },
  add: {
    ...baseStyles.row_hc_vc,
    width: 52,
    height: 52,
    borderRadius: 26,
    backgroundColor: colors.BLUE,
    boxShadow: '0 2px 6px rgba(0, 0, 0, 0.25)',
  },
});
