/*
 * Lets the user edit their nickname in a local draft and sends it only if it has changed. The
 * draft starts from the nickname in the session state, and its difference from the starting value
 * drives both the unsaved-input guard and the decision to send. The header button and the
 * keyboard's submit key run the same handler, which validates first, then either just leaves the
 * page or dispatches the update.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { SystemActions } from '#/actions';
import { colors, sizes } from '#/assets/theme';
import { CustomInput, Header, HeaderText, PageContainer, useChanges, useSubmit, useUnsaved } from '#/components';
import { isEmpty } from '#/domain/json';
import { ensure } from '#/feedback/checks';
import { t } from '#/i18n/t';
import { pop } from '#/session/navigation';
import { dispatchAsync, readState } from '#/session/session';

/**
 * `length` counts UTF-16 units, so an emoji that takes 2 units uses up 2 of the 16.
 */
const MAX_NICKNAME_LENGTH = 16;

export default function UserEditNickNamePage() {
  // The initializer runs on the first render only, so a later change of the stored nickname does
  // not replace what the user is typing.
  const [nickname, setNickname] = useState(() => readState(({ auth }) => auth.user.nickname) ?? '');
  const { changes, markSent } = useChanges({ nickname });
  useUnsaved(!isEmpty(changes));
  const { busy, submit } = useSubmit();
  const onSubmit = () => {
    // `&&` stops at the first check that fails, so the user gets one message at a time. Three
    // spaces fail the blank check and never reach the length check.
    const isValid =
      ensure(
        nickname.trim() !== '',
        t('mine:sub_page.user_edit.sub_page.nike_name_update.handle_nickname_update.toast1'),
      ) &&
      ensure(
        nickname.length <= MAX_NICKNAME_LENGTH,
        t('mine:sub_page.user_edit.sub_page.nike_name_update.handle_nickname_update.toast2'),
      );
    if (!isValid) return;
    // An unchanged nickname is not sent: it would overwrite one that was set on another device.
    if (isEmpty(changes)) return pop();
    markSent();
    submit(() => dispatchAsync(SystemActions.updateNickName({ nickname })));
  };
  return (
    <PageContainer busy={busy}>
      <Header title={t('mine:sub_page.user_edit.sub_page.nike_name_update.render_header.title')}>
        <HeaderText
          text={t('mine:sub_page.user_edit.sub_page.nike_name_update.render_header.btn')}
          busy={busy}
          onPress={onSubmit}
        />
      </Header>
      <View style={styles.card}>
        <CustomInput
          variant="unstyled"
          size="lg"
          fontSize={18}
          placeholder={t('mine:sub_page.user_edit.sub_page.nike_name_update.render_content.placeholder')}
          value={nickname}
          onChangeText={setNickname}
          onSubmitEditing={onSubmit}
        />
      </View>
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  card: { margin: sizes.WarpRowDistance, borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE },
});
