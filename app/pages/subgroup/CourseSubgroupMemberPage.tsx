/*
 * Lists the members of a grouping schema one group at a time, with a text search and, for
 * teachers, selection. One query loads the whole roster, and the open tab, the search text and the
 * selection then narrow it without another request. The tab is kept as an id and looked up in the
 * roster on each render, so a reload brings fresh members into the open group. Changes made
 * through RosterActions come back by refreshing the same query.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { sizes } from '#/assets/theme';
import { BAR_TYPE, Header, HeaderText, PageContainer, ScrollSelectBar, SearchBar, useQuery } from '#/components';
import { findMembers } from '#/domain/members';
import { type Member, PEOPLE_EVENTS, SUBGROUP_EVENTS } from '#/domain/records';
import { judgeRoleHasCourseOperationWeight } from '#/domain/roles';
import { MemberList } from '#/parts/member/MemberList';
import { useMemberSelection } from '#/parts/member/useMemberSelection';
import type { Routes } from '#/session/routes';
import type { RootState } from '#/state';
import { userRoleSelector } from '#/state/selectors';
import { RosterActions } from './RosterActions';
import { loadRoster, UNGROUPED } from './roster';

/**
 * The trim removes the space left over when one part is missing: without a number the text is just
 * the class name, and without both it is empty. The defaults apply to undefined, not to null.
 */
const memberText = ({ student_number = '', class_name = '' }: Member) => `${student_number} ${class_name}`.trim();

/** The members of a schema by group. Teachers can move them to another group. */
export default function CourseSubgroupMemberPage({ route }: NativeStackScreenProps<Routes, 'courseGroupMember'>) {
  const { item } = route.params;
  const { id: subgroup_schemas_id, group_id } = item;
  // Prefers the schema in the store, so a changed title or lock shows here, and falls back to the
  // route's item while the store lacks it.
  const schema = useSelector(({ home }: RootState) => home.subgroupSchemaList.find(({ id }) => id === item.id)) ?? item;
  const mayEdit = judgeRoleHasCourseOperationWeight(useSelector(userRoleSelector));
  const roster = useQuery(
    loadRoster,
    { group_id, subgroup_schemas_id },
    { group_id, staleOn: [...SUBGROUP_EVENTS, ...PEOPLE_EVENTS] },
  );
  const [tab, setTab] = useState(UNGROUPED.id);
  const [text, setText] = useState('');

  const groups = roster.data ?? [];
  // Before the roster has loaded there are no groups, so the UNGROUPED constant stands in and the
  // list is empty.
  const shownGroup = groups.find(({ id }) => id === tab) ?? UNGROUPED;
  const members = shownGroup.members ?? [];
  const listed = findMembers(members, text, ['nickname', 'class_name', 'student_number']);
  // The selection gets the members of the whole group, not the search results, so typing in the
  // search does not change what it works on.
  const selection = useMemberSelection({ members, refresh: roster.refresh });
  const { ids, isSelecting, select } = selection;

  // Clears the selection along with the switch, so ids picked in one group are not moved or
  // removed as members of another. It is also called while rendering, when the open group has
  // vanished. That ends after one extra pass, because the tab then equals the id of the UNGROUPED
  // fallback.
  const openTab = (group: string) => {
    setTab(group);
    select([]);
  };
  // Another teacher may have deleted the group.
  if (roster.data && tab !== shownGroup.id) openTab(UNGROUPED.id);
  // With 10 rows listed and 3 selected, all 10 become selected; with 10 selected, the selection is
  // emptied. A search that leaves 4 rows makes the comparison 10 to 4, so those 4 replace the
  // selection.
  const toggleAll = () => select(ids.length === listed.length ? [] : listed.map(({ user_id }) => user_id));

  return (
    <PageContainer>
      <Header title={`[${schema.title ?? ''}]分组名单`}>
        {mayEdit &&
          (isSelecting ? (
            <HeaderText text="全选" onPress={toggleAll} />
          ) : (
            <HeaderText text="选择" onPress={selection.start} />
          ))}
      </Header>
      <View style={styles.top}>
        <SearchBar placeholder="搜索姓名/学号/班级" onChange={setText} />
        <ScrollSelectBar
          source={groups.map(({ id, group_name = '', members = [] }, key) => ({
            key,
            id,
            title: `${group_name}（${members.length}）`,
          }))}
          selectedIndex={groups.indexOf(shownGroup)}
          onSelect={({ id }) => openTab(id)}
          {...BAR_TYPE.BLUE}
          spaceDistance={16}
        />
      </View>
      <MemberList
        rows={listed}
        filterKey={`${shownGroup.id} ${text}`}
        pager={roster}
        text={memberText}
        showRole={false}
        chosen={isSelecting ? ids : undefined}
        onPress={isSelecting ? selection.toggle : undefined}
      />
      {mayEdit && roster.data && (
        <RosterActions schema={schema} pager={roster} groups={groups} shownGroup={shownGroup} selection={selection} />
      )}
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  top: { paddingHorizontal: sizes.WarpRowDistance, paddingTop: 8, gap: 4 },
});
