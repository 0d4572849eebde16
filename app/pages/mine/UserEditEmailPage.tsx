import { Keyboard } from 'react-native';
import { useSelector } from 'react-redux';
import { SystemActions } from '#/actions';
import { useForm, useSubmit, useUnsaved } from '#/components';
import { verifyNameIsEmail } from '#/domain/validate';
import { checkCode, checkOldPassWord, ensure } from '#/feedback/checks';
import { toastSuccess } from '#/feedback/toast';
import { sendEncrypted } from '#/flows/fieldKeys';
import { t } from '#/i18n/t';
import { QMApi } from '#/net/api';
import { Code } from '#/parts/account/Code';
import { Mobile } from '#/parts/account/Mobile';
import { Password } from '#/parts/account/Password';
import { UserName } from '#/parts/account/UserName';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { AccountForm } from './AccountForm';

/** Changes the e-mail address, with the password and a code sent to the account's phone. */
export default function UserEditEmailPage() {
  const mobile = useSelector(({ auth }: RootState) => auth.user.mobile) ?? '';
  const [{ password, email, code }, setField] = useForm({ password: '', email: '', code: '' });
  useUnsaved(password + email + code !== '');
  const { busy, submit } = useSubmit();

  const getCode = async () => {
    Keyboard.dismiss();
    if (!checkOldPassWord(password)) return false;
    const answer = await sendEncrypted({ password }, (fields) =>
      toastSuccess(QMApi.changeEmailValidate({ passWord: fields.password }), '获取验证码成功'),
    );
    // Undefined without a response: the code may have been sent all the same.
    return answer?.success;
  };
  const onSubmit = () => {
    const isValid =
      checkOldPassWord(password) &&
      checkCode(code) &&
      ensure(email !== '', t('mine:sub_page.user_edit.sub_page.email_update.handle_submit.toast1')) &&
      ensure(verifyNameIsEmail(email), t('mine:sub_page.user_edit.sub_page.email_update.handle_submit.toast2'));
    if (isValid) submit(() => dispatchAsync(SystemActions.updateEmail({ mobile, email, code, action: 'changeEMail' })));
  };

  return (
    <AccountForm
      title={t('mine:sub_page.user_edit.sub_page.email_update.render.header_title')}
      busy={busy}
      onSubmit={onSubmit}
    >
      <Password
        placeholder={t('mine:sub_page.user_edit.sub_page.email_update.render.placeholder1')}
        onChange={setField('password')}
      />
      <Mobile disable defaultValue={mobile} />
      <Code codeDisabled={password.trim() === ''} onPress={getCode} onChange={setField('code')} />
      <UserName
        placeholder={t('mine:sub_page.user_edit.sub_page.email_update.render.placeholder2')}
        onChange={setField('email')}
      />
    </AccountForm>
  );
}
