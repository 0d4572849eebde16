/*
 * Shows two password fields to a user whose data arrives in the route parameters, with a button to
 * save and one to skip. Saving checks the pair and sends the password through `sendEncrypted`
 * together with the user's id. Skipping completes the sign-in instead: it puts the user into the
 * store, saves the login info with the tokens already stored, and opens `root`.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { Keyboard, ScrollView, StyleSheet, View } from 'react-native';
import { AuthActions } from '#/actions';
import { baseStyles, colors } from '#/assets/theme';
import { BUTTON_TYPE, Button, PageContainer, Remark, useForm, useUnsaved } from '#/components';
import { checkPassWordSame, verifyPassWord } from '#/feedback/checks';
import { sendEncrypted } from '#/flows/fieldKeys';
import { t } from '#/i18n/t';
import { Fields } from '#/parts/account/Fields';
import { Password } from '#/parts/account/Password';
import { resetTo } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { dispatch, dispatchAsync } from '#/session/session';
import { savaLoginInfo, storedTokens } from '#/session/signIn';
import { Heading } from './FormPage';

/** A user who has signed in without a password sets one, or skips it. */
export default function ModifyPass({ route }: NativeStackScreenProps<Routes, 'ModifyPass'>) {
  const { userInfo, checked } = route.params;
  const [{ password1, password2 }, setField] = useForm({ password1: '', password2: '' });
  // The joined text is empty just when both fields are, so one character in either counts as
  // unsaved input.
  useUnsaved(password1 + password2 !== '');

  const handleSubmit = async () => {
    Keyboard.dismiss();
    // The comparison runs first, so two different entries are refused before the password rules
    // are looked at. After this line both fields are equal, which is why `password1` alone is
    // sent.
    if (!checkPassWordSame(password1, password2) || !verifyPassWord(password1)) return;
    // `authorId` is added beside the fields that come back from `sendEncrypted` and doesn't pass
    // through it.
    await sendEncrypted({ password: password1 }, (fields) =>
      dispatchAsync(AuthActions.vordaModifyPhone({ ...fields, authorId: userInfo.id })),
    );
  };
  // The order matters: the user is in the store and the login info is saved before the reset, so
  // `root` doesn't open on a half-finished sign-in. `checked` is handed on as it came with the
  // route.
  const handleSkip = async () => {
    dispatch(AuthActions.setUser({ ...userInfo }));
    await savaLoginInfo(await storedTokens(), checked);
    resetTo('root');
  };

  // The buttons stand outside the scroll view, so they keep their place while the fields scroll.
  return (
    <PageContainer style={styles.page}>
      <ScrollView contentContainerStyle={styles.content} keyboardShouldPersistTaps="handled">
        <Heading title={t('auth:modify_pass.render.title')} />
        <Fields onSubmit={() => void handleSubmit()}>
          <Password onChange={setField('password1')} />
          <Password placeholder={t('auth:modify_pass.render.placeholder')} onChange={setField('password2')} />
        </Fields>
        <Remark text={t('auth:modify_pass.render.text')} />
      </ScrollView>
      <View style={styles.buttons}>
        <Button text={t('auth:modify_pass.render.btn1')} style={styles.button} onPress={() => void handleSubmit()} />
        <Button
          text={t('auth:modify_pass.render.btn2')}
          type={BUTTON_TYPE.ORANGE}
          style={styles.button}
          onPress={() => void handleSkip()}
        />
      </View>
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  page: { backgroundColor: colors.WHITE },
  content: { padding: 30, paddingTop: 85, gap: 16 },
  buttons: { ...baseStyles.row_vc, gap: 20, marginHorizontal: 30, marginBottom: 40 },
  button: { flex: 1, height: 46 },
});
