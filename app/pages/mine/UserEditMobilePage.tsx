import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { baseStyles, colors } from '#/assets/theme';
import { BUTTON_TYPE, Button, CustomImage, Desc, Header, PageContainer, Title, useSubmit } from '#/components';
import { toast_info } from '#/feedback/toast';
import { sendEncrypted } from '#/flows/fieldKeys';
import { t } from '#/i18n/t';
import { QMApi } from '#/net/api';
import { currentScreen, push } from '#/session/navigation';
import type { RootState } from '#/state';

const openChange = () =>
  push('userChangePhone', { title: t('mine:sub_page.user_edit.sub_page.mobile_update.handle_change_phone.title') });

/** The phone number with which the user signs in. */
export default function UserEditMobilePage() {
  const phone = useSelector(({ auth }: RootState) => auth.user.mobile) ?? '';
  const { busy, submit } = useSubmit();
  /** Asks the server first, since the phone may be the user's only way to sign in. */
  const remove = async () => {
    const screen = currentScreen();
    const answer = await sendEncrypted({ phone }, QMApi.checkChangeMobile);
    if (!answer?.success || !screen.isOnTop()) return;
    if (!answer.data.status) return toast_info(answer.data.msg ?? '');
    push('userRemovePhone', { title: t('mine:sub_page.user_edit.sub_page.mobile_update.handle_remove_phone.title') });
  };
  return (
    <PageContainer>
      <Header title={t('mine:sub_page.user_edit.sub_page.mobile_update.render_header.title')}>
        <Button
          text={t('mine:sub_page.user_edit.sub_page.mobile_update.render_header.btn')}
          type={BUTTON_TYPE.CLEAR}
          textStyle={styles.remove}
          busy={busy}
          onPress={() => submit(remove)}
        />
      </Header>
      <View style={styles.content}>
        <CustomImage source={require('#/assets/img/user/mobile.svg')} style={styles.picture} />
        <Text>
          <Title title={t('mine:sub_page.user_edit.sub_page.mobile_update.render_content.title')} />
          <Title title={phone} style={styles.phone} />
        </Text>
        <Button
          text={t('mine:sub_page.user_edit.sub_page.mobile_update.render_content.btn')}
          style={styles.change}
          onPress={openChange}
        />
        <Desc text={t('mine:sub_page.user_edit.sub_page.mobile_update.render_content.remind')} />
      </View>
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  remove: { fontSize: 15, color: colors.MIDDLEBLACK },
  content: { ...baseStyles.column_hc, gap: 16, paddingHorizontal: 24, paddingTop: 60 },
  picture: { width: 120, height: 120 },
  phone: { color: colors.BLUE },
  change: { alignSelf: 'stretch', height: 46, marginTop: 16 },
});
