import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { baseStyles, sizes } from '#/assets/theme';
import {
  BarButton,
  BottomBar,
  BUTTON_TYPE,
  Desc,
  Header,
  HeaderText,
  IconButton,
  PageContainer,
  type Pager,
  SearchBar,
  useCloseWhenDeleted,
  useNow,
  useSubmit,
} from '#/components';
import { inOneLine } from '#/domain/classes';
import { hasEnded, PRIVATE } from '#/domain/courses';
import { mayOpenMember } from '#/domain/memberRights';
import { numberLine, onlineCount, orPlaceholder } from '#/domain/members';
import { appendPage } from '#/domain/paging';
import type { Member, TeachingClass } from '#/domain/records';
import { judgeRoleHasCourseOperationWeight, STUDENT } from '#/domain/roles';
import { judgeGroupIsEnd } from '#/feedback/courses';
import { toast_info } from '#/feedback/toast';
import { MemberList } from '#/parts/member/MemberList';
import { MoveMemberModal } from '#/parts/member/MoveMemberModal';
import { pop, push } from '#/session/navigation';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { userRoleSelector } from '#/state/selectors';
import { CreateClassModal } from './CreateClassModal';

const aboutMember = (member: Member) =>
  member.role === STUDENT
    ? `${numberLine(member)}\n班级：${orPlaceholder(inOneLine(member.class_name))}`
    : numberLine(member);
const idsOf = (members: Member[]) => members.map(({ user_id }) => user_id);
const withAll = (chosen: Member[], students: Member[]) => appendPage(chosen, students, ({ user_id }) => user_id);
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
  const inPages = loadAll !== undefined;
  const { group_id, item, is_all } = place;
  const course = useSelector(({ home }: RootState) => home.course);
  const classes = useSelector(({ home }: RootState) => home.courseClassList);
  const currentClass = classes.find(({ class_id }) => class_id === item.class_id);
  // Another course may have been opened on top of this one.
  const isListed = !is_all && classes.some((known) => known.group_id === item.group_id);
  const name = inOneLine((currentClass ?? item).class_name);
  useCloseWhenDeleted(isListed && !currentClass, `班级"${name}"`);
  const viewer = {
    id: useSelector(({ auth }: RootState) => auth.user.id),
    role: useSelector(userRoleSelector),
  };
  const mayEdit = judgeRoleHasCourseOperationWeight(viewer.role);
  const now = useNow();
  const isOpen = mayEdit && !hasEnded(course, now);
  // The staff of a MOOC can see the applications even after its end.
  const mayAdd = inPages ? viewer.role !== STUDENT : isOpen;
  const [isSelecting, setSelecting] = useState(false);
  /** members as they were when they were selected */
  const [selection, setSelection] = useState<Member[]>([]);
  const [isLoadingAll, setLoadingAll] = useState(false);
  /** counts the selections: one may be cancelled, and another started, while all members are loading */
  const selectionCount = useRef(0);
  const [dialog, setDialog] = useState<'move' | 'create'>();
  const moving = useSubmit();

  const students = studentsOf(members);
  // Selected members may have left since.
  const remaining = new Set(isSelecting ? idsOf(students) : []);
  const selected = inPages ? selection : selection.filter(({ user_id }) => remaining.has(user_id));
  const counted = isSelecting ? students : members;
  const count = `${onlineCount(counted)} / ${counted.length}`;

  const startSelecting = () => {
    selectionCount.current++;
    setSelecting(true);
    setLoadingAll(false);
    setSelection([]);
  };
  const stopSelecting = () => setSelecting(false);
  const selectAll = async () => {
    const started = selectionCount.current;
    setLoadingAll(true);
    const all = loadAll ? await loadAll() : members;
    if (started !== selectionCount.current) return;
    setLoadingAll(false);
    if (all) setSelection((before) => withAll(before, studentsOf(all)));
  };
  // The last students of the class have been moved.
  const isEmpty = !is_all && !students.length && !(inPages && search);
  if (isSelecting && (isEmpty || !mayEdit)) stopSelecting();

  const open = (member: Member) => push('courseMemberDetail', { item: { group_id, ...member }, title: '成员信息' });
  const add = () =>
    push('courseMemberAdd', { item: { group_id, class_id: item.class_id }, is_all, title: '添加新成员' });
  const openMove = () => {
    if (judgeGroupIsEnd(course)) return;
    if (!selected.length) return toast_info('请选择成员');
    setDialog('move');
  };
  const toggle = (member: Member) => {
    const others = selected.filter(({ user_id }) => user_id !== member.user_id);
    setSelection(others.length < selected.length ? others : [...selected, member]);
  };
  const move = (class_id: string) =>
    moving.submit(async () => {
      const user_ids = idsOf(selected);
      const answer = await dispatchAsync(HomeActions.moveMemberToClass({ group_id, to_class_id: class_id, user_ids }));
      const moved = (one: Member) => (user_ids.includes(one.user_id) ? { ...one, class_id } : one);
      // They have left this class. In the list of all members they stay selected.
      if (answer?.success) setSelection((before) => (is_all ? before.map(moved) : []));
      pager.refresh();
    });

  return (
    <PageContainer>
      <Header
        title={is_all ? '成员列表' : name}
        LeftAction={
          <View style={styles.left}>
            <IconButton icon="left" label="返回" size={sizes.MiddleIcon} hitSlop={20} onPress={() => pop()} />
            {(members.length > 0 || !(pager.busy || pager.failed)) && (
              <Desc numberOfLines={1} text={inPages ? `（ ${count} ）` : `( ${count} )`} />
            )}
          </View>
        }
      >
        {isSelecting ? (
          <HeaderText text="全选" busy={isLoadingAll} onPress={() => void selectAll()} />
        ) : (
          <>
            {isOpen && members.length > 0 && <HeaderText text="选择" onPress={startSelecting} />}
            {mayAdd && course.public_type !== PRIVATE && <IconButton icon="add" label="添加新成员" onPress={add} />}
          </>
        )}
      </Header>
      <View style={styles.search}>
        <SearchBar placeholder="请输入：姓名/学号" onChange={onSearch} />
      </View>
      <MemberList
        rows={isSelecting ? studentsOf(listed) : listed}
        filterKey={search}
        pager={pager}
        text={aboutMember}
        chosen={isSelecting ? idsOf(selected) : undefined}
        mayPress={(member) => isSelecting || mayOpenMember(viewer, member)}
        onPress={isSelecting ? toggle : open}
      />
      {isSelecting && (
        <BottomBar>
          <BarButton text="取消" ghost type={BUTTON_TYPE.SECONDARY} onPress={stopSelecting} />
          <BarButton text="移动到" busy={moving.busy || isLoadingAll} onPress={openMove} />
        </BottomBar>
      )}
      {mayEdit && dialog && (
        <MoveMemberModal
          count={selected.length}
          targets={classes.map(({ class_id, class_name }) => ({ id: class_id, name: inOneLine(class_name) }))}
          start={classes.length === 1 ? classes[0]?.class_id : undefined}
          icon="create_class"
          missing="请选择班级"
          create={{ text: '新建班级', iconName: 'create_class', onPress: () => setDialog('create') }}
          onMove={move}
          onClose={() => setDialog(undefined)}
        />
      )}
      {dialog === 'create' && <CreateClassModal group_id={group_id} onClose={() => setDialog('move')} />}
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  left: { ...baseStyles.row_vc, gap: 4 },
  search: { paddingHorizontal: sizes.WarpRowDistance, paddingTop: 8 },
});
