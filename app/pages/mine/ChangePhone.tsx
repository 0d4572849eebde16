/*
 * Works in two steps: getCode sends the encrypted password with the new number for validation, and
 * onSubmit sends the number with the code. The password belongs to the first request; the second
 * step checks it again but doesn't send it.
 */
import { Keyboard } from 'react-native';
import { useSelector } from 'react-redux';
import { SystemActions } from '#/actions';
import { useForm, useSubmit, useUnsaved } from '#/components';
import { verifyNameIsMobile } from '#/domain/validate';
import { checkCode, checkOldPassWord, ensure } from '#/feedback/checks';
import { toastSuccess } from '#/feedback/toast';
import { sendEncrypted } from '#/flows/fieldKeys';
import { mayHavePhone } from '#/flows/mine/newPhone';
import { t } from '#/i18n/t';
import { QMApi } from '#/net/api';
import { Code } from '#/parts/account/Code';
import { Mobile } from '#/parts/account/Mobile';
import { Password } from '#/parts/account/Password';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { AccountForm } from './AccountForm';

/** Changes the phone number, with the password and a code sent to the new phone. */
export default function ChangePhone() {
  // Only shown, in a field without onChange, so it is no part of the form and never counts as
  // unsaved.
  const currentPhone = useSelector(({ auth }: RootState) => auth.user.mobile);
  const [{ password, mobile, code }, setField] = useForm({ password: '', mobile: '', code: '' });
  useUnsaved(password + mobile + code !== '');
  const { busy, submit } = useSubmit();
  // Holds back the code and, together with an empty code, the submit button. A password of nothing
  // but spaces counts as empty.
  const canGetCode = mobile !== '' && password.trim() !== '';

  // Goes from the password to the number to the request, and each step needs the one before. A
  // password that fails its check gives false before mayHavePhone is asked, and a number that is
  // turned down gives false without a validation request.
  const getCode = async () => {
    Keyboard.dismiss();
    if (!checkOldPassWord(password)) return false;
    const isAvailable = await mayHavePhone(mobile);
    if (isAvailable)
      await sendEncrypted({ password }, (fields) =>
        toastSuccess(QMApi.changeMobileValidate({ mobile, passWord: fields.password }), '获取验证码成功'),
      );
    return isAvailable;
  };
  // Checks the password and the number once more, because both fields can still be edited after
  // the code was requested.
  const onSubmit = () => {
    const problem = t('mine:sub_page.user_edit.sub_page.mobile_update.sub_page.change_phone.handle_submit.toast2');
    if (checkOldPassWord(password) && ensure(verifyNameIsMobile(mobile), problem) && checkCode(code))
      submit(() => dispatchAsync(SystemActions.updateMobile({ mobile, code })));
  };
  return (
    <AccountForm
      title={t('mine:sub_page.user_edit.sub_page.mobile_update.sub_page.change_phone.render.header_title')}
      isReady={canGetCode && code !== ''}
      busy={busy}
      onSubmit={onSubmit}
    >
      <Mobile disable defaultValue={currentPhone} />
      <Password
        placeholder={t('mine:sub_page.user_edit.sub_page.mobile_update.sub_page.change_phone.render.placeholder1')}
        onChange={setField('password')}
      />
      <Mobile onChange={setField('mobile')} />
      <Code codeDisabled={!canGetCode} onPress={getCode} onChange={setField('code')} />
    </AccountForm>
  );
}
