import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, type TextInput, View } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { baseStyles, colors, sizes } from '#/assets/theme';
import {
  AppIcon,
  BUTTON_SIZE,
  BUTTON_TYPE,
  Button,
  CustomInput,
  Desc,
  Header,
  HeaderText,
  PageContainer,
  Rows,
  SelectRow,
  SettingItem,
  Switch,
  Title,
  useLeaving,
  useSubmit,
} from '#/components';
import { inOneLine } from '#/domain/classes';
import { memberRights } from '#/domain/memberRights';
import { known, MAY_SPEAK, MUTED, masked } from '#/domain/members';
import type { Role } from '#/domain/records';
import { getMemberRole, STUDENT } from '#/domain/roles';
import { ensure, limitText } from '#/feedback/checks';
import { judgeGroupIsEnd } from '#/feedback/courses';
import { confirm } from '#/feedback/dialog';
import { toCallPhoneLink } from '#/flows/open';
import { AssignClassModal, type AssignClassModalRef } from '#/parts/course/AssignClassModal';
import { useClasses } from '#/parts/course/useClasses';
import type { Routes } from '#/session/routes';
import { ask, put } from '#/session/session';
import type { RootState } from '#/state';
import { userRoleSelector } from '#/state/selectors';

const NAME_LENGTH = 16;
const TOO_LONG = '姓名不能超过16个字符';
const CHANGES_FIGURES = '改变用户角色会影响与其相关的成绩或统计信息';

type Place = { class_id: string; class_name: string };
/** What choosing a class is for: to become a student there, or to move there. */
type Purpose = 'role' | 'class';

