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
  useSubmit,
} from '#/components';
import { inOneLine } from '#/domain/classes';
import { PRIVATE } from '#/domain/courses';
import { mayOpenMember } from '#/domain/memberRights';
import { known, numberLine, onlineCount } from '#/domain/members';
import { withPage } from '#/domain/pages';
import type { Member, TeachingClass } from '#/domain/records';
import { judgeRoleHasCourseOperationWeight, STUDENT } from '#/domain/roles';
import { judgeGroupIsEnd } from '#/feedback/courses';
import { toast_info } from '#/feedback/toast';
import { CreateClassModal } from '#/parts/member/CreateClassModal';
import { MemberList } from '#/parts/member/MemberList';
import { MoveMemberModal } from '#/parts/member/MoveMemberModal';
import { pop, push } from '#/session/navigation';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { userRoleSelector } from '#/state/selectors';

const aboutMember = (member: Member) =>
  member.role === STUDENT ? `${numberLine(member)}\n班级：${known(inOneLine(member.class_name))}` : numberLine(member);
const idsOf = (members: Member[]) => members.map(({ user_id }) => user_id);
const withAll = (chosen: Member[], students: Member[]) => withPage(chosen, students, ({ user_id }) => user_id);
const studentsOf = (members: Member[]) => members.filter(({ role }) => role === STUDENT);

type MemberPageProps = {
  /** a class, or the whole course */
  place: { group_id: string; item: Partial<TeachingClass>; is_all?: boolean };
  /** everybody there who is known, in their order */
  members: Member[];
  search: string;
  /** those whom it has found */
  listed: Member[];
  /**
   * Everybody whom the search finds, for the list of a MOOC course. It comes in pages: others may follow, or not be among
   * those that the school has found.
   */
  loadAll?: () => Promise<Member[] | undefined>;
  pager: Pager;
  onSearch: (text: string) => void;
};

/** People of a course, wherever they are loaded from. Staff open their records, and move students to other classes. */
export function MemberPage({ place, members, search, listed, loadAll, pager, onSearch }: MemberPageProps) {
  const inPages = loadAll !== undefined;
  const { group_id, item, is_all } = place;
  const course = useSelector(({ home }: RootState) => home.course);
  const classes = useSelector(({ home }: RootState) => home.courseClassList);
  const own = classes.find(({ class_id }) => class_id === item.class_id);
  // Another course may have been opened above this one.
  const isListed = !is_all && classes.some((known) => known.group_id === item.group_id);
  const name = inOneLine((own ?? item).class_name);
  useCloseWhenDeleted(isListed && !own, `班级"${name}"`);
  const viewer = {
    id: useSelector(({ auth }: RootState) => auth.user.id),
    role: useSelector(userRoleSelector),
  };
  const mayEdit = judgeRoleHasCourseOperationWeight(viewer.role);
  const isOpen = mayEdit && !judgeGroupIsEnd(course, false);
  // A MOOC course lets its staff look at who has applied, also once it is over.
  const mayAdd = inPages ? viewer.role !== STUDENT : isOpen;
  const [isChoosing, setChoosing] = useState(false);
  /** as they were when they were chosen */
  const [ticked, setTicked] = useState<Member[]>([]);
  const [isLoadingAll, setLoadingAll] = useState(false);
  /** counts the selections: one may be given up, and another begun, before everybody has been loaded */
  const round = useRef(0);
  const [dialog, setDialog] = useState<'move' | 'create'>();
  const moving = useSubmit();

  const students = studentsOf(members);
  // Somebody who was chosen may have left since.
  const present = new Set(isChoosing ? idsOf(students) : []);
  const chosen = inPages ? ticked : ticked.filter(({ user_id }) => present.has(user_id));
  const counted = isChoosing ? students : members;
  const count = `${onlineCount(counted)} / ${counted.length}`;

  const startChoosing = () => {
    round.current++;
    setChoosing(true);
    setLoadingAll(false);
    setTicked([]);
  };
  const stopChoosing = () => setChoosing(false);
  const chooseAll = async () => {
    const mine = round.current;
    setLoadingAll(true);
    const all = loadAll ? await loadAll() : members;
    if (mine !== round.current) return;
    setLoadingAll(false);
    if (all) setTicked((before) => withAll(before, studentsOf(all)));
  };
  // The last students of the class have been moved.
  const isEmpty = !is_all && !students.length && !(inPages && search);
  if (isChoosing && (isEmpty || !mayEdit)) stopChoosing();

  const open = (member: Member) => push('courseMemberDetail', { item: { group_id, ...member }, title: '成员信息' });
  const add = () =>
    push('courseMemberAdd', { item: { group_id, class_id: item.class_id }, is_all, title: '添加新成员' });
  const askWhere = () => {
    if (judgeGroupIsEnd(course)) return;
    if (!chosen.length) return toast_info('请选择成员');
    setDialog('move');
  };
  const toggle = (member: Member) => {
    const others = chosen.filter(({ user_id }) => user_id !== member.user_id);
    setTicked(others.length < chosen.length ? others : [...chosen, member]);
  };
  const move = (class_id: string) =>
    moving.submit(async () => {
      const user_ids = idsOf(chosen);
      const answer = await dispatchAsync(HomeActions.moveMemberToClass({ group_id, to_class_id: class_id, user_ids }));
      const moved = (one: Member) => (user_ids.includes(one.user_id) ? { ...one, class_id } : one);
      // They have left this class. In a list of all they stay chosen.
      if (answer?.success) setTicked((before) => (is_all ? before.map(moved) : []));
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
        {isChoosing ? (
          <HeaderText text="全选" busy={isLoadingAll} onPress={() => void chooseAll()} />
        ) : (
          <>
            {isOpen && members.length > 0 && <HeaderText text="选择" onPress={startChoosing} />}
            {mayAdd && course.public_type !== PRIVATE && <IconButton icon="add" label="添加新成员" onPress={add} />}
          </>
        )}
      </Header>
      <View style={styles.search}>
        <SearchBar placeholder="请输入：姓名/学号" onChange={onSearch} />
      </View>
      <MemberList
        rows={isChoosing ? studentsOf(listed) : listed}
        narrowedBy={search}
        pager={pager}
        text={aboutMember}
        chosen={isChoosing ? idsOf(chosen) : undefined}
        mayPress={(member) => isChoosing || mayOpenMember(viewer, member)}
        onPress={isChoosing ? toggle : open}
      />
      {isChoosing && (
        <BottomBar>
          <BarButton text="取消" ghost type={BUTTON_TYPE.QUIET} onPress={stopChoosing} />
          <BarButton text="移动到" busy={moving.busy || isLoadingAll} onPress={askWhere} />
        </BottomBar>
      )}
      {mayEdit && dialog && (
        <MoveMemberModal
          count={chosen.length}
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
