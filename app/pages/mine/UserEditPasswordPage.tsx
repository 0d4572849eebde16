/*
 * Collects the old password and the new one twice, checks them on the device, and sends both
 * encrypted. The submit handler runs the checks and starts the request only if all of them pass.
 * The header also offers a way to the separate page for resetting the password.
 */
import { useEffect } from 'react';
import { useSelector } from 'react-redux';
import { SystemActions } from '#/actions';
import { colors } from '#/assets/theme';
import { HeaderText, useForm, useQuery, useSubmit, useUnsaved } from '#/components';
import { checkOldPassWord, checkPassWordSame, ensure, verifyPassWord } from '#/feedback/checks';
import { encryptFields, prepareFieldKeys, sendEncrypted } from '#/flows/fieldKeys';
import { getPlatformTitle } from '#/flows/schools';
import { t } from '#/i18n/t';
import { Password } from '#/parts/account/Password';
import { push } from '#/session/navigation';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { AccountForm } from './AccountForm';

const openReset = () =>
  push('SetPassword', { title: t('mine:sub_page.user_edit.sub_page.password_update.handle_back_pw.title') });

/** Changes the password with which the user signs in. */
export default function UserEditPasswordPage() {
  // `password` is the old one, `password1` the new one and `password2` its repetition. The hints 1
  // to 3 follow the same order.
  const [{ password, password1, password2 }, setField] = useForm({ password: '', password1: '', password2: '' });
  const school = useSelector(({ auth }: RootState) => auth.schoolConfig.school?.code);
  // The platform's name is empty until the query answers, so the hints first appear without it.
  const { data: platform = '' } = useQuery(getPlatformTitle, school ? { schoolCertify: school } : undefined);
  // The joined string is non-empty as soon as one of the three fields has a character.
  useUnsaved(password + password1 + password2 !== '');
  const { busy, submit } = useSubmit();
  useEffect(prepareFieldKeys, []);

  const hint = (field: 1 | 2 | 3) =>
    t(`mine:sub_page.user_edit.sub_page.password_update.render.placeholder${field}`, { platform });
  // Both passwords are encrypted under the field name `password`, so a single object could not
  // hold them. The old one goes through `sendEncrypted`, and the new one is encrypted inside its
  // callback.
  const send = () =>
    sendEncrypted({ password }, async ({ password: old_password }) => {
      // Without an encrypted new password the callback returns undefined, and no update is
      // dispatched.
      const changed = await encryptFields({ password: password1 });
      return changed
        ? dispatchAsync(SystemActions.updatePassword({ old_password, new_password: changed.password }))
        : undefined;
    });
  const onSubmit = () => {
    // The chain ends at the first failing check, so the order decides which message appears.
    // Entering Orvia2026 in all three fields passes the length, repetition and strength checks and
    // is refused only by the last one, which demands a new password.
    const isValid =
      checkOldPassWord(password, t('mine:sub_page.user_edit.sub_page.password_update.handle_submit.placeholder1')) &&
      checkPassWordSame(
        password1,
        password2,
        t('mine:sub_page.user_edit.sub_page.password_update.handle_submit.placeholder2'),
      ) &&
      verifyPassWord(password1) &&
      ensure(password !== password1, t('mine:sub_page.user_edit.sub_page.password_update.handle_submit.toast'));
    if (isValid) submit(send);
  };

  return (
    <AccountForm
      title={t('mine:sub_page.user_edit.sub_page.password_update.render_header.title')}
      action={
        <HeaderText
          text={t('mine:sub_page.user_edit.sub_page.password_update.render_header.btn')}
          color={colors.YELLOW}
          onPress={openReset}
        />
      }
      busy={busy}
      onSubmit={onSubmit}
    >
      <Password placeholder={hint(1)} onChange={setField('password')} />
      <Password placeholder={hint(2)} onChange={setField('password1')} />
      <Password placeholder={hint(3)} onChange={setField('password2')} />
    </AccountForm>
  );
}
