import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { sizes } from '#/assets/theme';
import {
  BAR_TYPE,
  BarButton,
  BottomBar,
  BUTTON_TYPE,
  Header,
  HeaderText,
  PageContainer,
  ScrollSelectBar,
  SearchBar,
  useQuery,
  useSubmit,
} from '#/components';
import { findMembers } from '#/domain/members';
import { type Member, PEOPLE_EVENTS, SUBGROUP_EVENTS } from '#/domain/records';
import { judgeRoleHasCourseOperationWeight } from '#/domain/roles';
import { judgeGroupIsEnd } from '#/feedback/courses';
import { confirmRemoval } from '#/feedback/dialog';
import { toast_info, toast_success } from '#/feedback/toast';
import { addSubgroup } from '#/flows/course/subgroups';
import { HomeApi } from '#/net/api';
import type { ApiResponse } from '#/net/response';
import { toggled } from '#/parts/choice/selection';
import { MemberList } from '#/parts/member/MemberList';
import { MoveMemberModal } from '#/parts/member/MoveMemberModal';
import type { Routes } from '#/session/routes';
import type { RootState } from '#/state';
import { userRoleSelector } from '#/state/selectors';
import { newSubgroup } from './newSubgroup';
import { loadRoster, UNGROUPED } from './roster';

/** A selection only contains members of one group. */
const NO_SELECTION = { group: UNGROUPED.id, ids: [] as string[] };

const memberText = ({ student_number = '', class_name = '' }: Member) => `${student_number} ${class_name}`.trim();

/** The members of a scheme by group. Teachers can move them to another group. */
export default function CourseSubgroupMemberPage({ route }: NativeStackScreenProps<Routes, 'courseGroupMember'>) {
  const { item } = route.params;
  const { id: subgroup_schemas_id, group_id } = item;
  const schema = useSelector(({ home }: RootState) => home.subgroupSchemaList.find(({ id }) => id === item.id)) ?? item;
  const course = useSelector(({ home }: RootState) => home.course);
  const mayEdit = judgeRoleHasCourseOperationWeight(useSelector(userRoleSelector));
  const roster = useQuery(
    loadRoster,
    { group_id, subgroup_schemas_id },
    { group_id, staleOn: [...SUBGROUP_EVENTS, ...PEOPLE_EVENTS] },
  );
  const [tab, setTab] = useState('');
  const [text, setText] = useState('');
  const [isSelecting, setSelecting] = useState(false);
  const [selection, setSelection] = useState(NO_SELECTION);
  const [isMoving, setMoving] = useState(false);
  const changing = useSubmit();

  const entries = roster.data ?? [];
  // Another teacher may have deleted the group, or removed selected members from it.
  const shownGroup = entries.find(({ id }) => id === tab) ?? entries[0] ?? UNGROUPED;
  const members = shownGroup.members ?? [];
  const listed = findMembers(members, text, ['nickname', 'class_name', 'student_number']);
  const inGroup = new Set(members.map(({ user_id }) => user_id));
  const selectedIds = selection.group === shownGroup.id ? selection.ids.filter((id) => inGroup.has(id)) : [];
  const select = (ids: string[]) => setSelection({ group: shownGroup.id, ids });

  const openTab = (entry: string) => {
    setTab(entry);
    setSelection(NO_SELECTION);
  };
  const stopSelecting = () => {
    setSelecting(false);
    setSelection(NO_SELECTION);
  };
  const toggleAll = () => select(selectedIds.length === listed.length ? [] : listed.map(({ user_id }) => user_id));

  /** Sends a change, and reloads the groups even if it failed. */
  const change = (work: () => Promise<ApiResponse<unknown>>) =>
    changing.submit(async () => {
      const answer = await work();
      if (answer?.success) setSelection(NO_SELECTION);
      roster.refresh();
    });
  const checkSelection = () => {
    if (!selectedIds.length) toast_info('请选择成员');
    return selectedIds.length > 0;
  };
  const remove = () => {
    if (!checkSelection()) return;
    const user_ids = selectedIds;
    confirmRemoval('提示', `选中成员将从${shownGroup.group_name ?? ''}中移除，移至未分组`, () =>
      change(() => HomeApi.removeSubgroupMember({ group_id, subgroup_groups_id: shownGroup.id, user_ids })),
    );
  };
  const move = (subgroup_groups_id: string) =>
    change(() =>
      HomeApi.moveSubgroupMember({ group_id, subgroup_schemas_id, subgroup_groups_id, user_ids: selectedIds }),
    );
  const groups = entries.filter(({ id }) => id !== UNGROUPED.id);
  const create = () =>
    changing.submit(async () => {
      const subgroup = await newSubgroup(schema);
      if (!subgroup) return;
      const answer = await addSubgroup(subgroup);
      if (answer?.success) toast_success('添加小组成功');
      roster.refresh();
    });
  const createButton = { text: '+新增小组', busy: changing.busy || roster.busy, onPress: create };

  return (
    <PageContainer>
      <Header title={`[${schema.title ?? ''}]分组名单`}>
        {mayEdit &&
          (isSelecting ? (
            <HeaderText text="全选" onPress={toggleAll} />
          ) : (
            <HeaderText text="选择" onPress={() => setSelecting(true)} />
          ))}
      </Header>
      <View style={styles.top}>
        <SearchBar placeholder="搜索姓名/学号/班级" onChange={setText} />
        <ScrollSelectBar
          source={entries.map(({ id, group_name = '', members = [] }, key) => ({
            key,
            id,
            title: `${group_name}（${members.length}）`,
          }))}
          selectedIndex={entries.indexOf(shownGroup)}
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
        chosen={isSelecting ? selectedIds : undefined}
        onPress={isSelecting ? ({ user_id }) => select(toggled(selectedIds, user_id)) : undefined}
      />
      {mayEdit && roster.data && (
        <BottomBar>
          {isSelecting ? (
            <>
              <BarButton text="取消" ghost type={BUTTON_TYPE.SECONDARY} onPress={stopSelecting} />
              {shownGroup.id !== UNGROUPED.id && (
                <BarButton text="移除成员" type={BUTTON_TYPE.WARNING} ghost busy={changing.busy} onPress={remove} />
              )}
              <BarButton
                text="移动到"
                busy={changing.busy}
                onPress={() => !judgeGroupIsEnd(course) && checkSelection() && setMoving(true)}
              />
            </>
          ) : (
            <BarButton {...createButton} />
          )}
        </BottomBar>
      )}
      {isMoving && (
        <MoveMemberModal
          count={selectedIds.length}
          targets={groups.map(({ id, group_name = '' }) => ({ id, name: group_name }))}
          start={shownGroup.id}
          icon="group"
          missing="请选择小组"
          create={createButton}
          onMove={move}
          onClose={() => setMoving(false)}
        />
      )}
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  top: { paddingHorizontal: sizes.WarpRowDistance, paddingTop: 8, gap: 4 },
});
