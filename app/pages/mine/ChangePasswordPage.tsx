/*
 * Collects the old password, the new one and its repetition, and sends the first two once they
 * pass all checks. As isReady isn't given to the form, the button can be pressed with empty fields
 * and the checks run on submit.
 */
import { SystemActions } from '#/actions';
import { useForm, useSubmit, useUnsaved } from '#/components';
import { checkReadingPassword, ensure } from '#/feedback/checks';
import { t } from '#/i18n/t';
import { Password } from '#/parts/account/Password';
import { dispatchAsync } from '#/session/session';
import { AccountForm } from './AccountForm';

/** Changes the password that protects the user's documents. */
export default function ChangePasswordPage() {
  const [{ password, password1, password2 }, setField] = useForm({ password: '', password1: '', password2: '' });
  useUnsaved(password + password1 + password2 !== '');
  const { busy, submit } = useSubmit();
  // The numbers follow the order of the fields on the page: 1 old, 2 new, 3 repetition.
  const hint = (field: 1 | 2 | 3) =>
    t(`mine:sub_page.user_edit.sub_page.doc_pw_update.sub_page.change_pw.render.placeholder${field}`);
  // The checks stop at the first one that fails. Old A with new B and B passes; B and C fails at
  // the repetition; A three times gets as far as the last check, which wants a different password.
  const onSubmit = () => {
    const isValid =
      checkReadingPassword(password, '旧密码') &&
      checkReadingPassword(password1, '新密码') &&
      checkReadingPassword(password2, '新密码') &&
      ensure(password1 === password2, '新密码与首次输入的不一致') &&
      ensure(
        password !== password1,
        t('mine:sub_page.user_edit.sub_page.doc_pw_update.sub_page.change_pw.handle_submit.toast'),
      );
    // The repetition isn't sent, since it equals password1 by now.
    if (isValid)
      submit(() => dispatchAsync(SystemActions.updateDocumentKey({ old_node_key: password, new_node_key: password1 })));
  };
  return (
    <AccountForm
      title={t('mine:sub_page.user_edit.sub_page.doc_pw_update.sub_page.change_pw.render.header_title')}
      busy={busy}
      onSubmit={onSubmit}
    >
      <Password placeholder={hint(1)} onChange={setField('password')} />
      <Password placeholder={hint(2)} onChange={setField('password1')} />
      <Password placeholder={hint(3)} onChange={setField('password2')} />
    </AccountForm>
  );
}
