/*
 * Shows one of the user's places at a school and lets them change the department or leave. It
 * starts with the record from the route and switches to the one from its own query as soon as that
 * arrives. Both actions write through the server and then reload, so what is shown comes from the
 * answers and not from a local guess. The page closes when the reloaded places no longer contain
 * this record, whichever device caused that.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { AuthActions } from '#/actions';
import type { IconName } from '#/assets/icons';
import { colors, sizes } from '#/assets/theme';
import {
  AppIcon,
  BUTTON_TYPE,
  Button,
  FailedLine,
  Header,
  PageContainer,
  Rows,
  SelectRow,
  SettingItem,
  useQuery,
  useSubmit,
} from '#/components';
import { cancelButton, dangerButton, showAlertDialog } from '#/feedback/dialog';
import { toast_success } from '#/feedback/toast';
import { queryUserSchoolInfo } from '#/flows/schools';
import { t } from '#/i18n/t';
import { QMApi } from '#/net/api';
import { currentScreen } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { dispatch } from '#/session/session';
import { deleteUserSchool, isLastWayIn, updateUserSchoolInfo } from './schoolPlaces';

function RowIcon({ icon }: { icon: IconName }) {
  const Icon = AppIcon[icon];
  return <Icon size={sizes.BigIcon} color={colors.YELLOW} />;
}

/**
 * Body of the confirmation if the check finds this school to be the last way to sign in; otherwise
 * the body stays empty.
 */
const LOCKOUT_WARNING =
  '你没有绑定手机号和邮箱，退出后将无法再登录这个账号。请先在“账号设置”的“手机号码”中绑定手机号。';

/** The user's department and number at one of their schools. They can change the department, or leave the school. */
export default function UserEditSchoolPage({ route }: NativeStackScreenProps<Routes, 'userEditSchool'>) {
  const { school: opened } = route.params;
  const { id, schoolId, schoolName, userId } = opened;
  const departments = useQuery(QMApi.getDepartmentList, { schoolId });
  const places = useQuery(queryUserSchoolInfo, userId ? { userId } : undefined);
  const place = places.data?.find((one) => one.id === id);
  // The queried record wins over the one from the route, which keeps the department from before
  // the page was opened. Without this, a changed department would still show its old value after
  // the refresh.
  const school = place ?? opened;
  const { departmentCode } = school;
  // On another device, or here with a response that got lost.
  const hasLeft = places.data !== undefined && !place;
  // `hasLeft` stays false while the places are loading, because a missing record means nothing
  // before the list is there. The message depends on the result of closing, so it appears only if
  // this effect really closed the page.
  useEffect(() => {
    if (hasLeft && currentScreen().closeWithAbove()) toast_success('退出成功');
  }, [hasLeft]);
  // Two separate submits keep the busy states apart: leaving marks the button as busy, while
  // changing the department only disables it.
  const changing = useSubmit();
  const leaving = useSubmit();

  /** The user's record contains the schools and departments, too. */
  const reloadUser = () => dispatch(AuthActions.getUserInfo());
  // After a success, `refresh` updates this page and `reloadUser` the record in the store, which
  // other pages read. After a refusal nothing is reloaded, and the selection stays on the old
  // department because it is derived from `school`.
  const changeDepartment = async (code: string) => {
    const answer = await updateUserSchoolInfo(school, code);
    if (!answer?.success) return;
    places.refresh();
    reloadUser();
  };
  // Closes nothing by itself. The effect above does that once the places come back without this
  // id.
  const leaveSchool = async () => {
    const answer = await deleteUserSchool(school);
    if (answer?.success) reloadUser();
  };
  // The screen is taken before the request, so that the check after it concerns this page and not
  // whichever is open by then. If the user has moved on, or the check failed, no dialog appears:
  // without an answer it could not tell whether the lockout warning is needed.
  const confirmLeave = async () => {
    const screen = currentScreen();
    const answer = await isLastWayIn(school);
    if (!answer?.success || !screen.isOnTop()) return;
    // The dialog is not awaited, so the submit that ran the check ends while the dialog is open,
    // and the confirming button starts a new one for the request to leave.
    showAlertDialog(
      t('mine:sub_page.user_edit.sub_page.school_update.handle_leave_school.modal.title', { schoolName }),
      answer.data ? LOCKOUT_WARNING : '',
      [cancelButton(undefined, '否'), dangerButton('是', () => leaving.submit(leaveSchool))],
    );
  };

  // Picking the department that is already set sends nothing. The selection is also locked while
  // either action runs, so a change can't overlap with leaving.
  return (
    <PageContainer>
      <Header title={t('mine:sub_page.user_edit.sub_page.school_update.render.header_title')} />
      <View style={styles.page}>
        <Rows>
          <SettingItem title="学校" icon={<RowIcon icon="school" />} arrow={false} extra={schoolName} />
          <SelectRow
            name="院系"
            icon={<RowIcon icon="major" />}
            data={(departments.data ?? []).map((one) => ({ label: one.departmentName, value: one.departmentCode }))}
            value={departmentCode}
            placeholder={
              // Until the list has loaded, the name comes from the school's record.
              (!departments.data && school.departmentName) ||
              t('mine:sub_page.user_edit.sub_page.school_update.render_content.pick_item.placeholder')
            }
            disabled={changing.busy || leaving.busy}
            onValueChange={(code) => code !== departmentCode && changing.submit(() => changeDepartment(code))}
          />
          <SettingItem title="工号/学号" icon={<RowIcon icon="id_card" />} arrow={false} extra={school.loginName} />
        </Rows>
        {departments.failed && <FailedLine onRetry={departments.retry} />}
      </View>
      <Button
        text={t('mine:sub_page.user_edit.sub_page.school_update.render_content.btn')}
        type={BUTTON_TYPE.WARNING}
        busy={leaving.busy}
        disabled={changing.busy}
        style={styles.leave}
        onPress={() => leaving.submit(confirmLeave)}
      />
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, gap: sizes.WarpRowDistance, padding: sizes.WarpRowDistance },
  leave: { height: 44, margin: sizes.WarpRowDistance },
});
