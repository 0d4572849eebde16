/*
 * Shows the logo and the version above three rows. The first checks for a newer version behind a
 * spinner; the other two open the user agreement and the privacy policy in the page for web
 * content, under the same title as their row.
 */
import { StyleSheet, View } from 'react-native';
import { SystemActions } from '#/actions';
import { baseStyles, sizes } from '#/assets/theme';
import { CustomImage, Header, PageContainer, Rows, SettingItem, Title, useSubmit } from '#/components';
import { withSpinner } from '#/feedback/toast';
import { t } from '#/i18n/t';
import { APP_VERSION } from '#/platform/device';
import { settings } from '#/platform/settings';
import { push } from '#/session/navigation';
import { dispatchAsync } from '#/session/session';

/**
 * The number is part of the translation key, so it has to fit the order of the items there:
 * name(0) reads items.0.title.
 */
const name = (item: number) => t(`mine:sub_page.about.render_content.items.${item}.title`);
/**
 * Returns the handler for a row instead of opening anything itself; without the second arrow the
 * pages would be pushed while this one renders.
 */
const openPage = (title: string, url: string) => () => push('commonWeb', { title, url });

/**
 * Returns the promise of the dispatch, so that withSpinner has something to wait for.
 */
const checkVersion = () => dispatchAsync(SystemActions.checkVersionUpdate(true));

export default function MineAboutPage() {
  const { submit } = useSubmit();
  return (
    <PageContainer>
      <Header title={t('mine:sub_page.about.render.header_title')} />
      <View style={styles.head}>
        <CustomImage source={require('#/assets/img/logo.svg')} style={styles.logo} />
        <Title title={t('mine:sub_page.about.render_content.version', { version: APP_VERSION })} />
      </View>
      <Rows style={styles.card}>
        <SettingItem title={name(0)} onPress={() => submit(() => withSpinner(checkVersion))} />
      </Rows>
      <Rows style={styles.card}>
        <SettingItem title={name(1)} onPress={openPage(name(1), settings.userAgreement())} />
        <SettingItem title={name(2)} onPress={openPage(name(2), settings.privacyPolicy())} />
      </Rows>
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  head: { ...baseStyles.column_hc, gap: 12, paddingVertical: 40 },
  logo: { width: 120, height: 120 },
  card: { marginHorizontal: sizes.WarpRowDistance, marginBottom: sizes.WarpRowDistance },
});
