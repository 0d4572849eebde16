/*
 * Lists the course members who are in no sub-group of this schema, and adds the selected ones to a
 * sub-group. The query puts its result into the store, and the page reads the members back from
 * there by schema id. Class and search text narrow only the rows on show, while the selection is
 * checked against all loaded members. Adding sends that checked selection and clears it on
 * success.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { baseStyles, sizes } from '#/assets/theme';
import {
  CustomSelect,
  Desc,
  Header,
  HeaderText,
  PageContainer,
  SearchBar,
  useQuery,
  useSubmit,
  useUnsaved,
} from '#/components';
import { classNames, findMembers } from '#/domain/members';
import type { Member } from '#/domain/records';
import { judgeGroupIsEnd } from '#/feedback/courses';
import { toast_info } from '#/feedback/toast';
import { toggled } from '#/parts/choice/selection';
import { MemberList } from '#/parts/member/MemberList';
import type { Routes } from '#/session/routes';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';

/**
 * The value of the entry for all classes in the select, and the fallback when the chosen class is
 * gone.
 */
const ANY_CLASS = '';
/**
 * One shared array, since a new one on each call would make useSelector see a change and render
 * again after any dispatch.
 */
const NO_MEMBERS: Member[] = [];
const loadMembers = (schema: { group_id: string; subgroup_schemas_id: string }) =>
  dispatchAsync(HomeActions.getMembersNotInSubgroup(schema));
/**
 * A missing or empty student number reads "无", whereas a missing class name leaves its place
 * blank.
 */
const memberText = ({ student_number, class_name = '' }: Member) =>
  `学号：${student_number || '无'}\n班级：${class_name}`;

/** Adds members of the course to a sub-group, if they are in no other group of its schema. */
export default function CourseSubMemberAddPage({ route }: NativeStackScreenProps<Routes, 'courseSubMemberAdd'>) {
  const { id: subgroup_id, group_id, subgroup_schemas_id } = route.params.item;
  const course = useSelector(({ home }: RootState) => home.course);
  const members = useSelector(
    ({ home }: RootState) => home.subgroupNotInMembers.find(({ id }) => id === subgroup_schemas_id)?.data ?? NO_MEMBERS,
  );
  const pager = useQuery(loadMembers, { group_id, subgroup_schemas_id });
  const [text, setText] = useState('');
  const [chosenClass, setClassName] = useState(ANY_CLASS);
  // Holds user ids across changes of class and search text, so members who are filtered out at the
  // moment stay selected and are sent, too.
  const [selection, setSelection] = useState<string[]>([]);
  // Some may have joined a group since they were selected.
  const available = new Set(members.map(({ user_id }) => user_id));
  // If a and b were selected and b has left the list, only a is counted and sent. Toggling a row
  // starts from this list as well, which drops b from the state.
  const selectedIds = selection.filter((id) => available.has(id));
  useUnsaved(selectedIds.length > 0);
  const { busy, submit } = useSubmit();

  // Shows all classes again once nobody is left in the chosen one.
  const className = classNames(members).includes(chosenClass) ? chosenClass : ANY_CLASS;
  // The class is compared by name, so classes with the same name would appear together.
  const ofClass = className === ANY_CLASS ? members : members.filter(({ class_name }) => class_name === className);
  const classes = classNames(members).map((name) => ({ label: name, value: name }));

  const add = () => {
    // Checked on each press and before the selection, so nothing is sent for a course that this
    // judges to have ended.
    if (judgeGroupIsEnd(course)) return;
    if (!selectedIds.length) return toast_info('请先选择待添加的成员!');
    const target = { group_id, schema_id: subgroup_schemas_id, subgroup_id };
    submit(async () => {
      const answer = await dispatchAsync(HomeActions.addMemberToSubgroup({ ...target, user_id: selectedIds }));
      // After a failure the selection stays, so the user can press again without choosing anew.
      // The page remains open in both cases.
      if (answer?.success) setSelection([]);
    });
  };

  return (
    <PageContainer busy={busy}>
      <Header title="添加小组成员">
        <HeaderText text="确定" busy={busy} onPress={add} />
      </Header>
      <View style={styles.top}>
        <SearchBar placeholder="搜索昵称" onChange={setText} />
        <View style={styles.line}>
          <CustomSelect
            flex={1}
            data={[{ label: '全部班级', value: ANY_CLASS }, ...classes]}
            value={className}
            onValueChange={setClassName}
          />
          <Desc text={`已选中${selectedIds.length}人`} />
        </View>
      </View>
      <MemberList
        rows={findMembers(ofClass, text, ['nickname'])}
        filterKey={`${className} ${text}`}
        pager={pager}
        placeholder="暂无成员可以添加"
        text={memberText}
        chosen={selectedIds}
        onPress={({ user_id }) => setSelection(toggled(selectedIds, user_id))}
      />
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  top: { paddingHorizontal: sizes.WarpRowDistance, paddingTop: 8, gap: 8 },
  line: { ...baseStyles.row_vc, gap: 12 },
});
