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
import { addSubgroup } from '#/flows/courseCalls';
import type { Answer } from '#/net/answer';
import { HomeApi } from '#/net/api';
import { toggled } from '#/parts/choice/selection';
import { MemberList } from '#/parts/member/MemberList';
import { MoveMemberModal } from '#/parts/member/MoveMemberModal';
import type { Routes } from '#/session/routes';
import type { RootState } from '#/state';
import { userRoleSelector } from '#/state/selectors';
import { newSubgroup } from './newSubgroup';
import { type Entry, loadRoster, UNGROUPED } from './roster';

/** Members are chosen within one group. */
const NOBODY = { group: UNGROUPED.id, ids: [] as string[] };

const aboutMember = ({ student_number = '', class_name = '' }: Member) => `${student_number} ${class_name}`.trim();

const _placed = (groups: Entry[]) =>
  groups.flatMap(({ id, members = [] }) => members.map((member) => ({ ...member, place: id })));

/** Who is in which group of a scheme. Teachers move members from one to another. */
export default function CourseSubgroupMemberPage({ route }: NativeStackScreenProps<Routes, 'courseGroupMember'>) {
  const { item } = route.params;
  const { id: subgroup_schemas_id, group_id } = item;
  const schema = useSelector(({ home }: RootState) => home.subgroupSchemaList.find(({ id }) => id === item.id)) ?? item;
  const course = useSelector(({ home }: RootState) => home.course);
  const mayEdit = judgeRoleHasCourseOperationWeight(useSelector(userRoleSelector));
  const roster = useQuery(
    loadRoster,
    { group_id, subgroup_schemas_id },
    { group_id, hears: [...SUBGROUP_EVENTS, ...PEOPLE_EVENTS] },
  );
  const [tab, setTab] = useState('');
  const [text, setText] = useState('');
  const [isChoosing, setChoosing] = useState(false);
  const [ticked, setTicked] = useState(NOBODY);
  const [isMoving, setMoving] = useState(false);
  const changing = useSubmit();

  const entries = roster.data ?? [];
  // Somebody else may have deleted the group, or taken out those who were chosen.
  const shown = entries.find(({ id }) => id === tab) ?? entries[0] ?? UNGROUPED;
  const members = shown.members ?? [];
  const listed = findMembers(members, text, ['nickname', 'class_name', 'student_number']);
  const inGroup = new Set(members.map(({ user_id }) => user_id));
  const chosen = ticked.group === shown.id ? ticked.ids.filter((id) => inGroup.has(id)) : [];
  const tick = (ids: string[]) => setTicked({ group: shown.id, ids });

  const choose = (entry: string) => {
    setTab(entry);
    setTicked(NOBODY);
  };
  const stopChoosing = () => {
    setChoosing(false);
    setTicked(NOBODY);
  };
  const chooseAll = () => tick(chosen.length === listed.length ? [] : listed.map(({ user_id }) => user_id));

  /** Sends a change, and shows what has become of the groups. */
  const change = (work: () => Promise<Answer<unknown>>) =>
    changing.submit(async () => {
      const answer = await work();
      if (answer?.success) setTicked(NOBODY);
      roster.refresh();
    });
  const isAnyChosen = () => {
    if (!chosen.length) toast_info('请选择成员');
    return chosen.length > 0;
  };
  const remove = () => {
    if (!isAnyChosen()) return;
    const user_ids = chosen;
    confirmRemoval('提示', `选中成员将从${shown.group_name ?? ''}中移除，移至未分组`, () =>
      change(() => HomeApi.removeSubgroupMember({ group_id, subgroup_groups_id: shown.id, user_ids })),
    );
  };
  const move = (subgroup_groups_id: string) =>
    change(() => HomeApi.moveSubgroupMember({ group_id, subgroup_schemas_id, subgroup_groups_id, user_ids: chosen }));
  const groups = entries.filter(({ id }) => id !== UNGROUPED.id);
  const create = () =>
    changing.submit(async () => {
      const subgroup = await newSubgroup(schema);
      if (!subgroup) return;
      const answer = await addSubgroup(subgroup);
      if (answer?.success) toast_success('添加小组成功');
      roster.refresh();
    });
  const creation = { text: '+新增小组', busy: changing.busy || roster.busy, onPress: create };

  return (
    <PageContainer>
      <Header title={`[${schema.title ?? ''}]分组名单`}>
        {mayEdit &&
          (isChoosing ? (
            <HeaderText text="全选" onPress={chooseAll} />
          ) : (
            <HeaderText text="选择" onPress={() => setChoosing(true)} />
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
          selectedIndex={entries.indexOf(shown)}
          onSelect={({ id }) => choose(id)}
          {...BAR_TYPE.BLUE}
          spaceDistance={16}
        />
      </View>
      <MemberList
        rows={listed}
        narrowedBy={`${shown.id} ${text}`}
        pager={roster}
        text={aboutMember}
        showRole={false}
        chosen={isChoosing ? chosen : undefined}
        onPress={isChoosing ? ({ user_id }) => tick(toggled(chosen, user_id)) : undefined}
      />
      {mayEdit && roster.data && (
        <BottomBar>
          {isChoosing ? (
            <>
              <BarButton text="取消" ghost type={BUTTON_TYPE.QUIET} onPress={stopChoosing} />
              {shown.id !== UNGROUPED.id && (
                <BarButton text="移除成员" type={BUTTON_TYPE.WARNING} ghost busy={changing.busy} onPress={remove} />
              )}
              <BarButton
                text="移动到"
                busy={changing.busy}
                onPress={() => !judgeGroupIsEnd(course) && isAnyChosen() && setMoving(true)}
              />
            </>
          ) : (
            <BarButton {...creation} />
          )}
        </BottomBar>
      )}
      {isMoving && (
        <MoveMemberModal
          count={chosen.length}
          targets={groups.map(({ id, group_name = '' }) => ({ id, name: group_name }))}
          start={shown.id}
          icon="group"
          missing="请选择小组"
          create={creation}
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
