/*
 * Renders the form for a phone number or e-mail address with a password, checks the input and
 * hands it to `submit` from `useSignIn`. That hook owns the form values, the running attempt and
 * the navigation after it; the screen only decides under which field name the user name is sent.
 * The hook also supplies `notice` and `remind`, ready-made elements that are simply placed in the
 * layout. The school in the store supplies the logo and name, and takes part in deciding which
 * other ways to sign in are offered.
 */
import { useEffect } from 'react';
import { Keyboard, ScrollView, StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { AuthActions } from '#/actions';
import type { IconName } from '#/assets/icons';
import { baseStyles, colors, sizes } from '#/assets/theme';
import {
  AppIcon,
  Button,
  CustomFastImage,
  CustomPressable,
  Desc,
  LineSeparator,
  MainTitle,
  PageContainer,
  Title,
  useQuery,
} from '#/components';
import { verifyNameIsEmail, verifyNameIsMobile } from '#/domain/validate';
import { checkOldPassWord, checkUserName, ensure } from '#/feedback/checks';
import { toast_info } from '#/feedback/toast';
import { loadFieldKeys } from '#/flows/fieldKeys';
import { t } from '#/i18n/t';
import { inBackground } from '#/net/request';
import { Fields } from '#/parts/account/Fields';
import { Password } from '#/parts/account/Password';
import { UserName } from '#/parts/account/UserName';
import { restartApp } from '#/platform/app';
import { onStoredElsewhere } from '#/platform/windows';
import { push, replace } from '#/session/navigation';
import type { RootState } from '#/state';
import { ForgotPassword } from './ForgotPassword';
import { hasOwnAuthentication } from './hasOwnAuthentication';
import { useSignIn } from './useSignIn';

/** Sign-in with a phone number or e-mail address. */
export default function SignIn() {
  // May be missing, so every use below has to cope with that: the name falls back to an empty
  // string and the logo gets no address.
  const school = useSelector((state: RootState) => state.auth.schoolConfig.school);
  // Without a school there is no code to ask about, so the second argument is then the missing
  // school itself instead of an object with `schoolCertify`.
  const { data: showIdAuth } = useQuery(
    (asked: { schoolCertify: string }) => inBackground(() => hasOwnAuthentication(asked)),
    school && { schoolCertify: school.code },
  );
  // The argument is the type under which this form is remembered. A saved login of the same type
  // fills the form; one of another type makes the hook open that type's screen on top of this one.
  const { form, into, submit, remind, notice } = useSignIn('orvia');
  // The function is the effect itself, so React takes whatever it returns as the cleanup. The
  // empty list runs it once per mount.
  useEffect(loadFieldKeys, []);
  // Windows share one sign-in. This screen stays open below the forms for school accounts.
  useEffect(() => onStoredElsewhere('LOGIN_TIME', () => restartApp()), []);

  // Used by both the fields and the button. The checks are joined with `&&`, so the first one that
  // fails ends the row and the later ones stay silent. `submit` is reached only when all three
  // pass.
  const onSubmit = () => {
    Keyboard.dismiss();
    const { username, password } = form;
    // The e-mail test comes first and also decides the field name, so a name that passed both
    // tests would count as an e-mail address.
    const isEmail = verifyNameIsEmail(username);
    const isName = isEmail || verifyNameIsMobile(username);
    const valid =
      checkUserName(username) &&
      checkOldPassWord(password) &&
      ensure(isName, t('auth:sign_in.handle_submit.info1'), toast_info);
    // The first argument becomes the key of the user name: an e-mail address travels as `{ email,
    // password }`, a phone number as `{ phone, password }`. `fields` are those two values as
    // `sendEncrypted` hands them back, and `rest` holds `checked`, `login_info` and `device_info`.
    if (valid) submit(isEmail ? 'email' : 'phone', (fields, rest) => AuthActions.signIn({ ...fields, ...rest }));
  };

  // With `keyboardShouldPersistTaps="handled"` a press on a button works while the keyboard is
  // open; otherwise the first tap would only close the keyboard. The school's own authentication
  // is offered only if the query said yes and the school also has `show_other_login`, while the ID
  // card entry does not depend on the school.
  return (
    <PageContainer style={styles.page}>
      <ScrollView contentContainerStyle={styles.content} keyboardShouldPersistTaps="handled">
        <CustomPressable
          style={styles.school}
          hitSlop={12}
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
          <MainTitle role="heading" title={school?.short_name ?? ''} style={styles.name} />
        </View>
        {notice}
        <Fields onSubmit={onSubmit}>
          <UserName value={form.username} onChange={into('username')} />
          <Password value={form.password} onChange={into('password')} />
        </Fields>
        <Button text={t('auth:sign_in.content.submit')} onPress={onSubmit} style={styles.submit} />
        <ForgotPassword title={t('auth:sign_in.content.set_password')} />
        <View style={styles.others}>
          <LineSeparator style={styles.line} />
          <Desc text={t('auth:sign_in.content.other_sign.title')} />
          <LineSeparator style={styles.line} />
        </View>
        <View style={styles.ways}>
          {showIdAuth && school?.show_other_login && (
            <OtherWay icon="id_auth" route="signIdAuth" title={t('auth:sign_in.content.other_sign.sign_id_auth')} />
          )}
          <OtherWay icon="id_card" route="signIdCard" title={t('auth:sign_in.content.other_sign.sign_id_card')} />
        </View>
      </ScrollView>
      {remind}
    </PageContainer>
  );
}

type OtherWayProps = { icon: IconName; route: 'signIdAuth' | 'signIdCard'; title: string };

/**
 * `title` is used twice: as the caption under the icon and as the `title` parameter of the screen
 * that opens.
 */
function OtherWay({ icon, route, title }: OtherWayProps) {
  // The variable needs its capital letter, because JSX takes a lower-case tag for a built-in
  // element.
  const Icon = AppIcon[icon];
  // `push` keeps the sign-in screen below the new one, so going back returns here. The school
  // selection above uses `replace` instead.
  return (
    <CustomPressable style={styles.way} onPress={() => push(route, { title })}>
      <View style={styles.circle}>
        <Icon size={sizes.BigMoreIcon} color={colors.BLUE} />
      </View>
      <Desc text={title} />
    </CustomPressable>
  );
}

/**
 * `flexGrow: 1` on `content` together with `marginTop: 'auto'` on `others` moves the other ways to
 * the bottom of a tall screen and still lets a short one scroll. The radius of `circle` is half
 * its side, 23 of 46, so change them together.
 */
const styles = StyleSheet.create({
  page: { backgroundColor: colors.WHITE },
  content: { flexGrow: 1, padding: 30, paddingTop: 16, gap: 16 },
  school: { ...baseStyles.row_vc, alignSelf: 'flex-end', gap: 4 },
  link: { color: colors.BLUE },
  head: { ...baseStyles.column_hc, gap: 8, paddingVertical: 24 },
  logo: { width: 160, height: 80 },
  name: { textAlign: 'center' },
  submit: { height: 46, marginTop: 8 },
  others: { ...baseStyles.row_vc, gap: 12, marginTop: 'auto', paddingTop: 24 },
  line: { flex: 1 },
  ways: { ...baseStyles.row_hc_vc, gap: 40, paddingBottom: 8 },
  way: { ...baseStyles.column_hc, gap: 8 },
  circle: { ...baseStyles.row_hc_vc, width: 46, height: 46, borderRadius: 23, backgroundColor: colors.LIGHT4BLUE },
});
