/*
 * Draws the card at the top of the home tab from the user and the course counts in the store.
 * Loading the counts is left to the parent, which passes down whether it failed and a function to
 * try again; the numbers themselves arrive through the store.
 */
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { Avatar, CustomPressable, Desc, IconButton, MainTitle, useAppSize } from '#/components';
import { totalOf } from '#/domain/courseList';
import { t } from '#/i18n/t';
import { Backdrop } from '#/parts/account/Backdrop';
import { UserBar } from '#/parts/account/UserBar';
import { openScanner } from '#/parts/course/showCourse';
import { push } from '#/session/navigation';
import type { RootState } from '#/state';
import { SpacesButton } from './SpacesButton';

const texts = 'home:renderContent.TeachingSpace.renderContent.HomeHeaderBar';
/**
 * Translated once when the module loads, whereas openAccount looks up its title at each press.
 */
const scan = t('home:renderContent.TeachingSpace.onEnterScan.title');
const openAccount = () => push('userEdit', { title: t('home:renderContent.TeachingSpace.onUserEdit.title') });

/** The user, buttons for the scanner and the choice of a space, and the number of the user's courses. */
export function HomeHeaderBar({ failed, recount }: CourseCountsProps) {
  // Without spaces to manage the button is left out, but the View around it stays as the first
  // child of the row, so the scanner button remains the second and keeps its place.
  const { avatar, manageSpaces = [] } = useSelector((state: RootState) => state.auth.user);
  // The card is at least 60% as high as the app is wide, up to 300: a width of 375 gives 225, and
  // from 500 on it is 300.
  const { width } = useAppSize();
  return (
    <View style={[styles.card, { minHeight: Math.min(width * 0.6, 300) }]}>
      <Backdrop />
      <View style={styles.buttons}>
        <View>{manageSpaces.length > 0 && <SpacesButton color={colors.WHITE} />}</View>
        <IconButton icon="scan" label={scan} color={colors.WHITE} hitSlop={12} onPress={openScanner} />
      </View>
      <UserBar onPress={openAccount}>
        <Avatar avatar={avatar} style={styles.avatar} />
      </UserBar>
      <CourseCounts failed={failed} recount={recount} />
    </View>
  );
}

type CourseCountsProps = {
  /** the numbers could not be loaded */
  failed: boolean;
  recount: () => void;
};

function CourseCounts({ failed, recount }: CourseCountsProps) {
  const counts = useSelector((state: RootState) => state.home.teamCountNum);
  const isRealStudent = useSelector((state: RootState) => state.auth.user.isRealStudent);
  // Counts that are already in the store win over a failed reload, so the retry text appears only
  // when there is nothing to show.
  if (!counts && failed) {
    return (
      <CustomPressable style={[styles.counts, styles.failed]} onPress={recount}>
        <Desc text="课程数量加载失败，重新加载" style={styles.white} />
      </CustomPressable>
    );
  }
  // Few students teach, so the placeholder would only flash.
  const taught = counts ? totalOf(counts, 't') : isRealStudent ? 0 : undefined;
  // A taught number of 0 hides the figure, while undefined passes the check and shows the
  // placeholder. Before the counts arrive, a real student thus sees one figure and others see two;
  // afterwards the loaded total decides for both.
  return (
    <View style={styles.counts}>
      {taught !== 0 && <Count number={taught} title={t(`${texts}.renderClassInfo.text2`)} />}
      <Count number={counts && totalOf(counts, 's')} title={t(`${texts}.renderClassInfo.text1`)} />
    </View>
  );
}

/**
 * The default replaces only undefined, so a count of 0 is shown as 0 and not as '--'.
 */
const Count = ({ number = '--', title }: { number?: number | string; title: string }) => (
  <View style={styles.count}>
    <MainTitle title={number} style={styles.number} />
    <Desc text={title} style={styles.white} />
  </View>
);

const styles = StyleSheet.create({
  card: {
    justifyContent: 'space-between',
    gap: 8,
    padding: sizes.WarpRowDistance,
    overflow: 'hidden',
    backgroundColor: colors.DEEPBLUE,
  },
  buttons: { ...baseStyles.row_hsb_vc, paddingHorizontal: 4, height: 32 },
  avatar: { width: 56, height: 56, borderRadius: 28, borderWidth: 2, borderColor: colors.WHITE },
  counts: {
    ...baseStyles.row_hsa_vc,
    paddingVertical: 8,
    borderRadius: sizes.MiddleRadius,
    backgroundColor: 'rgba(13, 20, 48, 0.35)',
  },
  failed: { minHeight: 60 },
  count: { alignItems: 'center' },
  number: { fontSize: 20, color: colors.ORANGE },
  white: { color: colors.WHITE },
});
