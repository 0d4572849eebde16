/*
 * Serves two routes with one form: a school, a name and a password. The route's name selects an
 * entry of `ways`, which supplies the texts, the list of schools and the type handed to
 * `useSignIn`. That hook holds the form and does the sending, and it returns the `notice` and
 * `remind` elements that are placed here. This component adds the choice of the school and decides
 * which action carries the input.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useState } from 'react';
import { Keyboard, StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { AuthActions } from '#/actions';
import { colors, sizes } from '#/assets/theme';
import { BUTTON_TYPE, Button, CustomSelect, useQuery } from '#/components';
import { type PlatformSchool, realSchools } from '#/domain/school';
import { checkIdCard, checkPassWord, ensure } from '#/feedback/checks';
import { t } from '#/i18n/t';
import { QMApi } from '#/net/api';
import { Field, Frame } from '#/parts/account/Field';
import { Password } from '#/parts/account/Password';
import type { Routes } from '#/session/routes';
import type { RootState } from '#/state';
import { ForgotPassword } from './ForgotPassword';
import { FormPage } from './FormPage';
import { useSignIn } from './useSignIn';

/** The two sign-ins with something that a school has issued: an account, or a name that the school's own system checks. */
const ways = {
  signIdCard: {
    type: 'idCard',
    title: t('auth:sign_id_card.header.title'),
    placeholder: t('auth:sign_id_card.content.username.placeholder'),
    label: '账号',
    forgotten: t('auth:sign_id_card.content.set_password'),
    // Defined at module level, so the query gets the same function on each render; the arrow puts
    // off the use of `QMApi` until the list is requested.
    getSchools: () => QMApi.getSchoolList(),
  },
  signIdAuth: {
    type: 'idAuth',
    title: t('auth:sign_id_auth.header.title'),
    placeholder: t('auth:sign_id_auth.content.username.placeholder'),
    label: t('auth:sign_id_auth.handle_submit.info3'),
    forgotten: undefined,
    // A request of its own: the two ways don't share a list of schools.
    getSchools: () => QMApi.getWebCasSchoolList(),
  },
} as const;

export default function SchoolSignIn({ route }: NativeStackScreenProps<Routes, keyof typeof ways>) {
  // The names of the routes double as keys, so a further route for this page needs an entry in
  // `ways`.
  const { type, title, placeholder, label, forgotten, getSchools } = ways[route.name];
  const { form, into, submit, remind, notice } = useSignIn(type);
  const { data, failed, refresh } = useQuery(getSchools, {});
  const schools = realSchools(data ?? []);
  const currentSchool = useSelector((state: RootState) => state.auth.schoolConfig.school);
  // Holds just what the user picked. Until then it is `undefined`, and the preselected school is
  // worked out on each render.
  const [picked, setPicked] = useState<PlatformSchool>();
  // Derived instead of stored, so the preselection appears once the list has loaded. With the
  // current school `demo`, the entry whose `schoolCertify` is `demo` is taken. For a user of
  // another institution nothing matches, and they have to pick a school themselves.
  const school =
    picked ?? schools.find(({ schoolCertify }) => !currentSchool?.is_other && schoolCertify === currentSchool?.code);

  const onSubmit = () => {
    Keyboard.dismiss();
    // `ensure` shows the message; the second test is for the compiler, which can't tell from the
    // call that `school` is set below.
    if (!ensure(Boolean(school), t('auth:sign_id_card.handle_submit.info')) || !school) return;
    // The first check that fails ends the submission, so the password isn't looked at while the
    // name is wrong.
    if (!checkIdCard(form.username, label) || !checkPassWord(form.password)) return;
    const { id: schoolId, schoolCertify } = school;
    // The first argument names the field under which the user name comes back to the callback,
    // where it is renamed to `username`. An `idCard` sign-in identifies the school by `schoolId`,
    // an `idAuth` one by `schoolCertify`. `rest` is passed on untouched in both cases.
    submit(
      'loginName',
      ({ loginName: username, password }, rest) =>
        type === 'idCard'
          ? AuthActions.vordaLogin({ username, password, schoolId, ...rest })
          : AuthActions.idAuthLogin({ username, password, schoolCertify, ...rest }),
      schoolCertify,
    );
  };

  // The retry button takes the place of the select just while there are no schools to show. The
  // select reports an id, which is turned back into its entry; an id that isn't found clears the
  // pick, and the preselected school applies again.
  return (
    <FormPage title={title} onSubmit={onSubmit}>
      {notice}
      <Frame icon="home">
        {failed && !schools.length ? (
          <Button text="学校加载失败，点击重试" type={BUTTON_TYPE.CLEAR} onPress={refresh} />
        ) : (
          <CustomSelect
            data={schools.map(({ id, schoolName }) => ({ label: schoolName, value: id }))}
            value={school?.id}
            placeholder="请选择学校"
            onValueChange={(id) => setPicked(schools.find((entry) => entry.id === id))}
            flex={1}
            height={44}
            borderWidth={0}
            textAlign="left"
            fontSize={sizes.MainTitleFont}
            color={colors.LIGHTBLACK}
            style={styles.school}
          />
        )}
      </Frame>
      <Field icon="user" placeholder={placeholder} value={form.username} onChange={into('username')} />
      <Password value={form.password} onChange={into('password')} />
      <Button text={t('auth:sign_id_card.content.submit')} onPress={onSubmit} style={styles.submit} />
      {forgotten && <ForgotPassword title={forgotten} />}
      {remind}
    </FormPage>
  );
}

const styles = StyleSheet.create({
  school: { paddingHorizontal: 10 },
  submit: { height: 46, marginTop: 8 },
});
