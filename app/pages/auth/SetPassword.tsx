/*
 * Collects a phone number, a code and a new password twice, and sends them to reset the password.
 * The code is requested from within the form, after the same check of the number that the
 * submission uses. On submission the phone number and password pass through `sendEncrypted`, and
 * the code is added to the result.
 */
import { useEffect } from 'react';
import { Keyboard, StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { AuthActions } from '#/actions';
import { Button, Remark, useForm, useQuery, useUnsaved } from '#/components';
import { verifyNameIsMobile } from '#/domain/validate';
import { checkCode, checkPassWordSame, ensure, verifyPassWord } from '#/feedback/checks';
import { toast_info } from '#/feedback/toast';
import { sendPhoneCode } from '#/flows/auth/phoneCode';
import { prepareFieldKeys, sendEncrypted } from '#/flows/fieldKeys';
import { getPlatformTitle } from '#/flows/schools';
import { t } from '#/i18n/t';
import { Code } from '#/parts/account/Code';
import { Mobile } from '#/parts/account/Mobile';
import { Password } from '#/parts/account/Password';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { FormPage } from './FormPage';

/**
 * Shared by the code button and the submission, so both accept the same numbers and show the same
 * message.
 */
const checkMobile = (phone: string) =>
  ensure(verifyNameIsMobile(phone), t('auth:set_password.handle_submit.info2'), toast_info);

/** Resets a forgotten password by a code that is sent to the account's phone number. */
export default function SetPassword() {
  const [form, setField] = useForm({ phone: '', code: '', password1: '', password2: '' });
  useUnsaved(form.phone + form.code + form.password1 + form.password2 !== '');
  const school = useSelector((state: RootState) => state.auth.schoolConfig.school?.code);
  // Without a school the query gets no parameters. Until a title is there, the placeholder reads
  // 请输入密码; with 示范云课堂 it becomes 请输入示范云课堂密码.
  const { data: placePlatform = '' } = useQuery(getPlatformTitle, school ? { schoolCertify: school } : undefined);
  // The empty list runs this once, when the page opens, so the preparation starts well before the
  // user submits.
  useEffect(prepareFieldKeys, []);

  const handleSubmit = async () => {
    Keyboard.dismiss();
    const { phone, code, password1, password2 } = form;
    // The chain stops at the first check that fails, so the later ones don't run. Both entries are
    // equal once it has passed, so sending `password1` is enough.
    const valid =
      checkMobile(phone) && checkCode(code) && checkPassWordSame(password1, password2) && verifyPassWord(password1);
    if (!valid) return;
    await sendEncrypted({ phone, password: password1 }, (fields) =>
      dispatchAsync(AuthActions.modifyPassword({ ...fields, code })),
    );
  };

  // With a number that fails the check, `onPress` gives `false` and no code is requested.
  return (
    <FormPage heading={t('auth:set_password.content.title')} onSubmit={() => void handleSubmit()}>
      <Mobile placeholder={t('auth:set_password.content.mobile.placeholder')} onChange={setField('phone')} />
      <Code onPress={() => checkMobile(form.phone) && sendPhoneCode('reset', form.phone)} onChange={setField('code')} />
      <Password placeholder={`请输入${placePlatform}密码`} onChange={setField('password1')} />
      <Password placeholder={`请再次输入${placePlatform}密码`} onChange={setField('password2')} />
      <Remark text={t('auth:set_password.content.remind')} />
      <Button text={t('auth:set_password.content.submit')} style={styles.submit} onPress={() => void handleSubmit()} />
    </FormPage>
  );
}

const styles = StyleSheet.create({ submit: { height: 46, marginTop: 24 } });
