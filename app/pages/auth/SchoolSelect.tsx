/*
 * Shows the available schools as tiles and makes the pressed one the current school. A press loads
 * the addresses of the school's services, clears the stored sign-in, saves the school and then
 * replaces this page by the sign-in. The link for other institutions takes the same path with an
 * altered entry. Since presses may overlap, a counter shared by the calls lets an outdated one
 * stop after its waits.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import {
  AppIcon,
  CustomFastImage,
  CustomPressable,
  FailedView,
  LoadingView,
  PageContainer,
  Title,
  useAppSize,
  useQuery,
  VirtualizedView,
} from '#/components';
import type { SchoolEntry } from '#/domain/school';
import { toast_cancel, toast_fail, toast_loading } from '#/feedback/toast';
import { t } from '#/i18n/t';
import { getCurrentSchoolApi, getSchoolList } from '#/net/schools';
import { restartApp } from '#/platform/app';
import { APP_VERSION } from '#/platform/device';
import { settings } from '#/platform/settings';
import { isStorageBlocked } from '#/platform/vault';
import { pushOnNextTick, replace } from '#/session/navigation';
import { storedLogin } from '#/session/records';
import type { Routes } from '#/session/routes';
import { saveCurrentSchool } from '#/session/school';
import { clearStorage } from '#/session/signIn';

/** Shown if the browser blocks storage, since the app can't even request the list of schools then. */
const storageError = {
  title: '浏览器禁止本站保存数据',
  subTitle: '请在浏览器设置中允许后重新加载',
  onRetry: () => restartApp(),
};

/** The user chooses their school: all later requests go to its server. */
export default function SchoolSelect({ route }: NativeStackScreenProps<Routes, 'schoolSelect'>) {
  const { data: schools = [], busy, failed, refresh } = useQuery(getSchoolList, {});
  const next = route.params?.next;
  // A ref, because a handler that has been waiting must see the newest count, which a state value
  // captured at its start would not show.
  const choices = useRef(0);
  const screen = useAppSize();

  // Each call keeps its own number. If a second press comes while the first is loading, the
  // counter goes from 1 to 2; the first call then finds 1 !== 2 and ends without a toast, a write
  // or a change of page.
  const onSelectSchool = async (school: SchoolEntry) => {
    const choice = ++choices.current;
    /** The user may choose another school while this one is loading. */
    const isLatest = () => choice === choices.current;
    toast_loading(t('auth:school.onSelectSchool.toast1'));
    const apis = await getCurrentSchoolApi(school.code);
    // Stands before the failure check, so an outdated choice can't put its error over the loading
    // toast of the newer one.
    if (!isLatest()) return;
    if (!apis) return toast_fail(t('auth:school.onSelectSchool.toast2'));
    try {
      // A sign-in that is still stored belongs to the previous school.
      await clearStorage();
      // Follows the clearing, so a failure to clear leaves the new school unsaved.
      await saveCurrentSchool({ school, apis, version: APP_VERSION });
      await storedLogin.remove();
    } catch (error) {
      // Reached if any of the three storage steps fails. The page stays open, so the user can
      // press a tile again.
      console.error('The school could not be kept', error);
      return toast_fail('存储空间不足，请清理后重新选择');
    }
    // Checked again because the storage steps take time too; a choice made during them is the one
    // that may navigate.
    if (!isLatest()) return;
    toast_cancel();
    replace('signIn');
    // `next` goes on top of the sign-in page, so that page lies beneath it when the user goes
    // back.
    if (next) pushOnNextTick(next);
  };
  // The entry has to be in the loaded list; before that, `find` gives `undefined` and the user
  // gets a toast. The overrides go onto a copy, so the entry in the list stays unchanged.
  const onSelectOther = () => {
    const other = schools.find(({ code }) => code === settings.otherSchool);
    if (!other) return toast_fail(t('auth:school.onSelectOther.toast'));
    const short_name = t('auth:school.onSelectOther.other');
    void onSelectSchool({ ...other, is_other: true, short_name, show_other_login: false });
  };

  // Half of the shorter side: at 390 by 844 a tile is 195 wide, which gives two in a row upright
  // and four when turned.
  const tile = { width: Math.min(screen.width, screen.height) / 2 };
  // The loading and failed views need an empty list, so a refresh leaves tiles that are already
  // there in place. Blocked storage swaps the retry for a restart with its own explanation.
  return (
    <PageContainer style={styles.page}>
      <CustomFastImage
        defaultSource={require('#/assets/img/school_bg.svg')}
        resizeMode="cover"
        style={StyleSheet.absoluteFill}
      />
      <View style={styles.area}>
        <Title role="heading" title={t('auth:school.renderContent.title')} style={styles.title} />
        <VirtualizedView onRefresh={refresh} style={styles.tiles}>
          {!schools.length && busy && <LoadingView />}
          {!schools.length && failed && <FailedView {...(isStorageBlocked() ? storageError : { onRetry: refresh })} />}
          {schools.map((school) => (
            <CustomPressable key={school.code} style={[styles.tile, tile]} onPress={() => void onSelectSchool(school)}>
              <CustomFastImage uri={school.logo} style={styles.logo} />
              <Title title={school.name} numberOfLines={1} />
            </CustomPressable>
          ))}
        </VirtualizedView>
        <CustomPressable style={styles.other} onPress={onSelectOther}>
          <Title title={t('auth:school.renderContent.other')} style={styles.link} />
          <AppIcon.right size={sizes.MiddleIcon} color={colors.BLUE} />
        </CustomPressable>
      </View>
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  page: { backgroundColor: colors.WHITE, justifyContent: 'flex-end' },
  area: { height: '60%' },
  title: { padding: 16, textAlign: 'center', color: colors.PLACEHOLDER },
  tiles: { flexDirection: 'row', flexWrap: 'wrap' },
  tile: { ...baseStyles.column_hc_vc, gap: 8, paddingVertical: 16, paddingHorizontal: 12 },
  logo: { width: 64, height: 64 },
  other: { ...baseStyles.row_hc_vc, paddingVertical: 20 },
  link: { color: colors.BLUE },
});
