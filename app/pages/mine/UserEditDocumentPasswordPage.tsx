import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { SystemActions } from '#/actions';
import { colors } from '#/assets/theme';
import { BUTTON_TYPE, Button, Header, PageContainer, QueryView, useSubmit } from '#/components';
import { ensure } from '#/feedback/checks';
import { toast_info } from '#/feedback/toast';
import { t } from '#/i18n/t';
import { withReadingKey } from '#/parts/account/readingKey';
import { SetPasswordModal, type SetPasswordModalRef } from '#/parts/account/SetPasswordModal';
import { push } from '#/session/navigation';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { useHasReadingPassword } from './useHasReadingPassword';

/** The action of each dialog that asks for the password. */
const passwordActions = {
  handle_set_pw: SystemActions.setDocumentKey,
  handle_remove_pw: SystemActions.removeDocumentKey,
};

const openChange = () =>
  push('userChangeDocumentPassword', {
    title: t('mine:sub_page.user_edit.sub_page.doc_pw_update.handle_change_pw.title'),
  });

/** Sets, changes, resets and removes the password that protects the user's documents. */
export default function UserEditDocumentPasswordPage() {
  const mobile = useSelector(({ auth }: RootState) => auth.user.mobile) ?? '';
  const { isSet, busy, retry } = useHasReadingPassword();
  const passwordModal = useRef<SetPasswordModalRef>(null);
  const changing = useSubmit();
  const resetting = useSubmit();
  const askPassword = (dialog: keyof typeof passwordActions) => () =>
    changing.submit(() =>
      withReadingKey((digest) => {
        // It was set or removed on another device; the page has updated by now.
        if (Boolean(digest) !== isSet) return toast_info(digest ? '已设置阅读密码' : '未设置阅读密码');
        passwordModal.current?.show({
          title: t(`mine:sub_page.user_edit.sub_page.doc_pw_update.${dialog}.title`),
          placeholder: t(`mine:sub_page.user_edit.sub_page.doc_pw_update.${dialog}.placeholder`),
          digest,
          onChange: (node_key) => dispatchAsync(passwordActions[dialog]({ node_key })),
        });
      }),
    );

  const reset = () => {
    const problem = t('mine:sub_page.user_edit.sub_page.doc_pw_update.handle_rest_pw.toast1');
    if (ensure(mobile.trim() !== '', problem))
      resetting.submit(() => dispatchAsync(SystemActions.resetDocumentKey({ mobile })));
  };
  const buttons = isSet
    ? [
        {
          text: t('mine:sub_page.user_edit.sub_page.doc_pw_update.render_content.rest'),
          busy: resetting.busy,
          onPress: reset,
        },
        { text: t('mine:sub_page.user_edit.sub_page.doc_pw_update.render_content.change'), onPress: openChange },
      ]
    : [
        {
          text: t('mine:sub_page.user_edit.sub_page.doc_pw_update.render_content.set'),
          busy: changing.busy,
          onPress: askPassword('handle_set_pw'),
        },
      ];

  return (
    <PageContainer>
      <Header title={t('mine:sub_page.user_edit.sub_page.doc_pw_update.render_header.title')}>
        {isSet && (
          <Button
            text={t('mine:sub_page.user_edit.sub_page.doc_pw_update.render_header.btn')}
            type={BUTTON_TYPE.CLEAR}
            textStyle={styles.remove}
            busy={changing.busy}
            onPress={askPassword('handle_remove_pw')}
          />
        )}
      </Header>
      {isSet === undefined ? (
        <QueryView busy={busy} failed={!busy} retry={retry} />
      ) : (
        <View style={styles.buttons}>
          {buttons.map((button) => (
            <Button key={button.text} style={styles.button} {...button} />
          ))}
        </View>
      )}
      {/* The dialog closes if the password has been set or removed meanwhile. */}
      <SetPasswordModal key={String(isSet)} ref={passwordModal} />
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  remove: { fontSize: 15, color: colors.MIDDLEBLACK },
  buttons: { gap: 16, padding: 24 },
  button: { height: 46 },
});
