/*
 * Holds a phone number and a code in one form and sends them in two steps: the number alone to get
 * a code, then both to bind it. The number is checked in each step, as it can be edited in
 * between.
 */
import { Keyboard } from 'react-native';
import { AuthActions } from '#/actions';
import { useForm, useSubmit, useUnsaved } from '#/components';
import { verifyNameIsMobile } from '#/domain/validate';
import { checkCode, ensure } from '#/feedback/checks';
import { sendPhoneCode } from '#/flows/auth/phoneCode';
import { sendEncrypted } from '#/flows/fieldKeys';
import { mayHavePhone } from '#/flows/mine/newPhone';
import { t } from '#/i18n/t';
import { Code } from '#/parts/account/Code';
import { Mobile } from '#/parts/account/Mobile';
import { dispatchAsync } from '#/session/session';
import { AccountForm } from './AccountForm';

/** Adds a phone number to an account that has none. */
export default function BindPhone() {
  const [{ phone, code }, setField] = useForm({ phone: '', code: '' });
  // The joined strings are empty only if both fields are, so a single character in either counts
  // as unsaved.
  useUnsaved(phone + code !== '');
  const { busy, submit } = useSubmit();
  // Tells whether the number may be used, not whether the code was sent. For a number that is
  // turned down no code is requested.
  const getCode = async () => {
    Keyboard.dismiss();
    const isAvailable = await mayHavePhone(phone);
    if (isAvailable) await sendPhoneCode('changeMobile', phone);
    return isAvailable;
  };
  // Stops at the first check that fails. sendEncrypted takes the phone and hands back the fields
  // to send, to which the code is added.
  const onSubmit = () => {
    const problem = t('mine:sub_page.user_edit.sub_page.mobile_update.sub_page.bind_phone.handle_submit.toast');
    if (ensure(verifyNameIsMobile(phone), problem) && checkCode(code))
      submit(() =>
        sendEncrypted({ phone }, (fields) => dispatchAsync(AuthActions.vordaBindPhone({ ...fields, code }))),
      );
  };
  return (
    <AccountForm
      title={t('mine:sub_page.user_edit.sub_page.mobile_update.sub_page.bind_phone.render.header_title')}
      busy={busy}
      onSubmit={onSubmit}
    >
      <Mobile onChange={setField('phone')} />
      <Code onPress={getCode} onChange={setField('code')} />
    </AccountForm>
  );
}
