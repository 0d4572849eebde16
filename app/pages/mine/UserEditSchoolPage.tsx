import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useState } from 'react';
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
import { cancel, destroy, showAlertDialog } from '#/feedback/dialog';
import { deleteUserSchool, isLastWayIn, tellOutcome, updateUserSchoolInfo } from '#/flows/userCalls';
import { t } from '#/i18n/t';
import { QMApi } from '#/net/api';
import { currentScreen } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { dispatch } from '#/session/session';

function Mark({ icon }: { icon: IconName }) {
  const Icon = AppIcon[icon];
  return <Icon size={sizes.BigIcon} color={colors.YELLOW} />;
}

const LOCKED_OUT = '你没有绑定手机号和邮箱，退出后将无法再登录这个账号。请先在“账号设置”的“手机号码”中绑定手机号。';

/** What the user is at one of their schools. */
export default function UserEditSchoolPage({ route }: NativeStackScreenProps<Routes, 'userEditSchool'>) {
  const { school } = route.params;
  const { schoolId, schoolName } = school;
  const [departmentCode, setDepartmentCode] = useState(school.departmentCode);
  const departments = useQuery(QMApi.getDepartmentList, { schoolId });
  const changing = useSubmit();
  const leaving = useSubmit();

  /** The user's own record names the schools and departments too. */
  const renewUser = () => dispatch(AuthActions.getUserInfo());
  const change = async (code: string) => {
    const answer = await updateUserSchoolInfo(school, code);
    if (!answer?.success) return;
    setDepartmentCode(code);
    renewUser();
  };
  const leave = async () => {
    const answer = await deleteUserSchool(school);
    if (answer?.success) renewUser();
  };
  const askToLeave = async () => {
    const screen = currentScreen();
    const answer = await tellOutcome(isLastWayIn(school));
    if (!answer?.success || !screen.isOnTop()) return;
    showAlertDialog(
      t('mine:sub_page.user_edit.sub_page.school_update.handle_leave_school.modal.title', { schoolName }),
      answer.data ? LOCKED_OUT : '',
      [cancel(undefined, '否'), destroy('是', () => leaving.submit(leave))],
    );
  };

  return (
    <PageContainer>
      <Header title={t('mine:sub_page.user_edit.sub_page.school_update.render.header_title')} />
      <View style={styles.page}>
        <Rows>
          <SettingItem title="学校" icon={<Mark icon="school" />} arrow={false} extra={schoolName} />
          <SelectRow
            name="院系"
            icon={<Mark icon="major" />}
            data={(departments.data ?? []).map((one) => ({ label: one.departmentName, value: one.departmentCode }))}
            value={departmentCode}
            placeholder={
              // Until the list has come, it is still known what is chosen.
              (!departments.data && school.departmentName) ||
              t('mine:sub_page.user_edit.sub_page.school_update.render_content.pick_item.placeholder')
            }
            disabled={changing.busy || leaving.busy}
            onValueChange={(code) => code !== departmentCode && changing.submit(() => change(code))}
          />
          <SettingItem title="工号/学号" icon={<Mark icon="id_card" />} arrow={false} extra={school.loginName} />
        </Rows>
        {departments.failed && <FailedLine onRetry={departments.retry} />}
      </View>
      <Button
        text={t('mine:sub_page.user_edit.sub_page.school_update.render_content.btn')}
        type={BUTTON_TYPE.WARNING}
        busy={leaving.busy}
        disabled={changing.busy}
        style={styles.leave}
        onPress={() => leaving.submit(askToLeave)}
      />
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, gap: sizes.WarpRowDistance, padding: sizes.WarpRowDistance },
  leave: { height: 44, margin: sizes.WarpRowDistance },
});
