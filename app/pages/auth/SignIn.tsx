import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { AuthActions } from '#/actions';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon } from '#/components/AppIcon';
import { Button } from '#/components/Button';
import { CustomFastImage } from '#/components/CustomFastImage';
import { CustomPressable } from '#/components/CustomPressable';
import { PageContainer } from '#/components/PageContainer';
import { MainTitle, Title } from '#/components/Text';
import type { LoginResult } from '#/domain/records';
import { verifyNameIsEmail, verifyNameIsMobile } from '#/domain/validate';
import { checkOldPassWord, checkUserName } from '#/feedback/checks';
import { toast_info } from '#/feedback/toast';
import { encryptFields, FIELD_KEY_TYPES } from '#/flows/fieldKeys';
import { t } from '#/i18n/t';
import { Password } from '#/parts/account/Password';
import { UserName } from '#/parts/account/UserName';
import { getLoginDeviceInfo } from '#/platform/device';
import { replace } from '#/session/navigation';
import { keptLogin } from '#/session/records';
import { put } from '#/session/session';
import type { RootState } from '#/state';
import { LoginRemindModal } from './LoginRemindModal';
import { useSignIn } from './useSignIn';

/** Sign-in with a phone number or e-mail address. */
export default function SignIn() {
  const school = useSelector((state: RootState) => state.auth.schoolConfig.school);
  const [form, setForm] = useState({ username: '', password: '', checked: true });
  const { submit, unsafe, accept, deal } = useSignIn();

  useEffect(() => {
    put(AuthActions.getDesEncryptKey({ type: FIELD_KEY_TYPES }));
    void keptLogin.read().then((kept) => {
      if (kept?.type === 'orvia') setForm({ username: kept.username, password: kept.password, checked: kept.checked });
    });
  }, []);

  const { username, password, checked } = form;
  const send = async (callback: (result: LoginResult) => void) => {
    const name = verifyNameIsEmail(username) ? 'email' : 'phone';
    const fields = await encryptFields({ [name]: username, password } as Record<typeof name | 'password', string>);
    if (!fields) return false;
    const login_info = checked ? { ...form, type: 'orvia' as const } : undefined;
    put(AuthActions.signIn({ ...fields, checked, login_info, device_info: await getLoginDeviceInfo(), callback }));
    return true;
  };
  const onSubmit = () => {
    if (!checkUserName(username) || !checkOldPassWord(password)) return;
    if (!verifyNameIsEmail(username) && !verifyNameIsMobile(username)) {
      return toast_info(t('auth:sign_in.handle_submit.info1'));
    }
    submit(send, checked);
  };

  return (
    <PageContainer style={styles.page}>
      <ScrollView contentContainerStyle={styles.content} keyboardShouldPersistTaps="handled">
        <CustomPressable
          style={styles.school}
          onPress={() => replace('schoolSelect', { title: t('auth:sign_in.handle_show_school_select.school_select') })}
        >
          <AppIcon.school_select size={sizes.BigIcon} color={colors.BLUE} />
          <Title title={t('auth:sign_in.header.select_school')} style={styles.link} />
        </CustomPressable>
        <View style={styles.head}>
          <CustomFastImage
            uri={school?.short_logo}
            defaultSource={require('#/assets/img/logo.svg')}
            resizeMode="contain"
            style={styles.logo}
          />
          <MainTitle title={school?.short_name ?? ''} />
        </View>
        <UserName value={username} onChange={(text) => setForm({ ...form, username: text })} />
        <Password value={password} onChange={(text) => setForm({ ...form, password: text })} />
        <Button text={t('auth:sign_in.content.submit')} onPress={onSubmit} style={styles.submit} />
      </ScrollView>
      <LoginRemindModal
        result={unsafe}
        onLogin={(result) => void accept(result, checked)}
        onDeal={(result) => void deal(result, checked)}
      />
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  page: { backgroundColor: colors.WHITE },
  content: { padding: 24, gap: 16 },
  school: { ...baseStyles.row_vc, alignSelf: 'flex-end', gap: 4 },
  link: { color: colors.BLUE },
  head: { ...baseStyles.column_hc, gap: 8, paddingVertical: 32 },
  logo: { width: 160, height: 80 },
  submit: { height: 46, marginTop: 8 },
});
