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

const EVERY = '';
const NONE: Member[] = [];
const loadMembers = (scheme: { group_id: string; subgroup_schemas_id: string }) =>
  dispatchAsync(HomeActions.getMembersNotInSubgroup(scheme));
const aboutMember = ({ student_number, class_name = '' }: Member) =>
  `学号：${student_number || '无'}\n班级：${class_name}`;

/** Adds members of the course to a sub-group: those who are in no other group of its scheme. */
export default function CourseSubMemberAddPage({ route }: NativeStackScreenProps<Routes, 'courseSubMemberAdd'>) {
  const { id: subgroup_id, group_id, subgroup_schemas_id } = route.params.item;
  const course = useSelector(({ home }: RootState) => home.course);
  const members = useSelector(
    ({ home }: RootState) => home.subgroupNotInMembers.find(({ id }) => id === subgroup_schemas_id)?.data ?? NONE,
  );
  const pager = useQuery(loadMembers, { group_id, subgroup_schemas_id });
  const [text, setText] = useState('');
  const [chosenClass, setClassName] = useState(EVERY);
  const [ticked, setTicked] = useState<string[]>([]);
  // Some may have got into a group since they were ticked.
  const free = new Set(members.map(({ user_id }) => user_id));
  const chosen = ticked.filter((id) => free.has(id));
  useUnsaved(chosen.length > 0);
  const { busy, submit } = useSubmit();

  // A class of which nobody is left is no choice any more.
  const className = classNames(members).includes(chosenClass) ? chosenClass : EVERY;
  const ofClass = className === EVERY ? members : members.filter(({ class_name }) => class_name === className);
  const classes = classNames(members).map((name) => ({ label: name, value: name }));

  const add = () => {
    if (judgeGroupIsEnd(course)) return;
    if (!chosen.length) return toast_info('请先选择待添加的成员!');
    const place = { group_id, schema_id: subgroup_schemas_id, subgroup_id };
    submit(async () => {
      const answer = await dispatchAsync(HomeActions.addMemberToSubgroup({ ...place, user_id: chosen }));
      if (answer?.success) setTicked([]);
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
            data={[{ label: '全部班级', value: EVERY }, ...classes]}
            value={className}
            onValueChange={setClassName}
          />
          <Desc text={`已选中${chosen.length}人`} />
        </View>
      </View>
      <MemberList
        rows={findMembers(ofClass, text, ['nickname'])}
        narrowedBy={`${className} ${text}`}
        pager={pager}
        placeholder="暂无成员可以添加"
        text={aboutMember}
        chosen={chosen}
        onPress={({ user_id }) => setTicked(toggled(chosen, user_id))}
      />
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  top: { paddingHorizontal: sizes.WarpRowDistance, paddingTop: 8, gap: 8 },
  line: { ...baseStyles.row_vc, gap: 12 },
});
