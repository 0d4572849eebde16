/*
 * Shows one course member as rows and lets the viewer change what their rights allow. The route's
 * item becomes a state in useMember, and both the name field and the change handlers are built on
 * that state. memberRights compares the viewer with the member and decides which rows and buttons
 * exist. The end of the course is checked apart from those rights: it disables the choice of role
 * and hides the removal button. A dialog that the change handlers need is drawn after the
 * scrolling content.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { baseStyles, colors, sizes } from '#/assets/theme';
import {
  AppIcon,
  BUTTON_SIZE,
  BUTTON_TYPE,
  Button,
  Header,
  HeaderText,
  PageContainer,
  Rows,
  SelectRow,
  SettingItem,
  Switch,
  Title,
  useNow,
} from '#/components';
import { inOneLine } from '#/domain/classes';
import { hasEnded } from '#/domain/courses';
import { memberRights } from '#/domain/memberRights';
import { masked, orPlaceholder } from '#/domain/members';
import { getMemberRole, STUDENT } from '#/domain/roles';
import { toCallPhoneLink } from '#/flows/open';
import type { Routes } from '#/session/routes';
import type { RootState } from '#/state';
import { userRoleSelector } from '#/state/selectors';
import { MemberName } from './MemberName';
import { useMember } from './useMember';
import { useMemberChanges } from './useMemberChanges';
import { useMemberName } from './useMemberName';

/** A member of the current course. Staff can change their name, class and role. */
export default function CourseMemberDetailPage({ route }: NativeStackScreenProps<Routes, 'courseMemberDetail'>) {
  const state = useMember(route.params.item);
  // An absent number becomes '' so that trim() below has a string to work on. The email and
  // student number need no default, as they are only passed to orPlaceholder or masked.
  const { user_id, mobile = '', email, student_number } = state.member;
  const course = useSelector(({ home }: RootState) => home.course);
  // Both selectors run on every render and in the same order, as hooks must, though they sit
  // inside an object literal. Don't put either of them behind a condition.
  const viewer = {
    id: useSelector(({ auth }: RootState) => auth.user.id),
    role: useSelector(userRoleSelector),
  };
  // This has to come before useMemberChanges, which takes the current value of the name field.
  const name = useMemberName(state);
  // The role, class and mute flag shown below come from here and not from state.member. What is
  // left in changes is the handlers, the busy flag and the dialog.
  const { role, currentClass, isMuted, ...changes } = useMemberChanges(state, name.value);
  // The role is the one useMemberChanges returns, so a change of role also changes the rights, and
  // with them the rows, on the next render.
  const rights = memberRights(viewer, { user_id, role });
  const isOver = hasEnded(course, useNow());
  // A function that both contact rows share. With the right to see contacts it shows the value or
  // a placeholder; without it, the phone and the email both go through masked.
  const contact = rights.seesContacts ? orPlaceholder : masked;
  // A number of only spaces trims to '' and gets the plain row, because there is nothing to call.
  // A viewer who may not see contacts gets that row too, but with the masked number.
  const mayCall = rights.seesContacts && mobile.trim() !== '';
  return (
    <PageContainer>
      <Header title="成员信息">
        {rights.mayTransfer && <HeaderText text="课程转让" onPress={changes.transfer} />}
      </Header>
      <ScrollView contentContainerStyle={styles.page} keyboardShouldPersistTaps="handled">
        <Rows>
          <MemberName field={name} mayRename={rights.mayRename} />
          <SettingItem title={role === STUDENT ? '学号' : '工号'} arrow={false} extra={orPlaceholder(student_number)} />
          {rights.hasClass && (
            <SettingItem
              title="班级"
              extra={orPlaceholder(inOneLine(currentClass.class_name))}
              onPress={changes.chooseClass}
            />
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
                disabled={isOver}
                data={rights.roles.map((value) => ({ label: getMemberRole(value), value }))}
                value={role}
                onValueChange={changes.chooseRole}
                last={!rights.mayMute}
              />
            )}
            {rights.mayMute && (
              <SettingItem
                title="成员禁言"
                arrow={false}
                last
                extra={<Switch isChecked={isMuted} onValueChange={changes.mute} />}
              />
            )}
          </Rows>
        )}
        {rights.mayRemove && !isOver && (
          <Button
            text="移出课程"
            type={BUTTON_TYPE.WARNING}
            ghost
            size={BUTTON_SIZE.TALL}
            busy={changes.busy}
            style={styles.remove}
            onPress={changes.remove}
          />
        )}
      </ScrollView>
      {changes.dialog}
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  page: { padding: sizes.WarpRowDistance, gap: sizes.WarpRowDistance },
  phone: { ...baseStyles.row_vc, gap: 4 },
  number: { color: colors.BLUE },
  remove: { marginTop: 8, backgroundColor: colors.WHITE },
});
