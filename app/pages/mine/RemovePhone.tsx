import { StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { SystemActions } from '#/actions';
import { colors } from '#/assets/theme';
import { Desc, useForm, useSubmit, useUnsaved } from '#/components';
import { checkOldPassWord } from '#/feedback/checks';
import { confirm } from '#/feedback/dialog';
import { sendEncrypted } from '#/flows/fieldKeys';
import { t } from '#/i18n/t';
import { Mobile } from '#/parts/account/Mobile';
import { Password } from '#/parts/account/Password';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { AccountForm } from './AccountForm';

/** Removes the phone number from an account that has another way to sign in. */
export default function RemovePhone() {
  const currentPhone = useSelector(({ auth }: RootState) => auth.user.mobile);
  const [{ password }, setField] = useForm({ password: '' });
  useUnsaved(password !== '');
  const { busy, submit } = useSubmit();
  const send = () => sendEncrypted({ password }, (fields) => dispatchAsync(SystemActions.dismissMobile(fields)));
  const onSubmit = () => {
    const warning = t('mine:sub_page.user_edit.sub_page.mobile_update.sub_page.remove_phone.handle_submit.modal.desc');
    if (checkOldPassWord(password)) confirm('提示', warning, () => submit(send));
  };
  return (
    <AccountForm
      title={t('mine:sub_page.user_edit.sub_page.mobile_update.sub_page.remove_phone.render.header_title')}
      busy={busy}
      onSubmit={onSubmit}
    >
      <Mobile disable defaultValue={currentPhone} />
      <Password
        placeholder={t('mine:sub_page.user_edit.sub_page.mobile_update.sub_page.remove_phone.render.placeholder')}
        onChange={setField('password')}
      />
      <Desc
        text={t('mine:sub_page.user_edit.sub_page.mobile_update.sub_page.remove_phone.render.text')}
        style={styles.warning}
      />
    </AccountForm>
  );
}

const styles = StyleSheet.create({ warning: { textAlign: 'right', color: colors.RED } });