/** Somebody in the open course. Staff change here what they are in it. */
export default function CourseMemberDetailPage({ route }: NativeStackScreenProps<Routes, 'courseMemberDetail'>) {
  const { item } = route.params;
  const { user_id: member_id, group_id = '', mobile = '', email, student_number } = item;
  const course = useSelector(({ home }: RootState) => home.currentTeam);
  const listed = useSelector(({ home }: RootState) => home.courseClassList);
  const viewer = {
    id: useSelector(({ auth }: RootState) => auth.user.id),
    role: useSelector(userRoleSelector),
  };
  const [name, setName] = useState(item.nickname ?? '');
  const [isTooLong, setTooLong] = useState(false);
  const [role, setRole] = useState(item.role ?? STUDENT);
  const [isMuted, setMuted] = useState(item.ban !== MAY_SPEAK);
  const [place, setPlace] = useState<Place>({ class_id: item.class_id ?? '', class_name: item.class_name ?? '' });
  const field = useRef<TextInput>(null);
  const savedName = useRef(name);
  const classes = useRef<AssignClassModalRef<Purpose>>(null);
  const loadClasses = useClasses();
  const changing = useSubmit();
  const rights = memberRights(viewer, { user_id: member_id, role });
  const hasEnded = judgeGroupIsEnd(course, false);

  const rename = (text: string) => {
    setTooLong(text.length > NAME_LENGTH);
    setName(limitText(text, NAME_LENGTH, TOO_LONG));
  };
  const nameField = useLeaving(async () => {
    if (!ensure(name.trim() !== '', '姓名不能为空') || name === savedName.current) return;
    const before = savedName.current;
    savedName.current = name;
    const answer = await ask(HomeActions.updateGroupMember({ group_id, member_id, nickname: name }));
    if (!answer?.success && savedName.current === name) savedName.current = before;
  });
  const startNaming = () => (judgeGroupIsEnd(course) ? field.current?.blur() : nameField.onFocus());

  const giveRole = async (next: Role, to: Place) => {
    const class_id = to.class_id || undefined;
    const answer = await ask(HomeActions.updateMemberRole({ group_id, member_id, role: String(next), class_id }));
    if (!answer?.success) return;
    setRole(next);
    setPlace(to);
    classes.current?.hide();
  };
  const moveTo = async (to: Place) => {
    if (to.class_id !== place.class_id) {
      const answer = await ask(
        HomeActions.moveMemberToClass({ group_id, to_class_id: to.class_id, user_ids: [member_id] }),
      );
      if (!answer?.success) return;
      setPlace(to);
    }
    classes.current?.hide();
  };
  const confirmRole = (next: Role, to: Place) =>
    confirm('请注意：', CHANGES_FIGURES, () => changing.submit(() => giveRole(next, to)), '确认');
  /** Students are in a class: staff who become students need one. */
  const chooseRole = async (next: Role) => {
    if (next === role) return;
    if (role === STUDENT || next !== STUDENT) return confirmRole(next, place);
    const there = listed.length ? listed : await loadClasses(group_id);
    const [first, ...others] = there ?? [];
    if (!there) return;
    if (!first) return giveRole(next, place);
    if (!others.length) return confirmRole(next, first);
    return classes.current?.show({ title: '选择教学班', group_id, data: 'role', remindText: `*${CHANGES_FIGURES}` });
  };
  const chooseClass = () => {
    if (judgeGroupIsEnd(course)) return;
    void classes.current?.show({ title: '选择班级', group_id, data: 'class', selectClass: place });
  };

  const mute = (next: boolean) => {
    if (judgeGroupIsEnd(course)) return;
    confirm('请确认', next ? `是否确认禁言${name}？` : `是否确认解除${name}禁言`, () => {
      setMuted(next);
      put(HomeActions.updateGroupMember({ group_id, member_id, ban: next ? MUTED : MAY_SPEAK }));
    });
  };
  const remove = () => {
    if (judgeGroupIsEnd(course)) return;
    confirm('请确认', `将${name}移出课程后，会对其成绩造成影响，请确认是否继续？`, () =>
      changing.submit(() => ask(HomeActions.deleteGroupMember({ group_id, member_id }))),
    );
  };
  const transfer = () => {
    if (judgeGroupIsEnd(course)) return;
    confirm('请确认', `该操作会将课程所属权转移给${name}，自己则变为教师角色，失去部分课程权限，是否确认操作？`, () =>
      changing.submit(() => ask(HomeActions.changeGroupCreator({ group_id, target_user_id: member_id }))),
    );
  };

  const contact = rights.seesContacts ? known : masked;
  const mayCall = rights.seesContacts && mobile.trim() !== '';
  return (
    <PageContainer>
      <Header title="成员信息">{rights.mayTransfer && <HeaderText text="课程转让" onPress={transfer} />}</Header>
      <ScrollView contentContainerStyle={styles.page} keyboardShouldPersistTaps="handled">
        <Rows>
          <SettingItem
            title="姓名"
            arrow={false}
            last
            extra={
              <CustomInput
                ref={field}
                variant={rights.mayRename ? 'underlined' : 'unstyled'}
                flex={1}
                textAlign="right"
                placeholder="请输入姓名"
                isDisabled={!rights.mayRename}
                value={name}
                onChangeText={rename}
                {...nameField}
                onFocus={startNaming}
                style={styles.name}
              />
            }
          >
            {isTooLong && <Desc text={TOO_LONG} style={styles.remind} />}
          </SettingItem>
          <SettingItem title={role === STUDENT ? '学号' : '工号'} arrow={false} extra={known(student_number)} />
          {rights.hasClass && (
            <SettingItem title="班级" extra={known(inOneLine(place.class_name))} onPress={chooseClass} />
          )}
          {mayCall ? (
            <SettingItem
              title="手机"
              arrow={false}
              onPress={() => void toCallPhoneLink(mobile)}
              extra={
                <View style={styles.phone}>
                  <AppIcon.mobile size={sizes.MiddleIcon} color={colors.BLUE} />
                  <Title title={mobile} style={styles.number} />
                </View>
              }
            />
          ) : (
            <SettingItem title="手机" arrow={false} extra={contact(mobile)} />
          )}
          <SettingItem title="邮箱" arrow={false} extra={contact(email)} last />
        </Rows>
        {(rights.roles.length > 0 || rights.mayMute) && (
          <Rows>
            {rights.roles.length > 0 && (
              <SelectRow
                name="身份设置"
                placeholder="请选择"
                disabled={hasEnded}
                data={rights.roles.map((value) => ({ label: getMemberRole(value), value }))}
                value={role}
                onValueChange={(next) => changing.submit(() => chooseRole(next))}
                last={!rights.mayMute}
              />
            )}
            {rights.mayMute && (
              <SettingItem
                title="成员禁言"
                arrow={false}
                last
                extra={<Switch isChecked={isMuted} onValueChange={mute} />}
              />
            )}
          </Rows>
        )}
        {rights.mayRemove && !hasEnded && (
          <Button
            text="移出课程"
            type={BUTTON_TYPE.WARNING}
            ghost
            size={BUTTON_SIZE.TALL}
            busy={changing.busy}
            style={styles.remove}
            onPress={remove}
          />
        )}
      </ScrollView>
      <AssignClassModal
        ref={classes}
        onSubmit={(purpose, chosen) => (purpose === 'class' ? moveTo(chosen) : giveRole(STUDENT, chosen))}
      />
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  page: { padding: sizes.WarpRowDistance, gap: sizes.WarpRowDistance },
  name: { marginLeft: 16, paddingHorizontal: 0 },
  remind: { textAlign: 'center', color: colors.RED },
  phone: { ...baseStyles.row_vc, gap: 4 },
  number: { color: colors.BLUE },
  remove: { marginTop: 8, backgroundColor: colors.WHITE },
});
