import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { baseStyles, sizes } from '#/assets/theme';
import {
  Desc,
  Header,
  HeaderText,
  IconButton,
  PageContainer,
  type Pager,
  SearchBar,
  useCloseWhenDeleted,
  useNow,
} from '#/components';
import { inOneLine } from '#/domain/classes';
import { hasEnded, PRIVATE } from '#/domain/courses';
import { mayOpenMember } from '#/domain/memberRights';
import { numberLine, onlineCount, orPlaceholder } from '#/domain/members';
import type { Member, TeachingClass } from '#/domain/records';
import { judgeRoleHasCourseOperationWeight, STUDENT } from '#/domain/roles';
import { MemberList } from '#/parts/member/MemberList';
import { SelectionBar } from '#/parts/member/SelectionBar';
import { type MemberSelection, useMemberSelection } from '#/parts/member/useMemberSelection';
import { pop, push } from '#/session/navigation';
import type { RootState } from '#/state';
import { userRoleSelector } from '#/state/selectors';
import { MoveToClassModal } from './MoveToClassModal';

const aboutMember = (member: Member) =>
  member.role === STUDENT
    ? `${numberLine(member)}\n班级：${orPlaceholder(inOneLine(member.class_name))}`
    : numberLine(member);
const studentsOf = (members: Member[]) => members.filter(({ role }) => role === STUDENT);

type MemberPageProps = {
  /** a class, or the whole course */
  place: { group_id: string; item: Partial<TeachingClass>; is_all?: boolean };
  /** all members that have loaded, sorted */
  members: Member[];
  search: string;
  /** the members that match the search */
  listed: Member[];
  /**
   * Loads everybody who matches the search. Only for a MOOC, which is loaded in pages: `members` may lack some of them, and
   * people selected earlier may not match the search.
   */
  loadAll?: () => Promise<Member[] | undefined>;
  pager: Pager;
  onSearch: (text: string) => void;
};

/** A list of members. Staff can open their details, and move students to other classes. */
export function MemberPage({ place, members, search, listed, loadAll, pager, onSearch }: MemberPageProps) {
  const { group_id, is_all } = place;
  const viewer = {
    id: useSelector(({ auth }: RootState) => auth.user.id),
    role: useSelector(userRoleSelector),
  };
  const mayEdit = judgeRoleHasCourseOperationWeight(viewer.role);
  const students = studentsOf(members);
  const selection = useMemberSelection({
    members: loadAll ? undefined : students,
    refresh: pager.refresh,
    keepsMoved: is_all,
  });
  const { isSelecting } = selection;
  // The last students of the class have been moved.
  const isEmpty = !is_all && !students.length && !(loadAll && search);
  if (isSelecting && (isEmpty || !mayEdit)) selection.stop();

  const open = (member: Member) => push('courseMemberDetail', { item: { group_id, ...member }, title: '成员信息' });
  return (
    <PageContainer>
      <MemberHeader place={place} members={members} loadAll={loadAll} pager={pager} selection={selection} />
      <View style={styles.search}>
        <SearchBar placeholder="请输入：姓名/学号" onChange={onSearch} />
      </View>
      <MemberList
        showPresence
        rows={isSelecting ? studentsOf(listed) : listed}
        filterKey={search}
        pager={pager}
        text={aboutMember}
        chosen={isSelecting ? selection.ids : undefined}
        mayPress={(member) => isSelecting || mayOpenMember(viewer, member)}
        onPress={isSelecting ? selection.toggle : open}
      />
      {isSelecting && <SelectionBar selection={selection} />}
      {mayEdit && selection.isMoving && <MoveToClassModal group_id={group_id} selection={selection} />}
    </PageContainer>
  );
}

/** The name of the class. The screen closes once the class has been deleted. */
function useClassName({ item, is_all }: MemberPageProps['place']) {
  const classes = useSelector(({ home }: RootState) => home.courseClassList);
  const currentClass = classes.find(({ class_id }) => class_id === item.class_id);
  // Another course may have been opened on top of this one.
  const isListed = !is_all && classes.some((known) => known.group_id === item.group_id);
  const name = inOneLine((currentClass ?? item).class_name);
  useCloseWhenDeleted(isListed && !currentClass, `班级"${name}"`);
  return name;
}

type MemberHeaderProps = Pick<MemberPageProps, 'place' | 'members' | 'loadAll' | 'pager'> & {
  selection: MemberSelection;
};

/** Says how many members are online. Staff can begin to select some, and add new ones. */
function MemberHeader({ place, members, loadAll, pager, selection }: MemberHeaderProps) {
  const { group_id, item, is_all } = place;
  const name = useClassName(place);
  const course = useSelector(({ home }: RootState) => home.course);
  const role = useSelector(userRoleSelector);
  const now = useNow();
  const isOpen = judgeRoleHasCourseOperationWeight(role) && !hasEnded(course, now);
  // The staff of a MOOC can see the applications even after its end.
  const mayAdd = loadAll ? role !== STUDENT : isOpen;
  const counted = selection.isSelecting ? studentsOf(members) : members;
  const count = `${onlineCount(counted)} / ${counted.length}`;

  const add = () =>
    push('courseMemberAdd', { item: { group_id, class_id: item.class_id }, is_all, title: '添加新成员' });
  const selectAll = () =>
    selection.selectAll(async () => {
      const all = loadAll ? await loadAll() : members;
      return all && studentsOf(all);
    });
  return (
    <Header
      title={is_all ? '成员列表' : name}
      LeftAction={
        <View style={styles.left}>
          <IconButton icon="left" label="返回" size={sizes.MiddleIcon} hitSlop={20} onPress={() => pop()} />
          {(members.length > 0 || !(pager.busy || pager.failed)) && (
            <Desc numberOfLines={1} text={loadAll ? `（ ${count} ）` : `( ${count} )`} />
          )}
        </View>
      }
    >
      {selection.isSelecting ? (
        <HeaderText text="全选" busy={selection.isLoadingAll} onPress={() => void selectAll()} />
      ) : (
        <>
          {isOpen && members.length > 0 && <HeaderText text="选择" onPress={selection.start} />}
          {mayAdd && course.public_type !== PRIVATE && <IconButton icon="add" label="添加新成员" onPress={add} />}
        </>
      )}
    </Header>
  );
}

const styles = StyleSheet.create({
  left: { ...baseStyles.row_vc, gap: 4 },
  search: { paddingHorizontal: sizes.WarpRowDistance, paddingTop: 8 },
});
